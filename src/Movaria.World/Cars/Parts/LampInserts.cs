/*
 * Makes the glowing and shining parts inside the lamps, worked out for the right side and mirrored
 * at the end. Build is the detailed way: Guides draws the strips of light and Lenses the
 * projectors, for the main lamp, an optional low one and, with guides only, the rear. Simple
 * instead puts a flat disc on each lamp that counts as small. Positions come from the lamp style's
 * height line, projected onto the body surface.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>Projector lenses and light guides behind the clear covers.</summary>
public sealed class LampInserts(CarDesign car, BodySurface surface, Detail detail)
{
    private readonly int _segments = detail == Detail.Full ? 20 : 9;

    /// <summary>
    /// The out value is a point on the skin at the right headlamp. Where there is a low lamp, its
    /// lenses come last and replace the value from the upper one.
    /// </summary>
    public MeshData Build(out Vector3 head)
    {
        var right = new MeshData();
        Guides(right, car.Front.Lamp, true);
        head = Lenses(right, car.Front.Lamp);
        if (car.Front.Low is { } low)
        {
            Guides(right, low, true);
            head = Lenses(right, low);
        }

        Guides(right, car.Rear.Lamp, false);
        return right.BothSides();
    }

    /// <summary>Lamps too small for the coarse mesh of traffic cars: a flat disc each.</summary>
    public MeshData Simple()
    {
        var right = new MeshData();
        foreach (
            var (lamp, front) in ((LampStyle?, bool)[])
                [(car.Front.Lamp, true), (car.Front.Low, true), (car.Category == "truck" ? null : car.Rear.Lamp, false)]
        )
        {
            // A missing low lamp and a truck's rear lamp arrive here as null and are passed over.
            if (lamp is null || !lamp.IsSmall(car.Side.Cabin))
                continue;

            float half = lamp.Kind == "round" ? lamp.Height / 2f : 0.13f,
                x = lamp.Inner + half,
                y = lamp.MiddleAt(x, front ? car.Side.Nose : car.Side.Tail);
            var at = front ? surface.FrontAt(x, y) : surface.RearAt(x, y);
            var normal = surface.Normal(at);
            // The scale comes first, while the points are still in the disc's own axes, so it
            // makes an ellipse on the skin whichever way that faces. The 0.012 along the normal
            // lifts it clear of the paint.
            var place =
                Matrix4x4.CreateScale(half, lamp.Height / 2f, 1f)
                * Fittings.Facing(at + normal * 0.012f, normal, Vector3.Cross(Vector3.UnitY, normal));
            var disc = new Shape();
            int[] rim =
            [
                .. Enumerable
                    .Range(0, 8)
                    .Select(i => disc.Point(Vector3.Transform(new Vector3(MathF.Cos(i * MathF.Tau / 8f), MathF.Sin(i * MathF.Tau / 8f), 0f), place))),
            ];
            // A fan from the first rim point: eight points need six triangles and no vertex in the
            // middle.
            for (int i = 1; i < 7; i++)
                disc.Triangle(rim[0], rim[i], rim[i + 1]);

            disc.AddTo(right, front ? "DayLight" : "TailLight");
        }

        return right.BothSides();
    }

    private Vector3 Lenses(MeshData mesh, LampStyle lamp)
    {
        // Stands as the result when the lamp has no lenses, so the caller still gets a point near
        // the inner edge.
        var middle = surface.FrontAt(lamp.Inner + 0.05f, lamp.MiddleAt(lamp.Inner, car.Side.Nose));
        // The order matters, as the first match wins. A lamp from 0.5 to 0.65 is only 0.15 wide
        // and gets one lens, even with its light set to "none". An Outer of 0 means no fixed outer
        // edge, so the width test is skipped then.
        int count =
            lamp.Upright || lamp.IsLine ? 0
            : lamp.Kind == "round" ? lamp.Count
            : lamp.Height > 0.2f || lamp.Outer > 0f && lamp.Outer - lamp.Inner < 0.2f ? 1
            : lamp.Light == "none" ? 2
            : 3;
        for (int i = 0; i < count; i++)
        {
            // Round lamps stand side by side, 1.12 heights apart: at a height of 0.16 the centres
            // are 0.08 and 0.259 from the inner edge. A single lens sits in the middle of the
            // lamp, and several are 0.075 apart.
            float along =
                lamp.Kind == "round" ? lamp.Height / 2f + i * lamp.Height * 1.12f
                : count == 1 ? (lamp.Outer > 0f ? lamp.Outer - lamp.Inner : 0.2f) / 2f
                : 0.075f + i * 0.075f;
            float radius = lamp.Kind == "round" ? lamp.Height * 0.34f : MathF.Min(0.034f, lamp.Height * 0.26f);
            var point = surface.FrontAt(
                lamp.Inner + along,
                lamp.MiddleAt(lamp.Inner + along, car.Side.Nose) - (lamp.Light == "blade" ? lamp.Height * 0.14f : 0f)
            );
            // Takes the middle lens, or the outer one of two, as count / 2 rounds down.
            middle = i == count / 2 ? point : middle;
            // The rotation turns the lathe's axis to +Z. The glass bulges by 0.4 of the radius,
            // and the centre is set back by as much plus 0.02, so the tip stays 0.02 behind the
            // clear cover at any size.
            var place = Matrix4x4.CreateRotationY(-MathF.PI / 2f) * Matrix4x4.CreateTranslation(point - new Vector3(0f, 0f, 0.02f + radius * 0.4f));
            Solids.Lathe(mesh, "Chrome", place, [new(0f, radius), new(0.006f, radius * 1.12f), new(-0.02f, radius * 1.14f)], _segments, 50f);
            Solids.Lathe(
                mesh,
                "HeadLight",
                place,
                [new(radius * 0.4f, 0f), new(radius * 0.34f, radius * 0.45f), new(radius * 0.16f, radius * 0.82f), new(0f, radius)],
                _segments,
                60f
            );
        }

        return middle;
    }

    private void Guides(MeshData mesh, LampStyle lamp, bool front)
    {
        if (lamp.Kind == "round")
            return;

        string glow = front ? "DayLight" : "TailLight";
        // The reach is the Z at which a lamp without an outer edge stops on its way round the
        // corner. The search for that end starts at 93 percent of the half width.
        float edge = front ? car.Side.Nose : car.Side.Tail,
            depth = front ? 0.012f : 0.006f,
            corner = car.Size.Width / 2f * 0.93f,
            reach = front ? car.Size.NoseZ - lamp.Wrap : car.Size.TailZ + lamp.Wrap;
        Vector3 On(float x, float offset)
        {
            float y = lamp.MiddleAt(x, edge) + offset;
            return front ? surface.FrontAt(x, y) : surface.RearAt(x, y);
        }

        Vector3 At(float x, float offset)
        {
            var point = On(x, offset);
            return point - surface.Normal(point) * depth;
        }

        // Beyond the lamp it would lie just below the paint, whose coarser forms let it through in dots.
        float EndOf(float offset)
        {
            if (lamp.Outer > 0f)
                return lamp.Outer;

            float end = corner;
            // Steps inwards by 0.01 until the skin is no further round the corner than the reach.
            // The offset slants the end: a strip 0.05 above the middle may run 0.03 further than
            // the middle one. If nothing fits, the search stops about at the inner edge.
            while (end > lamp.Inner && (On(end, offset).Z - reach) * (front ? -1f : 1f) > 0.6f * offset)
                end -= 0.01f;
            return end;
        }

        void Strip(float offset, float from, float to, float height)
        {
            // A strip shorter than it is high is left out. This also catches ends that fall before
            // the start.
            if (to < from + height)
                return;

            var path = new Vector3[9];
            for (int i = 0; i < path.Length; i++)
                path[i] = At(float.Lerp(from, to, i / 8f), offset);

            Solids.Tube(mesh, glow, path, 0.009f, height, detail == Detail.Full ? 6 : 4);
        }

        if (lamp.Upright)
        {
            // One standing strip in the middle of the lamp over 84 percent of its height. Place
            // and width both come from Inner and Outer, so an upright lamp needs a real Outer, not
            // 0.
            var path = new Vector3[7];
            for (int i = 0; i < path.Length; i++)
                path[i] = At((lamp.Inner + lamp.Outer) / 2f, (i / 6f - 0.5f) * lamp.Height * 0.84f);

            Solids.Tube(mesh, glow, path, (lamp.Outer - lamp.Inner) * 0.34f, 0.01f, 8);
            return;
        }

        float inner = lamp.Inner + 0.014f;
        switch (lamp.Light)
        {
            case "blade":
                // The blade fills the band from 0.17 to 0.37 of the height above the middle.
                // Lenses lowers its projectors for this kind of light to make room, so the two
                // offsets belong together.
                Strip(lamp.Height * 0.27f, inner, EndOf(lamp.Height * 0.27f) - 0.015f, lamp.Height * 0.2f);
                break;
            case "bars":
                int bars = Math.Clamp((int)(lamp.Height / 0.036f), 2, 9);
                for (int i = 0; i < bars; i++)
                {
                    // A height of 0.15 gives four bars, 0.034 apart, the lowest 0.051 below the
                    // middle. The slant moves each start sideways in proportion to the offset, so
                    // the inner ends form a sloping line.
                    float offset = ((i + 0.5f) / bars - 0.5f) * lamp.Height * 0.9f;
                    Strip(offset, inner + lamp.Slant * offset, EndOf(offset) - 0.012f, 0.011f);
                }

                break;
            case "squares":
                // The columns are counted once, along the middle line, so that each row has the
                // same number. A row that ends further out spreads its squares wider instead of
                // gaining one.
                int rows = Math.Max(1, (int)MathF.Round(lamp.Height / 0.055f)),
                    columns = Math.Max(2, (int)((EndOf(0f) - inner) / 0.055f));
                for (int row = 0; row < rows; row++)
                {
                    float offset = ((row + 0.5f) / rows - 0.5f) * lamp.Height * 0.92f,
                        end = EndOf(offset);
                    for (int column = 0; column < columns; column++)
                    {
                        float x = float.Lerp(inner, end - 0.01f, (column + 0.5f) / columns);
                        var point = At(x, offset);
                        Solids.Box(
                            mesh,
                            glow,
                            Fittings.Facing(point, surface.Normal(point), Vector3.Cross(Vector3.UnitY, surface.Normal(point))),
                            new Vector3(0.036f, 0.036f, 0.006f),
                            0.003f
                        );
                    }
                }

                break;
        }
    }
}
