/*
 * Adds the fine trim at the tail as the car's design asks for it. Build mirrors the round lamps
 * first, in a mesh of their own, because the wiper and the name must not be doubled. Then come the
 * third brake light, twin doors or a wiper, and the name in letters from Lettering. Points are
 * found on the skin by RearAt, or by Leave from inside the cabin, and mostly moved along the
 * normal by Lifted.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>The small things on the side of a car that its driver sees for hours: lamp rings, third brake light, wiper, name.</summary>
public sealed class TailTrim(CarDesign car, BodySurface surface, Detail detail)
{
    /// <summary>
    /// The year itself counts: a car of 1995 with a rear window has the light.
    /// </summary>
    private const int ThirdBrakeLightSince = 1995;

    public MeshData Build()
    {
        MeshData right = new(),
            mesh = new();
        if (car.Rear.Lamp.Kind == "round")
            RoundLamps(right, car.Rear.Lamp);
        mesh.Append(right.BothSides());

        bool hasSpareWheel = car.Parts.Spoiler == "spare";
        bool hasRearWindow = !car.Side.Open && car.Side.Bed == 0f && car.Windows.RearGlass;
        if (hasRearWindow && car.Year >= ThirdBrakeLightSince)
            Solids.Tube(mesh, "BrakeLight", Across(-0.15f, 0.15f, car.Size.Height - car.Side.RoofRearDrop - 0.07f, 0.004f), 0.016f, 0.028f, 6);
        // Panelled is asked first, so a car with twin doors gets no wiper even if it has rear
        // glass.
        if (car.Windows.Panelled)
            TwinDoors(mesh);
        else if (hasRearWindow && car.Rear.Tailgate && !hasSpareWheel)
            Wiper(mesh);
        // Beside a spare wheel only its last letter would show.
        if (car.Rear is { Lettering: false, LowPlate: true, Band: 0f } && !hasSpareWheel)
            mesh.Append(ModelName().VanishAfar().LieOnTop(keepsShape: detail == Detail.Full));
        return mesh;
    }

    /// <summary>A bright bezel and a second ring of light; in the middle the reversing light, or the indicator of an outer twin.</summary>
    private void RoundLamps(MeshData mesh, LampStyle lamp)
    {
        float radius = lamp.Height / 2f;
        int segments = detail == Detail.Full ? 24 : 12;
        for (int i = 0; i < lamp.Count; i++)
        {
            // Centres lie 1.12 lamp heights apart, which keeps neighbours from touching. With
            // Inner 0.4 and Height 0.12 the first two are at 0.46 and 0.594.
            float x = lamp.Inner + radius + i * lamp.Height * 1.12f,
                y = lamp.MiddleAt(x, car.Side.Tail);
            Vector3[] Ring(float share, float lift) =>
                [
                    .. Enumerable
                        .Range(0, segments)
                        .Select(k => MathF.SinCos(k * MathF.Tau / segments))
                        .Select(a => Lifted(surface.RearAt(x + a.Cos * radius * share, y + a.Sin * radius * share), lift)),
                ];

            Hoop(mesh, "Chrome", Ring(1.03f, 0f), 0.0045f);
            if (detail == Detail.Full)
                Hoop(mesh, "TailLight", Ring(0.5f, -0.008f), radius * 0.1f);
            var middle = Lifted(surface.RearAt(x, y), -0.008f);
            var normal = surface.Normal(middle);
            // Lathe turns its profile about x. The quarter turn lays that axis on z, which Facing
            // points along the normal.
            Solids.Lathe(
                mesh,
                i == 0 ? "ReverseLight" : "Indicator",
                Matrix4x4.CreateRotationY(-MathF.PI / 2f) * Fittings.Facing(middle, normal, Vector3.UnitX),
                [new(0.006f, 0f), new(0.004f, radius * 0.22f), new(-0.003f, radius * 0.3f)],
                segments / 2 + 2,
                60f
            );
        }
    }

    // A tube twists where its path runs upright; a hoop round one axis does not.
    private static void Hoop(MeshData mesh, string material, Vector3[] path, float thickness)
    {
        // The mean of the points serves as the centre, so the path has to run evenly round it. It
        // must not repeat its first point, since closedPath joins the ends.
        var centre = path.Aggregate(Vector3.Add) / path.Length;
        Vector3[] Section(Vector3 at)
        {
            var outwards = Vector3.Normalize(at - centre) * thickness;
            var back = new Vector3(0f, 0f, -thickness);
            return [at + outwards, at - back, at - outwards, at + back];
        }

        new Shape().Loft([.. path.Select(Section)], closedPath: true).AddTo(mesh, material, 100f);
    }

    /// <summary>What a delivery van has in place of a tailgate: a sealed joint in the middle, hinges on both sides, a handle.</summary>
    private void TwinDoors(MeshData mesh)
    {
        float foot = PanelLines.RearLine(car) + 0.04f,
            belt = car.Side.Deck + 0.02f,
            top = car.Size.Height - car.Side.RoofRearDrop - 0.09f;
        // The search runs rearwards from 0.7 m ahead of the rear axle, at the positive x. Setting
        // X afterwards restores the side and drops any sideways shift from the lift.
        Vector3 Back(float x, float y, float lift) =>
            Lifted(surface.Leave(new Vector3(MathF.Abs(x), y, car.Size.RearAxle + 0.7f), -Vector3.UnitZ), lift) with
            {
                X = x,
            };
        Vector3[] Upright(float from, float to, float lift) => [.. Enumerable.Range(0, 7).Select(i => Back(0f, float.Lerp(from, to, i / 6f), lift))];

        // Below the belt one straight box does, centred between two skin points; above it the
        // strip follows the skin through seven points.
        Solids.Box(mesh, "Gap", (Back(0f, foot, 0f) + Back(0f, belt, 0f)) / 2f, new Vector3(0.016f, belt - foot, 0.03f), 0f);
        Solids.Tube(mesh, "PlasticGloss", Upright(belt, top, 0f), 0.06f, 0.02f, 6);
        foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
            Solids.Box(mesh, "PlasticBlack", Back(side * car.Size.Width * 0.405f, foot + 0.09f, 0.008f), new Vector3(0.05f, 0.085f, 0.03f), 0.01f);
        Solids.Box(mesh, "Gap", Back(-0.15f, belt - 0.15f, 0.001f), new Vector3(0.2f, 0.075f, 0.012f), 0.004f);
        Solids.Box(mesh, "PlasticBlack", Back(-0.15f, belt - 0.145f, 0.016f), new Vector3(0.17f, 0.032f, 0.026f), 0.01f);
    }

    private void Wiper(MeshData mesh)
    {
        var blade = Across(-0.34f, 0f, car.Side.Deck + 0.105f, 0.016f);
        Solids.Tube(mesh, "PlasticBlack", blade, 0.018f, 0.016f, 6);
        // The line ends at x = 0, so its last point is the pivot in the middle of the car.
        Solids.Box(mesh, "PlasticBlack", blade[^1], new Vector3(0.055f, 0.04f, 0.045f), 0.015f);
    }

    private MeshData ModelName()
    {
        const float Pitch = 0.058f;
        var mesh = new MeshData();
        // Takes the first word only; an empty name gives an empty word and so no letters.
        string name = car.Name.Split(' ')[0];
        float y = PanelLines.RearLine(car) + 0.056f;
        for (int i = 0; i < name.Length; i++)
        {
            // Set from the right: the last letter is at a quarter of the width and the others step
            // back by Pitch. On a car 1.8 m wide, five letters run from x = 0.218 to 0.45.
            var point = surface.RearAt(car.Size.Width * 0.25f - (name.Length - 1 - i) * Pitch, y);
            Lettering.Add(mesh, name[i], Fittings.Facing(Lifted(point, 0.003f), surface.Normal(point), Vector3.UnitX), 0.046f);
        }

        return mesh;
    }

    /// <summary>A level line on the back of the cabin.</summary>
    private Vector3[] Across(float from, float to, float y, float lift) =>
        [
            .. Enumerable
                .Range(0, 7)
                .Select(i => float.Lerp(from, to, i / 6f))
                .Select(x => Lifted(surface.Leave(new Vector3(MathF.Abs(x), y, car.Size.RearAxle + 0.7f), -Vector3.UnitZ), lift) with { X = x }),
        ];

    /// <summary>
    /// A negative distance sinks the point into the body, as the inner parts of the round lamps
    /// need.
    /// </summary>
    private Vector3 Lifted(Vector3 point, float by) => point + surface.Normal(point) * by;
}
