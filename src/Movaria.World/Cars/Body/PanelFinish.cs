using Movaria.Cars.Design;

namespace Movaria.Cars.Body;

/// <summary>
/// What belongs to one swappable panel: its openings, and the depth of everything cut into it. Works on a copy of
/// the panel alone, so a new bumper takes a few milliseconds.
/// </summary>
public sealed class PanelFinish(CarDesign car, BodySurface surface, Skin skin, Detail detail)
{
    private readonly Proportions _size = car.Size;
    private readonly float _half = car.Size.Width / 2f;

    public void Front()
    {
        float from = _size.FrontAxle + 0.05f,
            floor = _size.Clearance,
            limit = PanelLines.FrontLine(car) - 0.02f;
        if (car.Front.Grille is { } style)
        {
            var grille = new GrilleOutline(style, car.Side.Nose);
            float Field(Vector3 p) => p.Z < from ? 1f : grille.Field(p.X, p.Y);
            if (detail <= Detail.Near)
            {
                skin.Refine(p => MathF.Abs(Field(p)) - 0.03f);
                skin.Cut(p => Field(p) - 0.012f, (ref Facet f) => f.Paint(style.Frame));
            }

            skin.Cut(Field, (ref Facet f) => f.Material = f.IsPaint || f.Material is "Chrome" or "PlasticGloss" or "Alu" ? "Grille" : f.Material);
        }

        float Mouth(Vector3 p, float half, float bottom, float top, float narrow) =>
            p.Z < from
                ? 1f
                : Outline.Trapezium(p.X, p.Y - 0.05f * MathF.Max(0f, p.X - 0.45f), MathF.Min(top, limit), bottom, half, half - narrow, 0.025f);
        void Open(Func<Vector3, float> field) => skin.Cut(field, (ref Facet f) => f.Paint("Grille"));
        float CornerScoop(Vector3 p, float rise, float top, float bottom, float lean)
        {
            float corner = _half - 0.2f;
            return p.Z < from
                ? 1f
                : Outline.Trapezium(
                    p.X - corner - (p.Y - floor - 0.15f) * lean,
                    p.Y,
                    MathF.Min(floor + 0.06f + rise, limit),
                    floor + 0.06f,
                    top,
                    bottom,
                    0.018f
                );
        }

        switch (car.Parts.FrontBumper)
        {
            case "sport":
                Open(p => Mouth(p, _half * 0.56f, floor + 0.055f, floor + 0.2f, 0.07f));
                Open(p => CornerScoop(p, 0.22f, 0.018f, 0.1f, 0.42f));
                break;
            case "race":
                Open(p => Mouth(p, _half * 0.6f, floor + 0.05f, floor + 0.225f, 0.1f));
                Open(p => CornerScoop(p, 0.27f, 0.018f, 0.1f, 0.42f));
                break;
            case "aero":
                // One slot from side to side, and upright blades of air past the wheels.
                Open(p => Mouth(p, _half * 0.68f, floor + 0.05f, floor + 0.135f, -0.05f));
                Open(p => CornerScoop(p, 0.34f, 0.026f, 0.034f, 0.12f));
                break;
            case "wide":
                Open(p => Mouth(p, _half * 0.8f, floor + 0.05f, floor + 0.25f, 0.16f));
                break;
            case "classic":
                Open(p => Mouth(p, _half * 0.5f, floor + 0.05f, floor + 0.12f, 0.04f));
                break;
            case "offroad":
                skin.Cut(p => p.Z < from ? 1f : p.Y - MathF.Min(floor + 0.27f, limit), (ref Facet f) => f.Paint("PlasticBlack"));
                skin.Cut(
                    p => Mouth(p, _half * 0.5f, floor + 0.14f, floor + 0.23f, 0.03f),
                    (ref Facet f) => f.Material = f.Material == "PlasticBlack" ? "Grille" : f.Material
                );
                break;
            default:
                Open(p => Mouth(p, _half * 0.7f, floor + 0.055f, floor + 0.165f, 0.07f));
                break;
        }

        // Dark up to the mouth: a lip of paint below it would be a row of dashes.
        skin.Cut(p => p.Z < from ? 1f : p.Y - floor - 0.062f, (ref Facet f) => f.Paint("PlasticBlack"));
    }

