using Movaria.Cars.Design;
using Movaria.Cars.Geometry;

namespace Movaria.Cars.Body;

/// <summary>Divides the skin into panels that open or can be swapped, with a thin joint between them.</summary>
public sealed class PanelLines(CarDesign car, BodySurface surface, Skin skin, Glazing glazing)
{
    private const float Gap = 0.0055f;
    private readonly Proportions _size = car.Size;
    private readonly float _arch = car.Size.WheelRadius + car.Body.ArchGap;

    public void Cut()
    {
        Doors();
        Bonnet();
        Bumpers();
        Lid();
    }

    private void Doors()
    {
        var style = car.Windows;
        float front = _size.FrontAxle - style.FrontDoorFrom,
            post = glazing.Post;
        float sill = _size.Clearance + 0.115f;
        float Door(Vector3 p, float from, float to, bool atArch)
        {
            if (p.X < 0.5f || !car.Side.Open && p.Y > surface.Belt(p.Z) + 0.012f)
            {
                return 1f;
            }

            float lean = (p.Y - 0.6f) * 0.07f;
            float f = Blend.Max(p.Z - from - lean, to + lean - p.Z, 0.03f);
            f = Blend.Max(f, sill - p.Y, 0.1f);
            return atArch ? Blend.Max(f, -BodyCutter.ArchField(car, p, _size.RearAxle, 0.055f), 0.06f) : f;
        }

        Line(p => Door(p, front, post, false), Panel.FrontDoor);
        if (style.Doors == 4)
        {
            Line(p => Door(p, post, post - style.RearDoorLength, true), Panel.RearDoor);
        }

        if (car.Side.Open)
        {
            return;
        }

        // The window frame goes with its door.
        float PostAt(Vector3 p) => post - (p.Y - 1f) * 0.12f;
        skin.Cut(p => glazing.Side(p) > 0.012f ? 1f : p.Z - PostAt(p), (ref Facet _) => { });
        skin.Tag((f, p) => f.Material is "Glass" or "PlasticGloss" or "Chrome" && p.Z > PostAt(p) && glazing.Side(p) < 0.012f, Panel.FrontDoor);
        if (style.Doors == 4 && !style.Panelled)
        {
            float quarter = post - style.RearDoorLength + 0.1f;
            skin.Tag(
                (f, p) =>
                    f.Material is "Glass" or "PlasticGloss" or "Chrome"
                    && p.Z < PostAt(p)
                    && p.Z > quarter - (p.Y - 1f) * 0.2f
                    && glazing.Side(p) < 0.012f,
                Panel.RearDoor
            );
        }
    }

    /// <summary>Its flanks run along the wings, its rear edge under the windscreen.</summary>
    private void Bonnet()
    {
        float half = _size.Width / 2f;
        Line(
            p =>
            {
                if (p.Z < _size.FrontAxle - 0.9f || p.Y < surface.Deck(p.Z) - 0.14f)
                {
                    return 1f;
                }

                float side = p.X - half * 0.80f + 0.10f * Blend.Step(0f, 0.9f, p.Z - _size.FrontAxle + 0.15f);
                float f = Blend.Max(side, p.Z - _size.NoseZ + 0.10f + car.Body.FrontBow * p.X * p.X / (half * half) * 1.05f, 0.12f);
                return Blend.Max(f, surface.CowlLine(p.X) + 0.045f - p.Z, 0.05f);
            },
            Panel.Bonnet
        );
    }

    /// <summary>Bumpers end at a line from the arch to the lamp. The grille belongs to the front one, so it is swapped with it.</summary>
    private void Bumpers()
    {
        float frontLine = FrontLine(car),
            rearLine = RearLine(car);
        float FrontEnd(Vector3 p) => p.Z < _size.FrontAxle ? 1f : _size.FrontAxle + _arch * 0.86f + (p.Y - 0.55f) * 0.25f - p.Z;
        float RearEnd(Vector3 p) => p.Z > _size.RearAxle ? 1f : p.Z - _size.RearAxle + _arch * 0.84f - (p.Y - 0.55f) * 0.1f;
        var grille = car.Front.Grille is { } style ? new GrilleOutline(style, car.Side.Nose) : default(GrilleOutline?);
        skin.Cut(
            p =>
                p.Z < _size.FrontAxle
                    ? 1f
                    : MathF.Min(MathF.Max(FrontEnd(p), p.Y - frontLine), p.Z < _size.NoseZ - 0.3f ? 1f : grille?.Field(p.X, p.Y) - 0.022f ?? 1f),
            (ref Facet f) => f.Panel = Fixed(f) ? f.Panel : Panel.FrontBumper
        );
        Line(p => p.X < 0.5f || p.Y > frontLine ? 1f : FrontEnd(p));
        Line(p => MathF.Max(RearEnd(p), p.Y - rearLine), Panel.RearBumper);
    }

    private void Lid()
    {
        float half = _size.Width / 2f,
            line = RearLine(car);
        Line(
            p =>
            {
                if (p.Z > _size.RearAxle - 0.05f)
                {
                    return 1f;
                }

                float flank = car.Rear.Tailgate ? MathF.Max(p.X - half * 0.74f, surface.CabinSide(p.X, p.Y, p.Z) + 0.016f) : p.X - half * 0.74f;
                float f = Blend.Max(flank, line + 0.02f - p.Y, 0.07f);
                float lid =
                    car.Side.Bed > 0f ? p.Z - _size.TailZ - 0.05f
                    : car.Rear.Tailgate ? p.Z - _size.RearAxle - car.Side.RoofRearAheadAxle - 0.015f + 0.1f * p.X * p.X
                    : car.Side.Open ? p.Z - _size.RearAxle + 0.2f
                    : 0.03f - surface.BackScreen(p.X, p.Y, p.Z);
                return Blend.Max(f, lid, 0.05f);
            },
            Panel.Boot
        );
    }

    public static float FrontLine(CarDesign car) => car.Side.Nose - 0.08f;

    public static float RearLine(CarDesign car) => car.Side.Tail - 0.3f;

    /// <summary>A thin dark joint along the border of a panel; open lines are cut off where the field jumps to 1.</summary>
    private void Line(Func<Vector3, float> field, Panel panel = Panel.Shell)
    {
        if (panel != Panel.Shell)
        {
            skin.Cut(field, (ref Facet f) => f.Panel = Fixed(f) ? f.Panel : panel);
        }

        skin.CutLine(field, Gap, (ref Facet f) => f.Paint("Gap"));
    }

    /// <summary>Lamps and openings stay with the body when the panel around them is swapped.</summary>
    private static bool Fixed(in Facet f) =>
        f.Material is "LampHousing" or "DayLight" or "TailLight" or "BrakeLight" or "Indicator" or "ReverseLight" or "Arch" or "Cockpit" or "Bed";
}
