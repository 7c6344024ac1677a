#pragma once

#include "persistence/net/record.h"

#include <optional>

// Turns records into bytes and back.
class CStreamUtil {
public:
    using Bytes = Server::Bytes;
    using ByteSpan = Server::ByteSpan;

    template <class Record>
    static Bytes StructToBytes(const Record& record)
    {
        Bytes bytes(Server::RecordSize<Record>);
        Server::VisitFields(record, [&](const auto& field, const auto& value) {
            Server::detail::Put(std::span(bytes).subspan(field.nOffset, field.Size()), value);
        });
        return bytes;
    }

    // None when the bytes are too few. Those that follow the record are ignored.
    template <class Record>
    static std::optional<Record> BytesToStuct(ByteSpan bytes)
    {
        if (bytes.size() < Server::RecordSize<Record>)
            return {};
        Record record;
        Server::VisitFields(record, [&](const auto& field, auto& value) {
            Server::detail::Get(bytes.subspan(field.nOffset, field.Size()), value);
        });
        return record;
    }

    template <class Record>
    static constexpr size_t GetBufferSize()
    {
        return Server::RecordSize<Record>;
    }

    // 32 lower-case hexadecimal digits.
    static std::string GetMD5Hash(ByteSpan bytes);
};

// A request body under construction, of a length that is known at the start. What doesn't fit is refused whole.
class CStreamWritter {
public:
    explicit CStreamWritter(size_t nCapacity) : m_nCapacity(nCapacity) { m_buffer.reserve(nCapacity); }

    bool Push(Server::ByteSpan bytes);
    template <class Record>
        requires requires
        {
            Record::Fields;
        }
    bool Push(const Record& record) { return Push(CStreamUtil::StructToBytes(record)); }
    const Server::Bytes& GetBuffer() const { return m_buffer; }
    void Clean() { m_buffer.clear(); }

private:
    size_t m_nCapacity;
    Server::Bytes m_buffer;
};

// An answer that is read record by record. It looks at the caller's bytes and keeps none.
class CStreamReader {
public:
    explicit CStreamReader(Server::ByteSpan bytes) : m_rest(bytes) {}

    // The next record; none, and nothing taken, when too few bytes are left.
    template <class Record>
    std::optional<Record> Pop()
    {
        auto record = CStreamUtil::BytesToStuct<Record>(m_rest);
        if (record)
            m_rest = m_rest.subspan(Server::RecordSize<Record>);
        return record;
    }
    Server::Bytes GetBuffer() const { return {m_rest.begin(), m_rest.end()}; }

private:
    Server::ByteSpan m_rest;
};
