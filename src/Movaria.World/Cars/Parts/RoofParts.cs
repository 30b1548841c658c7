/*
 * Builds what stands on the roof from the variant named in car.Parts.Roof. The variants that Build
 * knows start with Rails; a rack, lamps or a box are then added, and Feet carries the rack and the
 * box. Another name, such as "standard", gives an empty mesh. The fields _from, _to and _edge fix
 * the area they share, with z growing towards the front, so _from is the front end. Rails, Feet
 * and Lights ask the body surface for the roof's height, while rack and box go by car.Size.Height.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>Rails, racks and lamps on the roof.</summary>
public sealed class RoofParts(CarDesign car, BodySurface surface)
{
    private readonly float _from = car.Size.FrontAxle - car.Side.RoofFrontBehindAxle - 0.15f;
    private readonly float _to = car.Size.RearAxle + car.Side.RoofRearAheadAxle + 0.2f;
    private readonly float _edge = car.Size.Width / 2f - 0.37f;

    public MeshData Build()
    {
        var mesh = new MeshData();
        switch (car.Parts.Roof)
        {
            case "rails":
                Rails(mesh, "Alu");
                break;
            case "rack":
                Rails(mesh, "PlasticBlack");
                Rack(mesh);
                break;
            case "lights":
                Rails(mesh, "PlasticBlack");
                Lights(mesh);
                break;
            case "expedition":
                Rails(mesh, "PlasticBlack");
                Rack(mesh);
                Lights(mesh);
                break;
            case "box":
                Rails(mesh, "Alu");
                // The underside is at Height + 0.025 and the bars below reach Height + 0.031, so
                // they overlap by 6 mm and leave no gap.
                Solids.Box(
                    mesh,
                    "PlasticGloss",
                    new Vector3(0.12f, car.Size.Height + 0.175f, (_from + _to) / 2f),
                    new Vector3(0.72f, 0.3f, 1.75f),
                    0.14f
                );
                foreach (float shift in (ReadOnlySpan<float>)[-0.5f, 0.5f])
                {
                    float z = (_from + _to) / 2f + shift,
                        y = car.Size.Height + 0.02f;
                    Solids.Box(mesh, "Alu", new Vector3(0f, y, z), new Vector3(_edge * 2f, 0.022f, 0.06f), 0.008f);
                    Feet(mesh, "Alu", y + 0.011f, z);
                }

                break;
        }

        return mesh.LieOnTop();
    }

    /// <summary>They stand on the roof without a gap: their dark underside above it would be a row of dots from a few metres.</summary>
    private void Rails(MeshData mesh, string material)
    {
        const int Steps = 16;
        const float Depth = 0.012f;
        // From the right foot over the top to the left one, in shares of half the width and of the height.
        ReadOnlySpan<(float X, float Y)> section = [(1f, 0f), (0.95f, 0.65f), (0.6f, 1f), (-0.6f, 1f), (-0.95f, 0.65f), (-1f, 0f)];
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var rings = new Vector3[Steps + 1][];
            for (int i = 0; i <= Steps; i++)
            {
                // The height ramps up over the first and last sixth. At t = 0 it is 6 mm on a foot
                // sunk by 12 mm, so the open ends lie hidden in the roof; in the middle the top
                // stands 0.048 - 0.012 = 0.036 m above it.
                float t = i / (float)Steps,
                    height = 0.042f * MathF.Min(1f, 6f * MathF.Min(t, 1f - t)) + Depth / 2f;
                var foot = surface.TopAt(side * _edge, float.Lerp(_from, _to, t)) - new Vector3(0f, Depth, 0f);
                rings[i] = new Vector3[section.Length];
                for (int k = 0; k < section.Length; k++)
                    rings[i][k] = foot + new Vector3(section[k].X * 0.02f, section[k].Y * height, 0f);
            }

            new Shape().Loft(rings, closedRing: false).AddTo(mesh, material, 60f);
        }
    }

    /// <summary>From the rails up to what they carry.</summary>
    private void Feet(MeshData mesh, string material, float top, float z)
    {
        // Begins 2 cm above the roof, which is inside the rail where that has its full height of
        // 3.6 cm. The right edge is measured for both sides.
        float foot = surface.TopAt(_edge, z).Y + 0.02f;
        foreach (float x in (ReadOnlySpan<float>)[-_edge, _edge])
            Solids.Box(mesh, material, new Vector3(x, (top + foot) / 2f, z), new Vector3(0.04f, top - foot, 0.06f), 0.008f);
    }

    private void Rack(MeshData mesh)
    {
        // The rack's front is 0.1 m behind _from, so on "expedition" the lamp bar at _from + 0.02
        // stands ahead of it.
        float y = car.Size.Height + 0.075f,
            front = _from - 0.1f,
            back = _to + 0.12f,
            half = _edge + 0.05f;
        foreach (float height in (ReadOnlySpan<float>)[0f, 0.1f])
        {
            Solids.Tube(
                mesh,
                "PlasticBlack",
                [new(-half, y + height, back), new(-half, y + height, front), new(half, y + height, front), new(half, y + height, back)],
                0.026f,
                0.026f,
                8,
                closed: true
            );
        }

        foreach (float share in (ReadOnlySpan<float>)[0.25f, 0.75f])
            Feet(mesh, "PlasticBlack", y, float.Lerp(_from, _to, share));

        // Closed below: through gaps between bars, a pale roof would show as a field of dots.
        Solids.Box(mesh, "PlasticBlack", new Vector3(0f, y - 0.014f, (front + back) / 2f), new Vector3(half * 2f, 0.012f, front - back), 0f);
        // The cast rounds down, so the spacing is 0.16 m or a little more: a rack 2 m long gets 12
        // steps of 0.167 m and thus 13 bars.
        int bars = (int)((front - back) / 0.16f);
        for (int i = 0; i <= bars; i++)
        {
            float z = float.Lerp(front, back, i / (float)bars);
            Solids.Box(mesh, "PlasticBlack", new Vector3(0f, y, z), new Vector3(half * 2f, 0.014f, 0.05f), 0.004f);
            // A post on both sides at each third bar; 0.1 m high and centred on y + 0.05, it joins
            // the lower loop of tube to the upper one.
            if (i % 3 == 0)
            {
                foreach (float side in (ReadOnlySpan<float>)[-half, half])
                    Solids.Box(mesh, "PlasticBlack", new Vector3(side, y + 0.05f, z), new Vector3(0.018f, 0.1f, 0.018f), 0.004f);
            }
        }
    }

    private void Lights(MeshData mesh)
    {
        float z = _from + 0.02f,
            y = surface.TopAt(0f, z).Y + 0.075f;
        Solids.Box(mesh, "PlasticBlack", new Vector3(0f, y, z), new Vector3(1.02f, 0.075f, 0.07f), 0.02f);
        // Ten lamps, centred from x = -0.441 to 0.441, fit within the bar's half width of 0.51.
        // Their faces stand 4 mm proud of it.
        for (int i = 0; i < 10; i++)
            Solids.Box(mesh, "HeadLight", new Vector3((i - 4.5f) * 0.098f, y, z + 0.033f), new Vector3(0.086f, 0.052f, 0.012f), 0.006f);

        foreach (float x in (ReadOnlySpan<float>)[-0.46f, 0.46f])
            Solids.Box(mesh, "PlasticBlack", new Vector3(x, y - 0.045f, z - 0.01f), new Vector3(0.03f, 0.07f, 0.04f), 0.006f);
    }
}
