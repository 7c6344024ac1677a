/*
 * Keeps a mesh and hands it to the batch, placed by its object and filled with its material.
 */
#include "engine/draw/mesh_renderer.h"

#include "engine/object/register.h"

namespace engine {

void MeshRenderer::SetMesh(std::vector<Batch::Vertex> vertices, std::vector<int32_t> triangles)
{
    m_vertices = std::move(vertices);
    m_triangles = std::move(triangles);
}

void MeshRenderer::Draw(Batch& batch, const Matrix& view)
{
    if (m_triangles.empty() || m_material.color.a <= 0)
        return;
    Texture* texture = m_material.texture.Get();
    // The object's matrix is applied first, then the view. The white texture lets plain colour go
    // the same way as a picture.
    batch.Mesh(texture ? *texture : Texture::White(), view * GetObject().WorldMatrix(), m_vertices, m_triangles,
               m_material.color);
}

void Register(ClassOf<MeshRenderer>& c)
{
    c.Inherits<Renderer>();
}
static const Registered<MeshRenderer> s_meshRenderer;

} // namespace engine
