using System.Runtime.InteropServices;
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;

namespace Movaria.Cars.Body;

/// <summary>Windows of cars with a bonnet. They reuse the planes of the cabin, so they fit any roof.</summary>
public sealed class Glazing(CarDesign car, BodySurface surface)
{
    /// <summary>From the skin to the roof lining and the pillars' trim.</summary>
    public const float LiningDepth = 0.018f;

    private readonly Proportions _size = car.Size;
    private readonly float _middle = car.Size.FrontAxle - car.Side.RoofPeakBehindAxle;

    private readonly float _post = car.Doors.Post;

    private float Side(Vector3 p)
    {
        float belt = surface.Belt(p.Z) + 0.022f - p.Y;
        if (belt > 0.1f || p.X < 0.3f)
            return 1f;

        var style = car.Windows;
        float back = surface.BackScreen(p.X, p.Y, p.Z) + style.RearPillar + style.RearSlant * (p.Y - car.Side.BeltRear);
        float frame = Blend.Max(surface.Windscreen(p.X, p.Y, p.Z) + style.FrontPillar, surface.Roof(p.X, p.Y, p.Z) + style.Cant, 0.05f);
        float window = Blend.Max(Blend.Max(frame, back, 0.09f), belt, 0.045f);
        return style.Panelled ? Blend.Max(window, _post + 0.03f + (p.Y - 1f) * 0.12f - p.Z, 0.06f) : window;
    }

    private float Screen(Vector3 p, bool front)
    {
        if (front ? p.Z < _middle : p.Z > _middle)
            return 1f;

        float plane = front ? surface.Windscreen(p.X, p.Y, p.Z) : surface.BackScreen(p.X, p.Y, p.Z);
        // A fastback's glass runs close under the line of the roof, so there the height of the roof's end counts.
        float top = front ? surface.Roof(p.X, p.Y, p.Z) : p.Y - _size.Height + car.Side.RoofRearDrop + car.Body.RoofCrown * p.X * p.X / 0.36f;
        // The lower the car, the further its windscreen runs up into the roof, or the driver would look through a slit.
        float header = front ? float.Lerp(0.026f, 0.035f, Blend.Step(1.3f, 1.65f, _size.Height)) : 0.045f;
        float edge = Blend.Max(surface.CabinSide(p.X, p.Y, p.Z) + (front ? 0.04f : 0.05f), top + header, 0.08f);
        // On a tailgate the glass runs almost flush into the panel below, so height decides there.
        float foot =
            front ? p.Z - surface.CowlLine(p.X) + 0.05f
            : car.Rear.Tailgate ? car.Side.Deck + 0.03f - p.Y
            : 0.022f - surface.Lower(p.X, p.Y, p.Z);
        // A fastback's slope goes on below the glass, down to the lamps.
        if (!front && !car.Rear.Tailgate && car.Side.Bed == 0f)
            foot = MathF.Max(foot, _size.RearAxle - car.Side.ScreenFootBehindAxle + 0.2f * p.X * p.X - p.Z);
        edge = Blend.Max(edge, foot, 0.06f);
        return MathF.Max(edge, -0.09f - plane);
    }

    public void Cut(Skin skin, Detail detail)
    {
        var style = car.Windows;
        // The scuttle: black plastic between bonnet and glass, where the wipers rest.
        skin.Cut(
            p =>
                p.Y < car.Side.Cowl - 0.12f
                    ? 1f
                    : MathF.Max(
                        MathF.Abs(p.Z - surface.CowlLine(p.X) + 0.03f) - 0.075f,
                        surface.CabinSide(p.X, MathF.Max(p.Y, surface.Belt(p.Z)), p.Z) + 0.025f
                    ),
            (ref Facet f) => f.Paint("PlasticBlack")
        );
        skin.Cut(Side, (ref Facet f) => f.Material = "Glass");
        skin.Cut(p => Screen(p, true), (ref Facet f) => f.Material = "Glass");
        if (style.RearGlass)
            skin.Cut(p => Screen(p, false), (ref Facet f) => f.Material = "Glass");

        if (detail == Detail.Far)
            return;
        if (detail == Detail.Full)
            skin.Lining(
                f => f.Material is not ("Glass" or "Arch"),
                p => p.Y > surface.Belt(p.Z) - 0.03f && p.Z < _size.FrontAxle - 0.3f,
                LiningDepth,
                "Headliner"
            );

        if (detail <= Detail.Near)
            Frames(skin, detail);

        skin.CutLine(p => Side(p) > 0.02f ? 1f : p.Z - _post + (p.Y - 1f) * 0.12f, 0.085f, Pillar);
        if (style.Doors == 4 && !style.Panelled && detail <= Detail.Near)
        {
            float second = _post - style.RearDoorLength + 0.1f;
            skin.CutLine(p => Side(p) > 0.02f ? 1f : p.Z - second + (p.Y - 1f) * 0.2f, 0.035f, Pillar);
        }
    }

    private void Frames(Skin skin, Detail detail)
    {
        var style = car.Windows;
        // From the usual distance the trim below the window is a pixel high. Any thinner, and it would be a row of dots.
        float more = detail == Detail.Full ? 0.008f : 0.011f;
        float width = detail == Detail.Full && style.Trim == "Chrome" ? 0.019f : 0.011f;
        skin.Cut(p => Side(p) - width - more * Math.Clamp(1f - (p.Y - surface.Belt(p.Z)) / 0.1f, 0f, 1f), (ref Facet f) => Frame(ref f, style.Trim));
        if (detail != Detail.Full)
            return;

        skin.Cut(p => Screen(p, true) - 0.006f, (ref Facet f) => Frame(ref f, "PlasticBlack"));
        skin.Cut(p => Screen(p, false) - 0.006f, (ref Facet f) => Frame(ref f, style.RearGlass ? "PlasticBlack" : "PlasticGloss"));
        PrintedEdge(skin, true, 0.012f);
        PrintedEdge(skin, false, 0.02f);
    }

    /// <summary>
    /// The dark edge of bonded glass. What lies within it is cut out, not the edge itself: that is narrower than most triangles, and
    /// a cut doesn't find what begins and ends between two corners.
    /// </summary>
    private void PrintedEdge(Skin skin, bool front, float width)
    {
        skin.Cut(p => Screen(p, front) + width, (ref Facet f) => f.Material = f.Material == "Glass" ? "ClearGlass" : f.Material);
        foreach (ref var f in CollectionsMarshal.AsSpan(skin.Facets))
        {
            if (f.Material == "Glass" && Screen((skin.Positions[f.A] + skin.Positions[f.B] + skin.Positions[f.C]) / 3f, front) < 0.001f)
                f.Material = "TintedGlass";
        }

        skin.Rename("ClearGlass", "Glass");
    }

    private static void Frame(ref Facet facet, string material)
    {
        if (facet.Material != "Glass")
            facet.Material = material;
    }

    public static void Pillar(ref Facet facet)
    {
        if (facet.Material == "Glass")
            facet.Material = "PlasticGloss";
    }
}