    public void Rear()
    {
        if (car.Category == "truck")
            return;

        float from = _size.RearAxle - 0.1f,
            floor = _size.Clearance;
        // The dark part ends between the wheels: before it, one could not tell the tyres.
        var (height, top, bottom) = car.Parts.RearBumper switch
        {
            "sport" => (0.22f, 0.56f, 0.62f),
            "race" => (0.27f, 0.6f, 0.62f),
            "aero" => (0.25f, 0.5f, 0.5f),
            "classic" => (0.06f, 0.7f, 0.7f),
            "offroad" => (0.3f, 0.9f, 0.95f),
            _ => (0.19f, 0.56f, 0.62f),
        };
        skin.Cut(
            p => p.Z > from ? 1f : Outline.Trapezium(p.X, p.Y, floor + height, floor - 0.2f, top, bottom, 0.04f),
            (ref Facet f) => f.Paint("PlasticBlack")
        );
        if (car.Parts.RearBumper is "race" or "aero" && detail == Detail.Full)
        {
            // Slits that let the air out behind the wheels.
            float corner = _half - 0.17f,
                y = floor + 0.3f;
            skin.Cut(
                p => p.Z > from ? 1f : Outline.Trapezium(p.X - corner - (p.Y - y) * 0.2f, p.Y, y + 0.1f, y - 0.1f, 0.02f, 0.035f, 0.012f),
                (ref Facet f) => f.Paint("Grille")
            );
        }

        // A delivery van's bumper takes knocks, so nobody paints it.
        float foot = car is { Windows.Panelled: true, Parts.RearBumper: "standard" } ? PanelLines.RearLine(car) : floor + 0.04f;
        skin.Cut(p => p.Z > from ? 1f : p.Y - foot, (ref Facet f) => f.Paint("PlasticBlack"));
    }

    public void Bonnet()
    {
        float z = surface.CowlLine(0.3f) + 0.42f;
        Func<Vector3, float>? field = car.Parts.Bonnet switch
        {
            "vents" => p => Outline.Trapezium(p.Z - z + (p.X - 0.34f) * 0.35f, p.X, 0.45f, 0.23f, 0.045f, 0.06f, 0.012f),
            // Air enters the nose and leaves through the bonnet.
            "duct" => p => Outline.Trapezium(p.X - 0.24f, p.Z, z + 0.3f, z - 0.06f, 0.17f, 0.1f, 0.03f),
            "louvres" => p =>
                p.X is < 0.2f or > 0.48f || MathF.Abs(p.Z - z - 0.14f) > 0.2f
                    ? 1f
                    : MathF.Max(MathF.Abs(p.X - 0.34f) - 0.12f, MathF.Abs(MathF.IEEERemainder(p.Z - z, 0.075f)) - 0.014f),
            _ => null,
        };
        if (field != null)
        {
            skin.Refine(p => p.Y < surface.Deck(p.Z) - 0.15f ? 1f : MathF.Max(MathF.Abs(p.X - 0.32f) - 0.22f, MathF.Abs(p.Z - z - 0.12f) - 0.26f));
            skin.Cut(p => p.Y < surface.Deck(p.Z) - 0.15f ? 1f : field(p), (ref Facet f) => f.Paint("Intake"));
        }
    }

    /// <summary>The place for the rear number plate.</summary>
    public void Niche()
    {
        if (detail != Detail.Full || !car.Side.Cabin)
            return;

        float plate = PlateHeight(car),
            from = _size.RearAxle - 0.1f;
        skin.Cut(
            p => p.Z > from ? 1f : Outline.Trapezium(p.X, p.Y, plate + 0.085f, plate - 0.09f, 0.345f, 0.315f, 0.022f),
            (ref Facet f) => f.Paint(f.Material == "PaintSecond" ? "NicheSecond" : "Niche")
        );
    }

