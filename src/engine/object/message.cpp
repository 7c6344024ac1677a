/*
 * Posts the call as a job that owns its three strings and looks for the receiver only when it
 * runs, so the object may appear or go before then.
 */
#include "engine/object/message.h"

#include "engine/app/log.h"
#include "engine/app/posted.h"
#include "engine/object/object.h"

namespace engine {

void SendMessage(std::string object, std::string operation, std::string text)
{
    Post([object = std::move(object), operation = std::move(operation), text = std::move(text)] {
        if (Object* receiver = Object::FindRoot(object))
            receiver->Call(operation, text);
        else
            log::Warning("nobody hears the message {} to {}", operation, object);
    });
}

} // namespace engine
