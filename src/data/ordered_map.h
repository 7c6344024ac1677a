/*
 * Keeps pairs in one vector and searches it from the front, which suits a handful of keys. Set
 * goes through Find, so a key stands in it once.
 */
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

// A small map that keeps the order in which its keys came.
template <class Key, class Value>
class COrderedMap {
public:
    using value_type = std::pair<Key, Value>;
    using const_iterator = typename std::vector<value_type>::const_iterator;

    // The pointer leads into the vector: a later Set of a new key may move the entries and leave
    // it dangling.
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
    const_iterator begin() const { return m_entries.begin(); }
    const_iterator end() const { return m_entries.end(); }

private:
    std::vector<value_type> m_entries;
};

using IntMap = COrderedMap<int32_t, int32_t>;
