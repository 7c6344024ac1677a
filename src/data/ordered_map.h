#pragma once

#include <utility>
#include <vector>

// A small map that keeps the order in which its keys came.
template <class Key, class Value>
class COrderedMap {
public:
    const Value* Find(const Key& key) const
    {
        for (const auto& [known, value] : m_entries) {
            if (known == key)
                return &value;
        }
        return nullptr;
    }
    void Set(const Key& key, Value value)
    {
        if (const Value* old = Find(key))
            const_cast<Value&>(*old) = std::move(value);
        else
            m_entries.emplace_back(key, std::move(value));
    }

    size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

private:
    std::vector<std::pair<Key, Value>> m_entries;
};
