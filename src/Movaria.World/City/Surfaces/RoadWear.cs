using Movaria.City.Plan;
using Movaria.Roads.Description;

namespace Movaria.City.Surfaces;

/// <summary>Years of traffic and weather: oil in every lane, dirty gutters with drains, and every few metres a crack, a patch or a cover.</summary>
public static class RoadWear
{
    /// <summary>Strips of the picture that has them all; each is a metre wide and four long.</summary>
    private enum Strip
    {
        Crack,
        Oil,
        Gutter,
        Things,
    }

    /// <summary>Quarters of the last strip.</summary>
    private enum Thing
    {
        Manhole,
        Drain,
        Hatch,
        Blot,
    }

    private const float Spacing = 6.5f,
        Drains = 26,
        GutterWidth = .75f,
        OilWidth = 1.25f,
        JointSpacing = 6;

    /// <param name="from">Metres along the road. However it is cut into pieces, the same things lie on it.</param>
    public static void Build(MeshBuilder mesh, RoadShape road, float from, float to)
    {
        var k = road.Kind;
        if (road.Road.Cobbled || k.Paving is Paving.Gravel or Paving.Dirt)
            return;
        foreach (var (count, side) in new[] { (road.Section.Forward.Count, 1), (road.Section.Backward.Count, -1) })
            for (var lane = 0; lane < count; lane++)
                Band(mesh, road, Strip.Oil, side * (k.Median / 2 + (lane + .5f) * k.LaneWidth), OilWidth, from, to);
        if (road.IsStreet)
            foreach (var side in new[] { -1, 1 })
                Band(mesh, road, Strip.Gutter, road.Kerb(side) - side * GutterWidth / 2, GutterWidth, from, to, isMirrored: side > 0);
        if (k.Paving == Paving.Concrete)
            for (var s = MathF.Ceiling(from / JointSpacing) * JointSpacing; s < to; s += JointSpacing)
                Across(mesh, road, s, .35f);

        for (var slot = (int)MathF.Ceiling(from / Spacing); slot * Spacing < to; slot++)
        {
            var dice = new Dice(road.Section.Number * 7919 + slot * 31 + 3);
            var at = slot * Spacing + dice.Between(0, Spacing * .6f);
            if (at > 3 && at < road.Length - 9 && k.Style != RoadStyle.Circuit)
                One(mesh, road, at, ref dice);
        }
        if (road.IsStreet)
            for (var s = MathF.Ceiling(from / Drains) * Drains + 5; s < to - 3; s += Drains)
                foreach (var side in new[] { -1, 1 })
                    Lay(mesh, road, Thing.Drain, s, road.Kerb(side) - side * .32f, .62f);
    }

    private static void One(MeshBuilder mesh, RoadShape road, float at, ref Dice dice)
    {
        float left = road.Kerb(-1) + 1.2f,
            right = road.Kerb(1) - 1.2f,
            x = dice.Between(left, right);
        switch (dice.Next())
        {
            case < .28f:
                Band(mesh, road, Strip.Crack, x, 1.1f, at, MathF.Min(at + dice.Between(5, 14), road.Length), dice.Chance(.5f));
                break;
            case < .42f:
                Across(mesh, road, at, 1);
                break;
            case < .64f:
                Patch(mesh, road, at, x, dice.Between(1.3f, 2.8f), dice.Between(1.2f, 6.5f), dice.Chance(.7f) ? .58f : 1.45f);
                break;
            case < .80f:
                Lay(mesh, road, road.IsStreet ? Thing.Manhole : Thing.Blot, at, x, .82f);
                break;
            case < .88f:
                Lay(mesh, road, road.IsStreet ? Thing.Hatch : Thing.Blot, at, x, .7f);
                break;
            default:
                Lay(mesh, road, Thing.Blot, at, x, dice.Between(.8f, 1.7f));
                break;
        }
    }

