using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Materials;

/// <summary>
/// All material properties in one GPU table, five texels a slot. A model owns a block of slots;
/// an object with overrides gets a block of its own, and still shares draw calls with the others.
/// </summary>
internal sealed class MaterialTable(GL gl) : IDisposable
{
    private const int Texels = 5;

    private readonly GpuTable _table = new(gl);
    private readonly Blocks _blocks = new();

    public int Allocate(int slots) => _blocks.Take(slots);

    public void Release(int first, int slots) => _blocks.GiveBack(first, slots);

    public void Write(int slot, Material m, int customTexture = -1)
    {
        var rows = RowsOf(slot);
        rows[0] = new Vector4(m.Albedo, m.Opacity);
        rows[1] = new Vector4(m.Roughness, m.Metalness, m.ClearCoat, m.UvScale);
        rows[2] = new Vector4(m.Emission, m.Bumpiness);
        rows[3] = new Vector4(m.Pattern is { } p ? (int)p : -1, (int)m.Kind, customTexture, m.NightOnly ? 1 : 0);
        rows[4] = m.Kind switch
        {
            MaterialKind.Paint => new Vector4(m.Flakes, m.DecalMetalness, m.DecalSmoothness, 0),
            MaterialKind.Ground => new Vector4(m.Seepage, 0, 0, 0),
            _ => new Vector4(m.Flakes, m.RoomLight, m.PaneReflection, m.LitWindows),
        };
    }

    /// <summary>Changes only the light a slot gives off.</summary>
    public void WriteGlow(int slot, Vector3 emission)
    {
        var rows = RowsOf(slot);
        rows[2] = new Vector4(emission, rows[2].W);
    }

    public void WriteOpacity(int slot, float opacity) => RowsOf(slot)[0].W = opacity;

    public void WritePicture(int slot, int customTexture) => RowsOf(slot)[3].Z = customTexture;

    /// <param name="dirt">On the livery, which has colours of its own.</param>
    public void WriteCoat(int slot, Vector3 albedo, float roughness, float metalness, float clearCoat, float dirt)
    {
        var rows = RowsOf(slot);
        (rows[0], rows[1]) = (new Vector4(albedo, rows[0].W), new Vector4(roughness, metalness, clearCoat, rows[1].W));
        rows[4].W = dirt;
    }

    public void Bind(int unit) => _table.Bind(unit);

    public void Dispose() => _table.Dispose();

    private Span<Vector4> RowsOf(int slot) => _table.Write(slot * Texels, Texels);
}
