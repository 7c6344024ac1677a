#pragma once

#include <algorithm>
#include <vector>

// A node of a tree that someone else owns: it knows its parent and its children, in the order in which they came.
template <class T>
class CTreeNode {
public:
    explicit CTreeNode(T data = {}) : Data(data) {}

    CTreeNode* Parent() const { return m_parent; }
    const std::vector<CTreeNode*>& Nodes() const { return m_nodes; }

    // Once only. It isn't taken from another parent.
    void AddNode(CTreeNode& node)
    {
        if (std::find(m_nodes.begin(), m_nodes.end(), &node) != m_nodes.end())
            return;
        node.m_parent = this;
        m_nodes.push_back(&node);
    }
    void Remove(CTreeNode& node) { std::erase(m_nodes, &node); }
    void RemoveAll() { m_nodes.clear(); }

    T Data;

private:
    CTreeNode* m_parent = nullptr;
    std::vector<CTreeNode*> m_nodes;
};
