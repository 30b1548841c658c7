/*
 * Gives bus and lorry skins their glass by cutting them along fields that are negative inside an
 * outline, then renaming the material of what lies within. Cut hands coarse detail to Simple;
 * otherwise Windows works from large to small, first a glossy surround and then the glass inside
 * it. Later cuts overwrite earlier ones, so pillars follow glass and doors come last. The linings
 * need the finished materials to tell wall from window.
 */
using Movaria.Cars.Design;

namespace Movaria.Cars.Body;

/// <summary>Windows and doors of one-box bodies: buses and lorry cabs.</summary>
public sealed class BoxGlazing(CarDesign car, BodySurface surface, Skin skin, bool kerbSide, Detail detail)
{
    private readonly Proportions _size = car.Size;

    /// <summary>Height of the windows' upper edge; even a low cab leaves its driver room to look out.</summary>
    public static float Top(CarDesign car) =>
        car.Category == "bus" ? car.Size.Height - 0.34f : Math.Clamp(car.Side.BeltFront + 0.8f, car.Size.Height - 0.78f, car.Size.Height - 0.22f);

    public void Cut()
    {
        bool bus = car.Category == "bus";
        // Detail grows coarser with its value, so this takes in whatever is coarser than Near.
        if (detail > Detail.Near)
        {
            Simple(bus);
            return;
        }

        Windows(bus);
        if (detail != Detail.Full)
            return;

        float belt = car.Side.BeltFront;
        // The two linings overlap from 0.25 below the belt to 0.02 above it, at different depths,
        // so no gap shows between them.
        skin.Lining(IsWall, p => p.Y > belt - 0.25f, 0.034f, "Headliner");
        skin.Lining(IsWall, p => p.Y < belt + 0.02f && p.Y > _size.Clearance, 0.045f, "Interior");

        static bool IsWall(Facet facet) => facet.Material is not ("Glass" or "TintedGlass" or "Arch");
    }

    private void Windows(bool bus)
    {
        // For a lorry cab 2.9 high with its belt at 1.6, Top gives 2.4; a belt at 1.2 would give
        // 2.0 and is raised to 2.12.
        float half = _size.Width / 2f,
            roof = Top(car),
            belt = car.Side.BeltFront;
        float front = _size.NoseZ;
        float Screen(Vector3 p) => p.Z < front - 0.55f ? 1f : Outline.Trapezium(p.X, p.Y, roof, belt, half - 0.13f, half - 0.1f, 0.06f);
        skin.Cut(p => Screen(p) - 0.05f, (ref Facet f) => f.Material = "PlasticGloss");
        skin.Cut(Screen, (ref Facet f) => f.Material = "Glass");
        float from = front - (bus ? 0.45f : 0.62f),
            to = bus ? _size.TailZ + 0.45f : front - 1.35f;
        // Only points within 0.35 of the side wall count, or the outline in Z and Y would also cut
        // through the roof and floor. A positive grow moves every edge outwards.
        float Side(Vector3 p, float grow) =>
            p.X < half - 0.35f
                ? 1f
                : Outline.Trapezium(
                    p.Z - (from + to) / 2f,
                    p.Y,
                    roof + (bus ? 0f : 0.02f) + grow,
                    surface.Belt(p.Z) - grow,
                    (from - to) / 2f + grow,
                    (from - to) / 2f + grow,
                    0.06f
                );
        skin.Cut(p => Side(p, 0.035f), (ref Facet f) => f.Material = "PlasticGloss");
        skin.Cut(p => Side(p, 0f), (ref Facet f) => f.Material = "Glass");
        if (!bus)
            return;

        // Hold lifts the lower edge of the rear window: 0.4 puts it at 2.01 instead of 1.75.
        skin.Cut(
            p =>
                p.Z > _size.TailZ + 0.5f
                    ? 1f
                    : Outline.Trapezium(p.X, p.Y, roof - 0.1f, 1.75f + car.Side.Hold * 0.65f, half - 0.3f, half - 0.3f, 0.06f),
            (ref Facet f) => f.Material = "TintedGlass"
        );
        const float Bay = 1.42f;
        // The remainder is the distance to the nearest pillar's centre, so each pillar is 0.09
        // wide; the first stands 0.71 behind the front edge, the next 1.42 further back.
        skin.Cut(
            p =>
                Side(p, 0f) > 0.02f ? 1f
                : 0.045f - MathF.Abs(MathF.IEEERemainder(p.Z - from + Bay / 2f, Bay)) is var d ? -d
                : 1f,
            Glazing.Pillar
        );
        // Follows the pillars because Pillar changes only "Glass" and would pass over tinted
        // panes.
        if (car.Side.Hold > 0f)
        {
            // A coach's passengers sit behind one dark band.
            skin.Cut(p => p.Z - front + 2.2f, (ref Facet f) => f.Material = f.Material == "Glass" ? "TintedGlass" : f.Material);
        }
        else
        {
            skin.CutLine(p => Side(p, 0f) > 0f ? 1f : p.Y - roof + 0.34f, 0.025f, Glazing.Pillar);
        }

        if (!kerbSide)
            return;

        // The middle door is known by its place below 1, so the front door must lie at 1 or
        // beyond, which takes a nose at 2.25 or more.
        foreach (float door in (ReadOnlySpan<float>)[front - 1.25f, 0.35f])
        {
            if (door < 1f && car.Windows.Doors < 2)
                continue;

            float Leaf(Vector3 p, float grow) =>
                p.X < half - 0.35f
                    ? 1f
                    : Outline.Trapezium(p.Z - door, p.Y, roof - 0.02f + grow, _size.Clearance + 0.09f - grow, 0.6f + grow, 0.6f + grow, 0.03f);
            skin.Cut(p => Leaf(p, 0.045f), (ref Facet f) => f.Material = "PlasticGloss");
            // The second term stays positive within 0.035 of the door's centre, which leaves a
            // dark strip between two panes.
            skin.Cut(p => MathF.Max(Leaf(p, -0.05f), 0.035f - MathF.Abs(p.Z - door)), (ref Facet f) => f.Material = "Glass");
        }
    }

    /// <summary>For traffic: two plain areas. Mesh rows that are almost there already are used as they are.</summary>
    private void Simple(bool bus)
    {
        float half = _size.Width / 2f,
            roof = Top(car),
            front = _size.NoseZ;
        float from = front - (bus ? 0.75f : 0.5f),
            to = bus ? _size.TailZ + 0.45f : front - 1.35f;
        // On a bus the side glass starts 0.25 behind the windscreen's limit, leaving a corner
        // post; on a lorry the two areas meet.
        skin.Cut(
            p =>
                MathF.Max(
                    MathF.Abs(p.Y - (roof + car.Side.BeltFront) / 2f) - (roof - car.Side.BeltFront) / 2f,
                    p.Z > front - 0.5f ? p.X - half + 0.12f : MathF.Max(to - p.Z, MathF.Max(p.Z - from, half - 0.35f - p.X))
                ),
            (ref Facet f) => f.Material = "Glass"
        );
    }
}
