using Silk.NET.OpenGL;

namespace Movaria.Rendering.Meshes;

/// <summary>The vertices and indices of a mesh on the GPU. Most meshes are small enough for indices of two bytes.</summary>
internal readonly record struct VertexSource(uint VertexArray, bool HasShortIndices)
{
    public void Bind(GL gl) => gl.BindVertexArray(VertexArray);

    /// <summary>After <see cref="Bind"/>.</summary>
    public unsafe void Draw(GL gl, IndexRange triangles, int copies) =>
        gl.DrawElementsInstanced(
            PrimitiveType.Triangles,
            (uint)triangles.Count,
            HasShortIndices ? DrawElementsType.UnsignedShort : DrawElementsType.UnsignedInt,
            (void*)(triangles.First * (HasShortIndices ? sizeof(ushort) : sizeof(uint))),
            (uint)copies
        );
}
