/*
 * Builds flat meshes that lie 6 mm above the floor and carry their darkness in the alpha of white
 * vertex colours. Round lays rings about a centre, Under a grid over a car's outline; both fade to
 * nothing at their rim, so no hard edge shows. Each call makes a new mesh around its own origin.
 */
using Movaria.Cars.Design;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

/// <summary>What a car hides from the lamps above: darkest between the wheels, gone half a metre beyond the body.</summary>
internal static class GroundShadow
{
    /// <summary>
    /// Soft is how far the grid reaches past the rectangle in Under, Inset how far inside it the
    /// fade begins; together they make a fade .67 long.
    /// </summary>
    private const float Soft = .42f,
        Inset = .25f;
    private const int Across = 20,
        Along = 44;

    /// <summary>Of somebody who stands there.</summary>
    public static MeshData Round(float radius)
    {
        const int Sides = 28;
        var mesh = new MeshData();
        var indices = mesh.Part("GroundShadow").Indices;
        for (int ring = 0; ring <= 4; ring++)
        for (int side = 0; side <= Sides; side++)
        {
            // Side 28 repeats the place of side 0, which closes the circle without wrapping
            // indices. Ring 0 has all its points at the centre.
            float angle = side * MathF.Tau / Sides,
                share = ring / 4f;
            mesh.Positions.Add(new(MathF.Sin(angle) * radius * share, .006f, MathF.Cos(angle) * radius * share));
            mesh.Normals.Add(Vector3.UnitY);
            mesh.Uvs.Add(default);
            mesh.Colors.Add(new(1, 1, 1, Easing.Smooth(1 - share) * .6f));
            // Taken after the point was added, hence the - 1; next is the same side one ring
            // further out, 29 points on.
            int here = mesh.Positions.Count - 1,
                next = here + Sides + 1;
            if (ring < 4 && side < Sides)
                indices.AddRange([here, next, next + 1, here, next + 1, here + 1]);
        }

        return mesh;
    }

    public static MeshData Under(CarDesign car)
    {
        float back = car.RearEnd + .1f,
            front = car.Size.NoseZ - .1f,
            half = car.Size.Width / 2 - .05f;
        var mesh = new MeshData();
        var indices = mesh.Part("GroundShadow").Indices;
        for (int i = 0; i <= Along; i++)
        {
            for (int j = 0; j <= Across; j++)
            {
                var point = new Vector3((j * 2f / Across - 1) * (half + Soft), .006f, float.Lerp(back - Soft, front + Soft, i / (float)Along));
                // Both distances are 0 until Inset from the edge, and Hypot rounds the corners.
                // With half = .85, a point at X = 1 beside the middle of the car has beside = .4
                // and dark = 1 - .4 / .67, about .4; at the grid's rim dark is 0.
                float beside = MathF.Max(MathF.Abs(point.X) - half + Inset, 0),
                    beyond = MathF.Max(MathF.Max(back - point.Z, point.Z - front) + Inset, 0),
                    dark = Math.Clamp(1 - float.Hypot(beside, beyond) / (Soft + Inset), 0, 1);
                int here = mesh.Positions.Count,
                    ahead = here + Across + 1;
                mesh.Positions.Add(point);
                mesh.Normals.Add(Vector3.UnitY);
                mesh.Uvs.Add(default);
                mesh.Colors.Add(new(1, 1, 1, Easing.Smooth(dark) * .82f));
                if (i < Along && j < Across)
                    indices.AddRange([here, ahead, ahead + 1, here, ahead + 1, here + 1]);
            }
        }

        return mesh;
    }
}
