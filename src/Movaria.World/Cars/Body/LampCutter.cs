/*
 * Cuts lamps, and the dark bands around them, out of the front and rear faces using fields that
 * are negative inside the shape. Each face gets its band first, which recolours paint only, and
 * then its lamps, which overwrite whatever is there. Within Lamp, one Field drives the refining,
 * the housing and the light strips. Later steps recognise the lamp by its housing material, so
 * their order matters.
 */
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;

namespace Movaria.Cars.Body;

/// <summary>Cuts lamps into the front and rear face. What glows inside them is added by <see cref="Parts.LampInserts"/>.</summary>
public sealed class LampCutter(CarDesign car, Skin skin, Detail detail)
{
    private readonly Proportions _size = car.Size;

    public void Cut()
    {
        Band(car.Front.Band, car.Front.Lamp, car.Side.Nose, true);
        Lamp(car.Front.Lamp, car.Side.Nose, true);
        if (car.Front.Low is { } low)
            Lamp(low, car.Side.Nose, true);

        if (car.Category != "truck")
        {
            Band(car.Rear.Band, car.Rear.Lamp, car.Side.Tail, false);
            Lamp(car.Rear.Lamp, car.Side.Tail, false);
        }
    }

    /// <summary>A dark gloss strip across the face; the lamps sit in it.</summary>
    private void Band(float height, LampStyle lamp, float edge, bool front)
    {
        if (height <= 0f)
            return;

        // The strip reaches 0.02 further round the corner than the lamp, and shares its middle
        // height so that the lamp sits centred in it.
        float reach = front ? _size.NoseZ - lamp.Wrap - 0.02f : _size.TailZ + lamp.Wrap + 0.02f,
            middle = edge - lamp.Below - lamp.Height / 2f;
        skin.Cut(
            p =>
                Blend.Max(
                    MathF.Abs(p.Y - middle - lamp.Rise * MathF.Max(0f, p.X - lamp.Inner)) - height / 2f,
                    front ? reach - p.Z : p.Z - reach,
                    0.03f
                ),
            (ref Facet f) => f.Paint("PlasticGloss")
        );
    }

    private void Lamp(LampStyle lamp, float edge, bool front)
    {
        float half = _size.Width / 2f;
        float reach = front ? _size.NoseZ - lamp.Wrap : _size.TailZ + lamp.Wrap;
        float Field(Vector3 p)
        {
            float behind = front ? reach - p.Z : p.Z - reach;
            // The outlines below work mostly in X and Y; without this limit they would also cut
            // the far end of the car.
            if (behind > 0.1f)
                return 1f;

            float along = p.X - lamp.Inner,
                middle = lamp.MiddleAt(p.X, edge);
            if (lamp.Kind == "round")
            {
                // Finds the nearest of Count circles. With a height of 0.2 the centres lie 0.1,
                // 0.324 and 0.548 out from Inner; the clamp keeps points beyond the row from
                // finding a further circle.
                float step = lamp.Height * 1.12f,
                    nearest = Math.Clamp(MathF.Round((along - lamp.Height / 2f) / step), 0f, lamp.Count - 1f);
                return Outline.Circle(along - lamp.Height / 2f - nearest * step, p.Y - middle, lamp.Height / 2f);
            }

            // Taper is the change in height from Inner to the car's side: 0.16 with a taper of
            // -0.06 ends at 0.1.
            float height = lamp.Height + lamp.Taper * along / (half - lamp.Inner);
            float f = Blend.Max(MathF.Abs(p.Y - middle) - height / 2f, -along + lamp.Slant * (p.Y - middle), 0.03f);
            // Without an Outer limit the lamp wraps round the corner, and its end leans: 0.1 above
            // the middle it reaches 0.06 further along the car.
            return lamp.Outer > 0f ? Blend.Max(f, p.X - lamp.Outer, 0.03f) : Blend.Max(f, behind + (middle - p.Y) * 0.6f, 0.04f);
        }

        string glow = front ? "DayLight" : "TailLight",
            housing = front ? "LampHousing" : "BrakeLight";
        if (detail > Detail.Near)
        {
            if (lamp.IsSmall(car.Side.Cabin))
                return;

            skin.Cut(Field, (ref Facet f) => f.Material = glow);
            return;
        }

        // Comes before the cut, which would miss a shape that begins and ends between two corners
        // of a large triangle.
        skin.Refine(p => Field(p) - (detail == Detail.Full ? 0.03f : 0.06f));
        skin.Cut(Field, (ref Facet f) => f.Material = housing);
        // Done while the whole lamp still bears the housing's name, before strips of it turn into
        // glow.
        if (detail == Detail.Full)
            skin.Cover(housing, "Lens");
        if (lamp.IsLine)
        {
            skin.CutLine(
                p => Field(p) > 0.002f ? 1f : p.Y - lamp.MiddleAt(p.X, edge),
                0.02f,
                (ref Facet f) => f.Material = f.Material == housing ? glow : f.Material
            );
        }
        else if (lamp.Light == "edge" || lamp.Kind == "round")
        {
            // The light signature: a strip along the outline, a ring in a round lamp.
            float inset = car.Side.Cabin ? MathF.Min(0.017f, lamp.Height * 0.19f) : lamp.Height * 0.22f;
            // The strip follows the line that lies inset within the outline. With a cabin, a lamp
            // 0.12 high gets 0.017, one 0.05 high gets 0.0095.
            skin.CutLine(p => Field(p) + inset, inset * 0.7f, (ref Facet f) => f.Material = f.Material == housing ? glow : f.Material);
        }

        if (detail == Detail.Full && !front && lamp.Kind != "round" && lamp.Light is "edge" or "blade")
            Signals(lamp, edge, housing, Field);

        if (lamp.Bar)
        {
            float y = edge - lamp.Below - lamp.Height / 2f;
            // Joins the lamps across the middle and runs 0.012 into each, so no gap is left;
            // housing stays as it is there.
            skin.CutLine(
                p => (front ? p.Z < reach : p.Z > reach) || p.X > lamp.Inner + 0.012f ? 1f : p.Y - y,
                0.02f,
                (ref Facet f) => f.Material = f.Material == housing ? housing : glow
            );
        }
    }

    /// <summary>Reversing light and indicator: neat bars side by side below the middle.</summary>
    private void Signals(LampStyle lamp, float edge, string housing, Func<Vector3, float> field)
    {
        float span = (lamp.Outer > 0f ? lamp.Outer : _size.Width / 2f) - lamp.Inner;
        float High(Vector3 p) => field(p) > 0f ? 1f : MathF.Abs(p.Y - lamp.MiddleAt(p.X, edge) + lamp.Height * 0.06f) - lamp.Height * 0.15f;
        // Changes no material and only lays edges along the band, because Segment's field jumps to
        // 1 there and needs them.
        skin.Cut(High, (ref Facet _) => { });
        void Segment(float start, float end, string material)
        {
            float Wide(Vector3 p) => High(p) > 0.001f ? 1f : MathF.Abs(p.X - lamp.Inner - span * (start + end) / 2f) - span * (end - start) / 2f;
            skin.Cut(Wide, (ref Facet f) => f.Material = f.Material == housing ? material : f.Material);
        }

        // The numbers are shares of the span: over 0.5 this light runs from 0.065 to 0.15 out from
        // Inner, the indicator from 0.17 to 0.28.
        Segment(0.13f, 0.3f, "ReverseLight");
        Segment(0.34f, 0.56f, "Indicator");
    }
}
