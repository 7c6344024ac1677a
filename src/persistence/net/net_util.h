#pragma once

#include "persistence/net/network_define.h"
#include "persistence/net/stream_util.h"

namespace Server {

template <class Record>
struct sMessage {
    Record record;
    Bytes trailing; // what follows the record
};

// Signatures, and the two halves of every exchange: what a sender packs, and what a reader takes apart.
class CNetUtil {
public:
    // 32 lower-case hexadecimal digits.
    static std::string MD5(std::string_view szString);
    static std::string MD5(const std::vector<std::string>& listContent);

    // The record, signed if it has a signature, and the bytes that follow it.
    template <class Record>
    static Bytes Pack(Record record, ByteSpan trailing = {})
    {
        // What is signed is what the reader will have: a text that is too long is cut on its way.
        record = *CStreamUtil::BytesToStuct<Record>(CStreamUtil::StructToBytes(record));
        VisitSignature(record, trailing,
                       [](std::string& szField, std::string szSignature) { szField = std::move(szSignature); });
        CStreamWritter writer(RecordSize<Record> + trailing.size());
        writer.Push(record);
        writer.Push(trailing);
        return writer.GetBuffer();
    }

    // None when the bytes are too few, or when the record has a signature and it doesn't hold.
    template <class Record>
    static std::optional<sMessage<Record>> Unpack(ByteSpan bytes)
    {
        CStreamReader reader(bytes);
        auto record = reader.Pop<Record>();
        if (!record)
            return {};
        sMessage<Record> message{std::move(*record), reader.GetBuffer()};
        bool bHolds = true;
        VisitSignature(message.record, message.trailing, [&](const std::string& szField, const std::string& szWanted) {
            bHolds = !CNetWorkDefine::szSign_Key.empty() && szField == szWanted;
        });
        return bHolds ? std::optional(std::move(message)) : std::nullopt;
    }

private:
    static std::string SignedText(const std::string& szValue) { return szValue; }
    static std::string SignedText(bool bValue) { return bValue ? "True" : "False"; }
    template <class Number>
    static std::string SignedText(Number value)
    {
        return std::to_string(value);
    }

    template <class Record, class Visitor>
    static void VisitSignature(Record& record, ByteSpan trailing, Visitor&& visit)
    {
        std::vector<std::string> listContent;
        std::string* pSignature = nullptr;
        bool bWithTrailing = false;
        VisitFields(record, [&](const auto& field, auto& value) {
            if (field.eRole == eFieldRole::Signed) {
                listContent.push_back(SignedText(value));
                return;
            }
            bWithTrailing = field.eRole == eFieldRole::SignatureWithTrailing;
            if constexpr (std::is_same_v<decltype(value), std::string&>)
                pSignature = &value;
        });
        if (!pSignature)
            return;
        if (bWithTrailing && !trailing.empty())
            listContent.push_back(CStreamUtil::GetMD5Hash(trailing));
        listContent.push_back(CNetWorkDefine::szSign_Key);
        visit(*pSignature, MD5(listContent));
    }
};

} // namespace Server
