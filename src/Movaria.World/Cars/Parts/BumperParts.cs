/*
 * Builds the meshes for what is bolted to a car's bumpers, chosen by the style names in the
 * design. Front and Rear each start an empty mesh, let one private builder fill it and return it;
 * a style without a case adds no bolted part. The builders take their places from the body
 * surface, and several ask it for a positive X and mirror the answer. The nose points to +Z and
 * the tail to -Z. Rear also moves its parts with the tail's rise, then adds the reflectors, which
 * have made that move themselves.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>What is bolted to bumpers: splitters, fins, chrome, skid plates.</summary>
public sealed class BumperParts(CarDesign car, BodySurface surface)
{
    private readonly Proportions _size = car.Size;
    private readonly TailRise _tail = new(car);
    private readonly float _floor = car.Size.Clearance,
        _half = car.Size.Width / 2f;

    public MeshData Front()
    {
        var mesh = new MeshData();
        switch (car.Parts.FrontBumper)
        {
            case "sport":
                Splitter(mesh, 0.022f);
                break;
            case "race":
                Splitter(mesh, 0.055f);
                Canards(mesh);
                break;
            case "aero":
                Splitter(mesh, 0.038f);
                break;
            case "classic":
                Chrome(mesh, true);
                break;
            case "offroad":
                SkidPlate(mesh, true);
                break;
        }

        return mesh;
    }

    public MeshData Rear()
    {
        var mesh = new MeshData();
        switch (car.Parts.RearBumper)
        {
            case "sport":
                Fins(mesh, 4, 0.13f, 0.5f, 0.03f);
                break;
            case "race":
                Fins(mesh, 6, 0.19f, 0.62f, 0.09f);
                break;
            case "aero":
                Fins(mesh, 3, 0.2f, 0.34f, 0.06f);
                break;
            case "classic":
                Chrome(mesh, false);
                break;
            case "offroad":
                SkidPlate(mesh, false);
                break;
        }

        // A chrome bar runs level all the same.
        if (car.Parts.RearBumper != "classic")
            _tail.Apply(mesh);
        // Added after the rise, because Reflectors has already moved each corner with the same
        // TailRise. One step earlier, they would be shifted twice.
        mesh.Append(Reflectors());
        return mesh;
    }

    public MeshData Reflectors()
    {
        var mesh = new MeshData();
        if (car.Parts.RearBumper != "classic")
        {
            foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                // Others have an air outlet in the corner, so theirs are on the dark part between them.
                var corner = car.Parts.RearBumper is "race" or "aero"
                    ? surface.RearAt(0.42f, _floor + 0.22f)
                    : surface.RearAt(_size.Width * 0.37f, _floor + 0.25f);
                // The normal is read before the rise moves the corner, while the point still lies
                // on the surface. Both are worked out for the right half; for the left, X changes
                // sign in point and normal alike, so that the box also faces outwards there.
                var normal = surface.Normal(corner);
                corner = _tail.At(corner);
                (corner.X, normal.X) = (corner.X * side, normal.X * side);
                Solids.Box(
                    mesh,
                    "BrakeLight",
                    Fittings.Facing(corner, normal, Vector3.Cross(Vector3.UnitY, normal)),
                    new Vector3(0.12f, 0.034f, 0.024f),
                    0f
                );
            }
        }

        return mesh.LieOnTop();
    }

    /// <summary>A thin blade under the nose that follows its outline.</summary>
    private void Splitter(MeshData mesh, float depth)
    {
        var rings = new List<Vector3[]>();
        const int Steps = 30;
        for (int i = 0; i <= Steps; i++)
        {
            // The angle runs from -1.025 to 1.025 radians, about 59 degrees to each side of
            // straight ahead. The rays fan out from a point 0.85 behind the nose, so the 31 rings
            // follow the front and bend round its corners.
            float a = (i / (float)Steps - 0.5f) * 2.05f;
            rings.Add(
                SideParts.Blade(surface, new Vector3(0f, _floor + 0.012f, _size.NoseZ - 0.85f), new Vector3(MathF.Sin(a), 0f, MathF.Cos(a)), depth)
            );
        }

        new Shape().Loft(rings, capStart: true, capEnd: true).AddTo(mesh, "Carbon", 30f, inward: true);
    }

    /// <summary>Small winglets ahead of the front wheels.</summary>
    private void Canards(MeshData mesh)
    {
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            for (int i = 0; i < 2; i++)
            {
                float y = _floor + 0.15f + i * 0.1f;
                // The centre is 0.13 ahead of the wheel arch. The longer, lower winglet reaches
                // 0.1 back from there, which leaves some 0.03 free before the arch.
                var at = surface.SideAt(y, _size.FrontAxle + _size.WheelRadius + car.Body.ArchGap + 0.13f);
                // The turn comes before the move, so each winglet tilts about its own centre,
                // front edge down. Half its width of 0.1, less the 0.005 shift, stands out from
                // the skin; the rest is sunk into the body and hides the joint.
                var place = Matrix4x4.CreateRotationX(0.2f) * Matrix4x4.CreateTranslation(side * (at.X - 0.005f), at.Y, at.Z);
                Solids.Box(mesh, "Carbon", place, new Vector3(0.1f, 0.012f, 0.2f - i * 0.05f), 0.004f);
            }
        }
    }

    /// <summary>Upright fins under the tail.</summary>
    private void Fins(MeshData mesh, int count, float height, float half, float beyond)
    {
        for (int i = 0; i < count; i++)
        {
            // Spreads the fins evenly from -half to half: four with half 0.5 stand at -0.5,
            // -0.167, 0.167 and 0.5. A single fin goes to the middle, as count - 1 would divide by
            // zero.
            float x = count == 1 ? 0f : float.Lerp(-half, half, i / (count - 1f));
            float top = _floor + height,
                back = surface.RearAt(MathF.Abs(x), top).Z - beyond;
            // The skin is probed at two heights, because it may lie further forward at the bottom.
            // The outline starts 0.05 ahead of the lower point, inside the body, so that no gap
            // shows, and ends "beyond" behind the upper one.
            float foot = surface.RearAt(MathF.Abs(x), _floor + 0.015f).Z;
            Solids.Plate(
                mesh,
                "Carbon",
                x,
                0.011f,
                [
                    new(foot + 0.05f, top + 0.02f),
                    new(back + 0.03f, top),
                    new(back, top - 0.03f),
                    new(back + 0.02f, _floor - 0.012f),
                    new(foot + 0.05f, _floor - 0.012f),
                ]
            );
        }
    }

    /// <summary>A polished blade around the corner of the car, with two upright guards.</summary>
    private void Chrome(MeshData mesh, bool front)
    {
        float y = _floor + (front ? 0.2f : 0.22f),
            sign = front ? 1f : -1f;
        var path = new List<Vector3>();
        float wheel = _size.WheelRadius + car.Body.ArchGap + 0.05f;
        for (int i = 0; i < 33; i++)
        {
            float a = (i / 32f - 0.5f) * 2.3f;
            // The ray is cast to the right half with the size of the sine, and the sign of the
            // angle puts X back on its side below. Both halves of the bar are thus exact mirror
            // images, and the middle point, with angle 0, gets X = 0.
            var direction = new Vector3(MathF.Abs(MathF.Sin(a)), 0f, MathF.Cos(a) * sign);
            var edge = surface.Leave(new Vector3(0f, y, front ? _size.NoseZ - 0.75f : _size.TailZ + 0.75f), direction) + direction * 0.035f;
            // Points that reach the wheel arch, with 0.05 to spare, are left out. The bar
            // therefore ends before the wheel, however far the angle of 1.15 radians would carry
            // it round the corner.
            if (front ? edge.Z > _size.FrontAxle + wheel : edge.Z < _size.RearAxle - wheel)
                path.Add(edge with { X = edge.X * MathF.Sign(a) });
        }

        Solids.Tube(mesh, "Chrome", path, 0.045f, 0.085f, 12);
        foreach (float x in (ReadOnlySpan<float>)[-0.4f, 0.4f])
        {
            var at = front ? surface.FrontAt(0.4f, y) : surface.RearAt(0.4f, y);
            Solids.Box(mesh, "Chrome", new Vector3(x, y + 0.005f, at.Z + sign * 0.05f), new Vector3(0.045f, 0.15f, 0.05f), 0.02f);
        }
    }

    private void SkidPlate(MeshData mesh, bool front)
    {
        float half = _half * 0.42f,
            sign = front ? 1f : -1f;
        var rings = new List<Vector3[]>();
        for (int i = 0; i <= 12; i++)
        {
            // Thirteen columns run from -half to half. Each has five points from 0.125 down to
            // 0.013 above the floor, held 0.014 off the skin so that the plate does not sink into
            // the bumper.
            float x = (i / 6f - 1f) * half;
            var ring = new Vector3[5];
            for (int k = 0; k < ring.Length; k++)
            {
                float y = _floor + 0.125f - k * 0.028f;
                ring[k] =
                    (front ? surface.FrontAt(MathF.Abs(x), y) : surface.RearAt(MathF.Abs(x), y)) with { X = x } + new Vector3(0f, 0f, sign * 0.014f);
            }

            rings.Add(ring);
        }

        // The rings are open, as this is a sheet and not a tube. Columns run from left to right at
        // both ends of the car, so the facing has to be swapped between front and rear.
        new Shape().Loft(rings, closedRing: false).AddTo(mesh, "Alu", 50f, inward: front);
        foreach (float x in (ReadOnlySpan<float>)[-0.52f, 0.52f])
        {
            var at = (front ? surface.FrontAt(0.52f, _floor + 0.17f) : surface.RearAt(0.52f, _floor + 0.17f)) with { X = x };
            // Towing lugs, dark like the bumper: in a bright colour they would be crumbs from the following camera.
            Solids.Box(mesh, "SteelDark", at + new Vector3(0f, 0f, sign * 0.005f), new Vector3(0.036f, 0.08f, 0.1f), 0.012f);
            if (front)
            {
                var lamp = surface.FrontAt(_half * 0.72f, _floor + 0.2f);
                // A lathe turns its profile about local X; this rotation points that axis to +Z,
                // out of the nose. The loop over the two lugs also serves the lamps, with only the
                // sign of x used for their side.
                var place =
                    Matrix4x4.CreateRotationY(-MathF.PI / 2f)
                    * Matrix4x4.CreateTranslation(lamp with { X = MathF.Sign(x) * lamp.X } + new Vector3(0f, 0f, 0.004f));
                Solids.Lathe(mesh, "Chrome", place, [new(0f, 0.036f), new(0.01f, 0.041f), new(-0.03f, 0.043f)], 20, 50f);
                // The lens bulges 0.008 forward in the middle and meets the chrome ring at the
                // radius of 0.036.
                Solids.Lathe(mesh, "HeadLight", place, [new(0.008f, 0f), new(0.004f, 0.025f), new(0f, 0.036f)], 20, 60f);
            }
        }
    }
}
