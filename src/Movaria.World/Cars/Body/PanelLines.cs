using Movaria.Cars.Design;
using Movaria.Cars.Geometry;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Body;

/// <summary>Where doors, lids and bumpers end.</summary>
public sealed class PanelLines(CarDesign car, BodySurface surface, Skin skin)
{
    private const float ShortestLid = 0.45f;

    private readonly Proportions _size = car.Size;
    private readonly float _arch = car.Size.WheelRadius + car.Body.ArchGap,
        _half = car.Size.Width / 2f;

    public static float FrontLine(CarDesign car) => car.Side.Nose - 0.08f;

    public static float RearLine(CarDesign car) => car.Side.Tail - car.Rear.Bumper;

    /// <summary>
    /// Where the rear window ends close to the tail, it opens as a whole: between window, spoiler and lamps, the edges of a lid
    /// would only be a few crumbs.
    /// </summary>
    private bool HasLid =>
        car.Rear.Tailgate || car.Side.Open || car.Side.Bed > 0f || _size.RearAxle - car.Side.ScreenFootBehindAxle - _size.TailZ > ShortestLid;

    /// <summary>The thin joints between the panels, on both sides.</summary>
    public MeshData ShutLines()
    {
        var right = new MeshData();
        if (car.Side.Cabin)
        {
            var doors = car.Doors;
            bool BelowGlass(Vector3 p)
            {
                float belt = surface.Belt(p.Z);
                return p.X > 0.5f && p.Y < belt + 0.03f && (!car.Side.Open || surface.CabinSide(p.X, belt + 0.02f, p.Z) > -0.02f);
            }
            skin.AddShutLine(right, Doors, BelowGlass);
            if (doors.Rear < doors.Post)
                skin.AddShutLine(right, p => Upright(p) - doors.Post, p => BelowGlass(p) && Doors(p) < 0f);

            if (car.Category == "van")
                foreach (float seam in (float[])[doors.Rear - 0.12f, (doors.Rear + _size.TailZ) / 2f])
                    skin.AddShutLine(
                        right,
                        p => Upright(p) - seam,
                        p => p.X > 0.5f && p.Y > _size.Clearance + 0.34f && p.Y < (car.Windows.Panelled ? _size.Height - 0.14f : surface.Belt(p.Z))
                    );

            skin.AddShutLine(right, Bonnet, p => p.Y > surface.Deck(p.Z) - 0.2f);
            skin.AddShutLine(right, FrontBumperEnd, p => p.X > 0.5f && Bonnet(p) > 0f);
            skin.AddShutLine(right, RearBumper, _ => true);
            if (HasLid)
                skin.AddShutLine(right, Lid, p => p.Z < _size.RearAxle - 0.05f && p.Y > RearLine(car));
        }
        else if (car.Category == "truck")
            skin.AddShutLine(right, CabDoor, p => p.X > _half - 0.35f);

        return right.BothSides().LieOnTop();
    }

    /// <summary>Marks the panels that can be swapped. The grille belongs to the front bumper, so it is swapped with it.</summary>
    public void Divide()
    {
        var grille = car.Front.Grille is { } style ? new GrilleOutline(style, car.Side.Nose) : default(GrilleOutline?);
        float Grille(Vector3 p) => p.Z < _size.NoseZ - 0.3f ? 1f : grille?.Field(p.X, p.Y) - 0.022f ?? 1f;

        Mark(Panel.Bonnet, p => MathF.Max(Bonnet(p), surface.Deck(p.Z) - 0.2f - p.Y));
        Mark(Panel.FrontBumper, p => MathF.Min(MathF.Max(FrontBumperEnd(p), p.Y - FrontLine(car)), Grille(p)));
        Mark(Panel.RearBumper, RearBumper);
    }

    /// <summary>Along the car, measured so that the doors' edges lean forward.</summary>
    private static float Upright(Vector3 p) => p.Z - (p.Y - 0.6f) * 0.07f;

    private float Doors(Vector3 p)
    {
        var (front, post, rear) = car.Doors;
        float outline = Blend.Max(MathF.Max(Upright(p) - front, rear - Upright(p)), _size.Clearance + 0.115f - p.Y, 0.1f);
        return rear < post ? Blend.Max(outline, -BodyCutter.ArchField(car, p, _size.RearAxle, 0.055f), 0.06f) : outline;
    }

    private float CabDoor(Vector3 p) =>
        Blend.Max(MathF.Abs(p.Z - _size.NoseZ + 0.995f) - 0.545f, MathF.Max(0.85f - p.Y, p.Y - BoxGlazing.Top(car) - 0.1f), 0.08f);

    /// <summary>Its flanks run along the wings, its rear edge under the windscreen.</summary>
    private float Bonnet(Vector3 p)
    {
        float side = p.X - _half * 0.80f + 0.10f * Blend.Step(0f, 0.9f, p.Z - _size.FrontAxle + 0.15f);
        float nose = p.Z - _size.NoseZ + 0.12f + car.Body.FrontBow * p.X * p.X / (_half * _half) * 1.15f;
        return Blend.Max(Blend.Max(side, nose, 0.2f), surface.CowlLine(p.X) + 0.04f - p.Z, 0.05f);
    }

    private float FrontBumperEnd(Vector3 p) => _size.FrontAxle + _arch * 0.86f + (p.Y - 0.55f) * 0.25f - p.Z;

    private float RearBumper(Vector3 p) => MathF.Max(p.Z - _size.RearAxle + _arch * 0.84f - (p.Y - 0.55f) * 0.1f, p.Y - RearLine(car));

    /// <summary>The boot lid or tailgate; it closes onto the bumper.</summary>
    private float Lid(Vector3 p)
    {
        float flank = car.Rear.Tailgate
            ? MathF.Max(p.X - _half * 0.74f, surface.CabinSide(p.X, MathF.Max(p.Y, car.Side.Tail - 0.3f), p.Z) + 0.016f)
            : p.X - _half * 0.74f;
        float hinge =
            car.Side.Bed > 0f ? p.Z - _size.TailZ - 0.05f
            : car.Rear.Tailgate ? p.Z - _size.RearAxle - car.Side.RoofRearAheadAxle - 0.015f + 0.1f * p.X * p.X
            : car.Side.Open ? p.Z - _size.RearAxle + 0.2f
            : 0.03f - surface.BackScreen(p.X, p.Y, p.Z);
        return Blend.Max(flank, hinge, 0.05f);
    }

    private void Mark(Panel panel, Func<Vector3, float> field) => skin.Cut(field, (ref Facet f) => f.Panel = StaysOnBody(f) ? f.Panel : panel);

    /// <summary>Lamps and openings stay when the panel around them is swapped.</summary>
    private static bool StaysOnBody(in Facet f) =>
        f.Material is "LampHousing" or "DayLight" or "TailLight" or "BrakeLight" or "Indicator" or "ReverseLight" or "Arch" or "Cockpit" or "Bed";
}