    /// <summary>New asphalt over a trench, sealed with tar at its edges.</summary>
    private static void Patch(MeshBuilder mesh, RoadShape road, float at, float x, float width, float length, float tone)
    {
        const float seam = .045f;
        float left = MathF.Max(x - width / 2, road.Kerb(-1) + .1f),
            right = MathF.Min(x + width / 2, road.Kerb(1) - .1f);
        // In the tones of the carriageway's own materials.
        var isOld = road.Kind.Style == RoadStyle.Residential;
        mesh.Tint = new Vector3(
            road.Kind.Paving == Paving.Concrete ? 2.6f + .5f * tone
            : isOld ? tone
            : .9f * tone
        );
        Rectangle(left, right, at, at + length);
        mesh.Tint = new Vector3(.16f);
        Rectangle(left - seam, left, at, at + length);
        Rectangle(right, right + seam, at, at + length);
        Rectangle(left - seam, right + seam, at - seam, at);
        Rectangle(left - seam, right + seam, at + length, at + length + seam);
        mesh.Tint = Vector3.One;

        void Rectangle(float x0, float x1, float from, float to) =>
            RoadMarkings.Quad(mesh, "AsphaltPatch", road.Place(from, x0), road.Place(to, x0), road.Place(to, x1), road.Place(from, x1));
    }

    private static void Band(MeshBuilder mesh, RoadShape road, Strip strip, float x, float width, float from, float to, bool isMirrored = false)
    {
        var steps = Math.Max(1, (int)MathF.Ceiling((to - from) / (road.IsStraight ? 12 : 5)));
        for (var i = 0; i < steps; i++)
        {
            float a = from + (to - from) * i / steps,
                b = from + (to - from) * (i + 1) / steps;
            Quad(
                mesh,
                road.Place(a, x - width / 2),
                road.Place(b, x - width / 2),
                road.Place(b, x + width / 2),
                road.Place(a, x + width / 2),
                strip,
                (a / 4, b / 4),
                (StrengthAt(a), StrengthAt(b)),
                isMirrored
            );
        }

        // Cracks run out; of oil and dirt there is more here and less there.
        float StrengthAt(float s) =>
            strip == Strip.Crack
                ? steps > 1 && (s <= from || s >= to)
                    ? 0
                    : 1
                : .72f + .28f * MathF.Sin(s * .23f + x) * MathF.Sin(s * .071f + road.Section.Number);
    }

    /// <summary>A seam from kerb to kerb.</summary>
    private static void Across(MeshBuilder mesh, RoadShape road, float at, float width)
    {
        float left = road.Kerb(-1),
            right = road.Kerb(1);
        Quad(
            mesh,
            road.Place(at + width / 2, left),
            road.Place(at + width / 2, right),
            road.Place(at - width / 2, right),
            road.Place(at - width / 2, left),
            Strip.Crack,
            (at + left / 4, at + right / 4),
            (1, 1)
        );
    }

    private static void Lay(MeshBuilder mesh, RoadShape road, Thing thing, float at, float x, float size) =>
        Quad(
            mesh,
            road.Place(at - size / 2, x - size / 2),
            road.Place(at + size / 2, x - size / 2),
            road.Place(at + size / 2, x + size / 2),
            road.Place(at - size / 2, x + size / 2),
            Strip.Things,
            ((int)thing / 4f, ((int)thing + 1) / 4f),
            (1, 1)
        );

    /// <summary>From a to b runs the strip's length, from a to d its width.</summary>
    private static void Quad(
        MeshBuilder mesh,
        Vector3 a,
        Vector3 b,
        Vector3 c,
        Vector3 d,
        Strip strip,
        (float A, float B) v,
        (float A, float B) strength,
        bool isMirrored = false
    )
    {
        float u0 = (int)strip / 4f,
            u1 = u0 + .25f;
        if (isMirrored)
            (u0, u1) = (u1, u0);
        int first = At(a, u0, v.A, strength.A);
        At(b, u0, v.B, strength.B);
        At(c, u1, v.B, strength.B);
        At(d, u1, v.A, strength.A);
        mesh.Mesh.Part("RoadWear").Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);

        int At(Vector3 p, float u, float v, float strength) =>
            mesh.Vertex(p + new Vector3(0, RoadMarkings.Lift, 0), Vector3.UnitY, new(u, v), strength);
    }
}
