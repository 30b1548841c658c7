using Movaria.Rendering.Meshes;
using Movaria.Roads.Geometry;

namespace Movaria.City.Landscape.Land;

/// <summary>What stands in for a tile of land that is far off.</summary>
internal static class CoarseLand
{
    private const int Cells = 8;

    /// <summary>It lies a little lower, so that no road drowns in it, and its rim hangs down to close the gap to finer neighbours.</summary>
    private const float Sunk = 2,
        Rim = 10;

    public static PackedModel Make(LandTile tile, LandHeights heights, LandPaint paint)
    {
        var mesh = new MeshBuilder();
        var size = (tile.High - tile.Low) / Cells;
        var grid = new Vector3[Cells + 1, Cells + 1];
        for (var i = 0; i <= Cells; i++)
        for (var j = 0; j <= Cells; j++)
            if (new Vector2(tile.Low.X + i * size.X, tile.Low.Z + j * size.Z) is var p)
                grid[i, j] = Ground.Up(p, heights.At(p) - Sunk);
        for (var i = 0; i < Cells; i++)
        for (var j = 0; j < Cells; j++)
            Face(grid[i, j], grid[i, j + 1], grid[i + 1, j + 1], grid[i + 1, j]);
        for (var i = 0; i < Cells; i++)
        {
            Skirt(grid[i, 0], grid[i + 1, 0]);
            Skirt(grid[i + 1, Cells], grid[i, Cells]);
            Skirt(grid[0, i + 1], grid[0, i]);
            Skirt(grid[Cells, i], grid[Cells, i + 1]);
        }
        return new PackedModel(mesh.Mesh);

        void Skirt(Vector3 a, Vector3 b) => Face(a - Vector3.UnitY * Rim, a, b, b - Vector3.UnitY * Rim);

        void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            var middle = (a + b + c + d) / 4;
            var up = MathF.Abs(Vector3.Normalize(Vector3.Cross(c - a, d - b)).Y);
            var crop = paint.Fields?.CropAt(Ground.Flat(middle)) ?? default;
            mesh.Tint = paint.TintAt(Ground.Flat(middle), middle.Y, up, crop, crop == default ? 0 : 1);
            mesh.Quad(paint.MaterialOf(middle, up), a, b, c, d);
        }
    }
}
