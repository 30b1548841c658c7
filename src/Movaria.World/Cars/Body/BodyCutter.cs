using Movaria.Cars.Design;
using Movaria.Cars.Geometry;
using Movaria.Cars.Parts;

namespace Movaria.Cars.Body;

/// <summary>
/// Draws onto the bare skin what no swapped part changes: wheel arches, glass, lamps, second colour.
/// Every line is a field, mostly taken from the same fields that shaped the body, so it follows the form.
/// </summary>
public sealed class BodyCutter(CarDesign car, BodySurface surface, Skin skin, Detail detail, bool kerbSide = true)
{
    private readonly Proportions _size = car.Size;
    private readonly float _half = car.Size.Width / 2f;

    public void Cut()
    {
        if (detail == Detail.Full && car.Side.Cabin)
        {
            // The form bends most around the wheels, at the crease and along the windows; reflections show it at once.
            skin.Refine(p =>
                MathF.Min(
                    ArchField(p, 0.17f),
                    p.X < 0.4f ? 1f : MathF.Min(MathF.Abs(p.Y - surface.Belt(p.Z) + 0.01f) - 0.05f, MathF.Abs(p.Y - surface.Crease(p.Z)) - 0.045f)
                )
            );
        }

        if (detail <= Detail.Near && car.Side.Cabin)
            Step();

        skin.Cut(p => ArchField(p, 0f), (ref Facet f) => f.Material = "Arch");
        TwoTone();
        if (car.Body.Cladding)
            skin.Cut(p => ArchField(p, 0.065f), (ref Facet f) => f.Paint("PlasticBlack"));

        if (car.Category == "van")
            RubStrip();

        if (!car.Side.Cabin)
        {
            new BoxGlazing(car, surface, skin, kerbSide, detail).Cut();
        }
        else if (car.Side.Open)
        {
            Cockpit();
            Scuttle();
        }
        else
        {
            new Glazing(car, surface).Cut(skin, detail);
        }

        if (car.Side.Bed > 0f)
            Bed();

        if (detail == Detail.Far)
            return;

        new LampCutter(car, skin, detail).Cut();
        Sills();

        SideIntake();
        if (detail == Detail.Full)
            WingVent();
    }

    public static float ArchField(CarDesign car, Vector3 p, float axle, float grow)
    {
        if (p.X < 0.42f)
            return 1f;

        float dz = p.Z - axle,
            dy = p.Y - car.Size.WheelRadius;
        return (dy > 0f ? WheelArch.Reach(dz, dy, car.Body.ArchSquare) : MathF.Abs(dz)) - car.Size.WheelRadius - car.Body.ArchGap - grow;
    }

    private float ArchField(Vector3 p, float grow) => MathF.Min(ArchField(car, p, _size.FrontAxle, grow), ArchField(car, p, _size.RearAxle, grow));

    /// <summary>Takes the knocks of loading bays.</summary>
    private void RubStrip() =>
        skin.Cut(
            p => p.X < 0.5f ? 1f : MathF.Max(MathF.Abs(p.Y - surface.Crease(p.Z) + 0.24f) - 0.05f, MathF.Abs(p.Z) - _size.Wheelbase / 2f + 0.5f),
            (ref Facet f) => f.Paint("PlasticBlack")
        );

    /// <summary>Mesh lines on both edges of the bumper's step keep it crisp.</summary>
    private void Step()
    {
        float line = PanelLines.RearLine(car);
        bool IsRear(Vector3 p) => p.Z < _size.TailZ + 0.5f;
        if (detail == Detail.Full)
            skin.Refine(p => IsRear(p) ? MathF.Abs(p.Y - line - 0.01f) - 0.07f : 1f);
        foreach (float edge in (float[])[line + 0.008f, line + 0.019f, line + 0.03f])
            skin.Cut(p => IsRear(p) ? p.Y - edge : 1f, (ref Facet _) => { });
    }

    private void TwoTone()
    {
        switch (car.TwoTone)
        {
            case "roof" when car.Side.Cabin && !car.Side.Open:
                float end = car.Side.Bed > 0f ? -100f : _size.TailZ + 0.33f,
                    header = _size.Height - car.Side.RoofRearDrop - 0.04f;
                skin.Cut(
                    p =>
                        MathF.Max(
                            // It also meets the side windows: a thin line of the first colour above them would be a row of dashes.
                            MathF.Max(
                                MathF.Min(
                                    surface.CabinSide(p.X, p.Y, p.Z) + 0.012f,
                                    MathF.Max(-car.Windows.Cant - 0.004f - surface.Roof(p.X, p.Y, p.Z), surface.Belt(p.Z) + 0.15f - p.Y)
                                ),
                                -0.07f - surface.Roof(p.X, p.Y, p.Z)
                            ),
                            // Down to the rear window: from the front, a rim of the first colour would be a row of dots behind the roof.
                            MathF.Min(end + 0.12f * p.X * p.X - p.Z, header - car.Body.RoofCrown * p.X * p.X / 0.36f - p.Y)
                        ),
                    (ref Facet f) => f.Paint("PaintSecond")
                );
                break;
            case "lower":
                skin.Cut(p => p.Y - surface.Crease(p.Z) + 0.012f, (ref Facet f) => f.Paint("PaintSecond"));
                break;
            case "third":
                // A dark foot that rises towards the rear wheel.
                skin.Cut(
                    p => p.Y - _size.Clearance - 0.36f * (surface.Crease(p.Z) - _size.Clearance) - 0.1f * (_size.FrontAxle - p.Z) / _size.Wheelbase,
                    (ref Facet f) => f.Paint("PaintSecond")
                );
                break;
            case "upper":
                skin.Cut(p => surface.Belt(p.Z) - 0.035f - p.Y, (ref Facet f) => f.Paint("PaintSecond"));
                break;
        }
    }

