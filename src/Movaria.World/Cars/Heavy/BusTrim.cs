using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Parts;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Heavy;

/// <summary>What tells a city bus from a coach: signs and roof boxes on the one, luggage doors and a bright sweep on the other.</summary>
public sealed class BusTrim(CarDesign car, BodySurface surface)
{
    private readonly Proportions _size = car.Size;

    public MeshData Build()
    {
        MeshData right = new(),
            mesh = new();
        if (car.Side.Hold > 0f)
            Coach(right);
        else
            CityBus(mesh);
        EngineLid(right);
        mesh.Append(right.BothSides());
        return mesh;
    }

    private void CityBus(MeshData mesh)
    {
        Solids.Box(mesh, "BodyPaint", new Vector3(0f, _size.Height + 0.08f, _size.FrontAxle - 0.9f), new Vector3(1.75f, 0.36f, 3.1f), 0.16f);
        Solids.Box(mesh, "PaintSecond", new Vector3(0f, _size.Height + 0.04f, _size.RearAxle - 0.8f), new Vector3(1.6f, 0.28f, 2f), 0.12f);
        float y = BoxGlazing.Top(car) - 0.11f;
        Sign(mesh, "CITY LOOP", surface.FrontAt(0f, y) + new Vector3(0f, 0f, 0.005f), Vector3.UnitZ);
        Sign(mesh, "LOOP", surface.RearAt(0f, y - 0.12f), -Vector3.UnitZ);
    }

    private static void Sign(MeshData mesh, string words, Vector3 at, Vector3 normal)
    {
        const float Pitch = 0.15f;
        var place = Fittings.Facing(at, normal, Vector3.UnitX);
        Solids.Box(
            mesh,
            "PlasticBlack",
            place * Matrix4x4.CreateTranslation(normal * -0.07f),
            new Vector3(words.Length * Pitch + 0.2f, 0.27f, 0.16f),
            0.01f
        );
        for (int i = 0; i < words.Length; i++)
        {
            var letter = Matrix4x4.CreateScale(4.4f) * Matrix4x4.CreateTranslation(((words.Length - 1) / 2f - i) * Pitch, 0f, 0.012f) * place;
            Lettering.Add(mesh, words[i], letter, 0.034f, "Destination");
        }
    }

    private void Coach(MeshData mesh)
    {
        float low = _size.Clearance + 0.1f,
            high = _size.Clearance + car.Side.Hold,
            from = _size.FrontAxle - 0.85f,
            length = (_size.Wheelbase - 1.7f) / 3f;
        Solids.Tube(mesh, "Gap", [surface.SideAt(high, from), surface.SideAt(high, from - 3f * length)], 0.014f, 0.02f, 4);
        for (int door = 0; door <= 3; door++)
        {
            float z = from - door * length;
            Solids.Box(mesh, "Gap", surface.SideAt((low + high) / 2f, z), new Vector3(0.012f, high - low, 0.02f), 0.002f);
            if (door < 3)
                Solids.Box(mesh, "Chrome", surface.SideAt(low + 0.3f, z - length / 2f), new Vector3(0.03f, 0.05f, 0.24f), 0.01f);
        }

        // From under the driver's window up and back to the roof.
        var sweep = new Vector3[21];
        for (int i = 0; i < sweep.Length; i++)
        {
            float along = i / 20f;
            float z = _size.NoseZ - 2f - 3.2f * along * along;
            sweep[i] = surface.SideAt(
                float.Lerp(surface.Belt(_size.NoseZ - 2f) - 0.05f, BoxGlazing.Top(car) + 0.04f, MathF.Sin(along * MathF.PI / 2f)),
                z
            );
        }

        Solids.Tube(mesh, "Rim", sweep, 0.04f, 0.17f, 8);
    }

    private void EngineLid(MeshData mesh)
    {
        Vector3[] Line(float to, float y) => [.. Enumerable.Range(0, 7).Select(i => surface.RearAt(to * i / 6f, y))];
        for (int slat = 0; slat < 5; slat++)
            Solids.Tube(mesh, "Grille", Line(0.72f - slat * 0.03f, _size.Clearance + 0.74f - slat * 0.07f), 0.02f, 0.04f, 4);
        Solids.Tube(mesh, "PlasticBlack", Line(_size.Width / 2f - 0.08f, _size.Clearance + 0.24f), 0.1f, 0.24f, 8);
        Solids.Box(mesh, "TailLight", surface.RearAt(0.85f, _size.Height - 0.3f), new Vector3(0.24f, 0.06f, 0.03f), 0.012f);
    }
}
