#pragma once

#include "engine/draw/batch.h"
#include "engine/draw/renderer.h"

#include <vector>

namespace engine {

// What a mesh is filled with. Without a texture it is plain colour.
struct Material {
    Ref<Texture> texture;
    Color color;
};

// A shape made by code, in the units of its object.
class MeshRenderer : public Renderer {
public:
    // Three indices a triangle. Texture coordinates outside 0 to 1 go on over a texture that repeats.
    void SetMesh(std::vector<Batch::Vertex> vertices, std::vector<int32_t> triangles);
    // Its own; changing it changes no other mesh.
    Material& GetMaterial() { return m_material; }

    void Draw(Batch& batch, const Matrix& view) override;

private:
    friend void Register(ClassOf<MeshRenderer>&);

    std::vector<Batch::Vertex> m_vertices;
    std::vector<int32_t> m_triangles;
    Material m_material;
};

} // namespace engine