    public static float PlateHeight(CarDesign car) =>
        car.Rear.LowPlate
            ? MathF.Min(car.Size.Clearance + 0.335f, PanelLines.RearLine(car) - 0.1f)
            : MathF.Max(car.Side.Tail - 0.19f, car.Size.Clearance + 0.3f);

    /// <summary>Gives depth to what was cut. Only now may anything leave the surface: a later cut would pull it back.</summary>
    public void Recess()
    {
        if (detail != Detail.Far)
            skin.Floor(_size.Clearance + 0.004f, "PlasticBlack", f => f.Material != "Arch");

        if (detail == Detail.Far)
        {
            // From afar a wheel arch is a dark shape; cutting it out would double the triangles.
            skin.Rename("Arch", "PlasticBlack");
            skin.Rename("Glass", "TintedGlass");
            return;
        }

        skin.Step(f => f.Material == "Arch", (_, _) => new Vector3(-0.36f, 0f, 0f), "PlasticBlack", StepKind.Remove);
        skin.Step(f => f.Material == "Bed", (_, _) => new Vector3(0f, -car.Side.Bed, 0f), "Bed");
        if (detail == Detail.Traffic)
            return;

        string paint = skin.Facets.Exists(f => f.Material == "NicheSecond") ? "PaintSecond" : "BodyPaint";
        // It widens inwards, which hides its side walls: seen edge-on from behind, they would be a few dark dots.
        skin.Step(f => f.Material is "Niche" or "NicheSecond", (p, _) => new Vector3(0.05f * p.X, 0f, 0.016f), paint);
        skin.Rename("Niche", "BodyPaint");
        skin.Rename("NicheSecond", "PaintSecond");
        skin.Step(f => f.Material == "Grille", (_, n) => new Vector3(0f, 0f, n.Z > 0f ? -0.035f : 0.035f), "PlasticGloss");
        // The bar between the headlamps is so slim that from above, the edge of a deeper recess would hide it in places.
        var lamp = car.Front.Lamp;
        float bar = lamp.Bar ? lamp.Inner : 0f,
            barHeight = car.Side.Nose - lamp.Below - lamp.Height / 2f;
        skin.Step(
            f => f.Material is "LampHousing" or "DayLight",
            (p, n) => n * (p.X < bar && MathF.Abs(p.Y - barHeight) < 0.015f ? -0.001f : -0.022f),
            "PlasticGloss"
        );
        skin.Step(f => f.Material is "BrakeLight" or "TailLight" or "Indicator" or "ReverseLight", (_, n) => n * -0.012f, "BrakeLight");
        if (detail == Detail.Near)
            return;

        var doors = car.Doors;
        skin.Step(
            f => f.Material == "Cockpit",
            (_, _) => new Vector3(0f, -0.09f, 0f),
            "Seat",
            StepKind.Remove,
            open: p => p.X > 0.45f && p.Z < doors.Front && p.Z > doors.Post
        );
        // Along the scuttle, upholstery would be a thin bright line.
        skin.Rename("Seat", "PlasticBlack", p => p.Z > surface.CowlLine(p.X) - 0.2f);
        skin.KeepShape("Intake");
        skin.Step(f => f.Material == "Intake", (_, n) => n.Y > 0.7f ? new Vector3(0f, -0.03f, 0f) : new Vector3(-0.07f, 0f, -0.02f), "PlasticGloss");
        float reveal = car.Side.Cabin ? Glazing.LiningDepth + 0.005f : 0.035f;
        skin.Step(f => f.Material is "Glass" or "TintedGlass", (_, n) => n * -reveal, "Rubber", StepKind.WallsOnly);
        skin.AddLayers();
    }
}
