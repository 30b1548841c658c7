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
                Solids.Box(
                    mesh,
                    "PlasticGloss",
                    new Vector3(0.12f, car.Size.Height + 0.175f, (_from + _to) / 2f),
                    new Vector3(0.72f, 0.3f, 1.75f),
                    0.14f
                );
                foreach (float z in (ReadOnlySpan<float>)[-0.5f, 0.5f])
                {
                    Solids.Box(
                        mesh,
                        "Alu",
                        new Vector3(0f, car.Size.Height + 0.02f, (_from + _to) / 2f + z),
                        new Vector3(_edge * 2f, 0.022f, 0.06f),
                        0.008f
                    );
                }

                break;
        }

        return mesh.LieOnTop();
    }

    private void Rails(MeshData mesh, string material)
    {
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var path = new Vector3[17];
            for (int i = 0; i < path.Length; i++)
            {
                float t = i / 16f,
                    lift = 0.042f * MathF.Min(1f, 6f * MathF.Min(t, 1f - t)) - 0.004f;
                path[i] = surface.TopAt(side * _edge, float.Lerp(_from, _to, t)) + new Vector3(0f, lift, 0f);
            }

            Solids.Tube(mesh, material, path, 0.03f, 0.022f, 10);
        }
    }

    private void Rack(MeshData mesh)
    {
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

        int bars = (int)((front - back) / 0.16f);
        for (int i = 0; i <= bars; i++)
        {
            float z = float.Lerp(front, back, i / (float)bars);
            Solids.Box(mesh, "PlasticBlack", new Vector3(0f, y, z), new Vector3(half * 2f, 0.014f, 0.05f), 0.004f);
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
        for (int i = 0; i < 10; i++)
            Solids.Box(mesh, "HeadLight", new Vector3((i - 4.5f) * 0.098f, y, z + 0.033f), new Vector3(0.086f, 0.052f, 0.012f), 0.006f);

        foreach (float x in (ReadOnlySpan<float>)[-0.46f, 0.46f])
            Solids.Box(mesh, "PlasticBlack", new Vector3(x, y - 0.045f, z - 0.01f), new Vector3(0.03f, 0.07f, 0.04f), 0.006f);
    }
}
