using System.Runtime.InteropServices;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Plain;

/// <summary>A soft dark patch on the ground under each near car. Without it cars seem to float at night and in the rain, when nothing casts a shadow.</summary>
internal sealed class GroundShades(GL gl, ShaderLibrary shaders)
{
    private const int Most = 24,
        Rows = 3;

    /// <summary>Metres from the eye; the patches fade out before.</summary>
    private const float Reach = 70;

    /// <summary>Metres by which a patch is larger than its car all round.</summary>
    private const float Margin = .35f;

    private readonly ShaderProgram _program = shaders.Add("ground_shade.vert", "ground_shade.frag");
    private readonly List<(float Distance, int Id, Model Model)> _candidates = [];
    private readonly Vector4[] _rows = new Vector4[Most * Rows];

    /// <param name="seen">From <see cref="Culler.Find"/>.</param>
    public void Choose(ReadOnlySpan<(uint Id, int Form)> seen, ObjectStore store, BatchTable batches, Vector3 eye)
    {
        _candidates.Clear();
        foreach (var (id, form) in seen)
            if (batches[form / MeshForms.Most].Model is { DarkensGround: true } model)
            {
                var distance = Vector3.Distance(store.Objects.CentreOf((int)id), eye);
                if (distance < Reach)
                    _candidates.Add((distance, (int)id, model));
            }
        _candidates.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        if (_candidates.Count > Most)
            CollectionsMarshal.SetCount(_candidates, Most);

        for (var i = 0; i < _candidates.Count; i++)
        {
            var (distance, id, model) = _candidates[i];
            var place = store.PlaceOf(id);
            var middle = Vector3.Transform(model.Centre with { Y = 0 }, place);
            _rows[i * Rows] = new Vector4(middle, MathF.Min(1, 3 - 3 * distance / Reach));
            _rows[i * Rows + 1] = place.X * (model.Half.X + Margin);
            _rows[i * Rows + 2] = place.Z * (model.Half.Z + Margin);
        }
    }

    /// <summary>Expects an empty vertex array, and blending of finished colours.</summary>
    public void Draw()
    {
        if (_candidates.Count == 0)
            return;
        _program.Use();
        gl.Uniform4(_program.Location("uPatches"), MemoryMarshal.Cast<Vector4, float>(_rows));
        gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)(6 * _candidates.Count));
    }
}
