using System.Runtime.InteropServices;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Meshes;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Scene;

/// <summary>Soft dark patches on the ground, road paint included, under each near car and person. Without them all seem to float where the sun casts no shadow.</summary>
internal sealed class GroundShades(GL gl, ShaderLibrary shaders)
{
    private const int Most = 32,
        Rows = 4;

    /// <summary>Metres from the eye; the patches fade out before.</summary>
    private const float Reach = 80,
        ReachOfPeople = 35;

    /// <summary>Metres by which a patch is larger than its car all round.</summary>
    private const float Margin = .4f;

    private const float PersonRadius = .42f;

    private readonly ShaderProgram _program = shaders.Add("ground_shade.vert", "ground_shade.frag"),
        _plain = shaders.Add("ground_shade.vert", "ground_shade.frag", "PLAIN");
    private readonly List<(float Distance, int Id, Model Model)> _candidates = [];
    private readonly Vector4[] _rows = new Vector4[Most * Rows];

    /// <param name="seen">From the <see cref="Culler"/>.</param>
    public void Choose(ReadOnlySpan<(uint Entry, int Form)> seen, ObjectStore store, BatchTable batches, Vector3 eye)
    {
        _candidates.Clear();
        foreach (var (entry, form) in seen)
            if (batches[form / MeshForms.Most].Model is { GroundShade: { } shade } model)
            {
                var id = (int)(entry & Culler.IdBits);
                var distance = Vector3.Distance(store.Objects.CentreOf(id), eye);
                if (distance < ReachOf(shade) && !(_candidates.Count > 0 && _candidates[^1].Id == id)) // one that changes its form is seen twice
                    _candidates.Add((distance, id, model));
            }
        _candidates.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        if (_candidates.Count > Most)
            CollectionsMarshal.SetCount(_candidates, Most);

        for (var i = 0; i < _candidates.Count; i++)
        {
            var (distance, id, model) = _candidates[i];
            var (place, shade) = (store.PlaceOf(id), model.GroundShade!);
            var isCar = shade.HalfTrack > 0;
            var centre = isCar ? model.Centre with { Y = 0 } : Vector3.Zero;
            var (width, length) = isCar ? (model.Half.X + Margin, model.Half.Z + Margin) : (PersonRadius, PersonRadius);
            _rows[i * Rows] = new Vector4(Vector3.Transform(centre, place), MathF.Min(1, 3 - 3 * distance / ReachOf(shade)));
            _rows[i * Rows + 1] = (place.X * width) with { W = width };
            _rows[i * Rows + 2] = (place.Z * length) with { W = length };
            _rows[i * Rows + 3] = new Vector4(shade.HalfTrack, shade.Front - centre.Z, shade.Rear - centre.Z, 0);
        }
    }

    /// <summary>Expects an empty vertex array, and blending by the patches' own opacity.</summary>
    public void Draw(bool isPlain)
    {
        if (_candidates.Count == 0)
            return;
        var program = isPlain ? _plain : _program;
        program.Use();
        gl.Uniform4(program.Location("uPatches"), MemoryMarshal.Cast<Vector4, float>(_rows));
        gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)(6 * _candidates.Count));
    }

    private static float ReachOf(GroundShade shade) => shade.HalfTrack > 0 ? Reach : ReachOfPeople;
}