    /// <summary>The opening of a car without a roof. From afar a dark patch is enough.</summary>
    private void Cockpit()
    {
        float back = OpenTop.CockpitBack(car);
        skin.Cut(
            p =>
            {
                float belt = surface.Belt(p.Z);
                float f = Blend.Max(surface.CabinSide(p.X, belt + 0.02f, p.Z) + 0.02f, back - p.Z, 0.16f);
                return p.Y < belt - 0.12f ? 1f : Blend.Max(f, p.Z - surface.CowlLine(p.X) + 0.07f, 0.1f);
            },
            (ref Facet f) => f.Material = detail == Detail.Full ? "Cockpit" : "Interior"
        );
    }

    /// <summary>A dark strip along the foot of the windscreen. On paint, the wipers would be rows of dashes.</summary>
    private void Scuttle() =>
        skin.Cut(
            p =>
            {
                float belt = surface.Belt(p.Z),
                    cowl = surface.CowlLine(p.X);
                return p.Y < belt - 0.12f
                    ? 1f
                    : MathF.Max(Blend.Max(surface.CabinSide(p.X, belt + 0.02f, p.Z) + 0.02f, p.Z - cowl - 0.05f, 0.06f), cowl - 0.5f - p.Z);
            },
            (ref Facet f) => f.Paint("PlasticBlack")
        );

    private void Bed()
    {
        float front = _size.RearAxle - car.Side.ScreenFootBehindAxle - 0.07f,
            back = _size.TailZ + 0.09f,
            rail = _half - 0.13f;
        skin.Cut(
            p => p.Y < surface.Deck(p.Z) - 0.1f ? 1f : Blend.Max(p.X - rail, MathF.Max(p.Z - front, back - p.Z), 0.06f),
            (ref Facet f) => f.Material = "Bed"
        );
    }

    private void Sills()
    {
        float top = _size.Clearance + (car.Body.Cladding ? 0.14f : 0.045f);
        skin.Cut(p => p.X < 0.45f ? 1f : p.Y - top, (ref Facet f) => f.Paint("PlasticBlack"));
    }

    /// <summary>Feeds the engine behind the seats.</summary>
    private void SideIntake()
    {
        float middle = _size.RearAxle + _size.WheelRadius + car.Body.ArchGap + 0.17f,
            y = _size.Clearance + 0.40f;
        Func<Vector3, float>? field = car.Body.SideIntake switch
        {
            "tall" => p => Outline.Trapezium(p.Z - middle - (p.Y - y) * 0.55f, p.Y, y + 0.17f, y - 0.16f, 0.085f, 0.035f, 0.03f),
            "blade" => p => Outline.Trapezium(p.Z - middle - 0.16f - (p.Y - y) * 1.5f, p.Y, y + 0.2f, y - 0.17f, 0.05f, 0.13f, 0.02f),
            _ => null,
        };
        if (field != null)
            skin.Cut(p => p.X < 0.5f ? 1f : field(p), (ref Facet f) => f.Material = f.IsPaint || f.Material == "Gap" ? "Intake" : f.Material);
    }

    /// <summary>Lets hot air out behind the front wheel.</summary>
    private void WingVent()
    {
        float z = _size.FrontAxle - _size.WheelRadius - car.Body.ArchGap - 0.1f,
            y = surface.Crease(z) - 0.13f;
        int count = car.Body.WingVent switch
        {
            "slot" => 1,
            "gills" => 2,
            _ => 0,
        };
        for (int i = 0; i < count; i++)
        {
            float at = z - i * 0.085f,
                half = count == 1 ? 0.03f : 0.025f;
            skin.Refine(p => p.X < 0.5f ? 1f : MathF.Max(MathF.Abs(p.Z - at) - 0.09f, MathF.Abs(p.Y - y) - 0.13f));
            skin.Cut(
                p => p.X < 0.5f ? 1f : Outline.Trapezium(p.Z - at + (p.Y - y) * 0.1f, p.Y, y + 0.075f, y - 0.075f, half, half, 0.01f),
                (ref Facet f) => f.Paint("Intake")
            );
        }
    }
}
