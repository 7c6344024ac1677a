#pragma once

#include "engine/object/register.h"

// Data assets: a file that is one record, read by its fields like those of a component.
//
//   <clip name="door_open" length="0.4" stay="yes"><moment at="0" call="PlayOpenSound"/></clip>
namespace engine {

// What an element gives for the record's fields. What it can't make sense of is added to the faults; `wanted` hears which
// assets it names.
template <class T>
FieldValues CheckRecord(const Element& element, Faults& faults, std::vector<Reading::WantedAsset>* wanted = nullptr)
{
    static const FieldsOf<T> fields = FieldsOf<T>::Make();
    Reading reading(
        faults, [](std::string_view) { return -1; }, [](int, const Reading::Fits&) { return false; }, wanted);
    return ReadFields(reading, element, fields.List(), "name");
}

// For the assets: the text of one file.
template <class T>
std::unique_ptr<T> LoadRecord(std::string_view name, std::string_view text)
{
    Faults faults;
    const Element element = ReadMarkup(text, std::string(name), faults);
    auto record = std::make_unique<T>();
    for (const auto& [field, value] : CheckRecord<T>(element, faults))
        field->Write(record.get(), value.get(), {});
    for (const Fault& fault : faults)
        log::Error("{}", fault.Text());
    return record;
}

} // namespace engine
