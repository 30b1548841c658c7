/*
 * Fills the grille opening and the lower mouth of the front bumper with bars set slightly behind
 * the skin. Build picks the upper pattern from the grille style and adds three plain bars below,
 * unless the bumper is of a kind that covers them. Level pieces go through Bar and standing ones
 * through Upright; both follow the nose by asking the surface for points and end in a tube. Half
 * and the outline keep the upper pieces within the opening and clear of the lamps.
 */
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>Bars, teeth or mesh behind the grille opening and in the lower mouth.</summary>
public sealed class GrilleFill(CarDesign car, BodySurface surface, Detail detail)
{
    private readonly int _sides = detail == Detail.Full ? 6 : 3;

    public MeshData Build()
    {
        var mesh = new MeshData();
        if (car.Front.Grille is { } style)
            Upper(mesh, style, new GrilleOutline(style, car.Side.Nose));

        if (car.Parts.FrontBumper is not ("offroad" or "classic"))
        {
            // The bars lie 0.078, 0.111 and 0.144 above the clearance height and span 48 percent
            // of the car's width.
            for (int i = 1; i <= 3; i++)
                Bar(mesh, "PlasticBlack", car.Size.Clearance + 0.045f + i * 0.033f, car.Size.Width * 0.24f, 0.022f, 0.008f);
        }

        return mesh;
    }

    /// <summary>Where lamps sit inside the grille, its bars end at them.</summary>
    private float Half(GrilleOutline outline, float y)
    {
        var lamp = car.Front.Lamp;
        // A bar counts as level with the lamp up to 0.02 above or below it, so that its own
        // thickness does not touch. Elsewhere the 10 is merely a width no outline reaches, which
        // leaves the outline to decide.
        bool inside = MathF.Abs(y - lamp.MiddleAt(lamp.Inner, car.Side.Nose)) < lamp.Height / 2f + 0.02f;
        return MathF.Min(outline.HalfAt(y), inside ? lamp.Inner - 0.012f : 10f);
    }

    private void Upper(MeshData mesh, GrilleStyle style, GrilleOutline outline)
    {
        string metal = style.Frame == "Chrome" ? "Chrome" : "Alu";
        switch (style.Fill)
        {
            case "teeth":
                int count = Math.Max(4, style.Slats * 4);
                for (int i = 0; i < count; i++)
                {
                    // Each tooth stands in the middle of its own cell: four teeth are at -0.75,
                    // -0.25, 0.25 and 0.75 of the widest half. Those outside a narrower part are
                    // cut or dropped by Upright.
                    float x = ((i + 0.5f) / count * 2f - 1f) * MathF.Max(style.TopHalf, style.BottomHalf);
                    Upright(mesh, metal, x, outline, 0.013f);
                }

                break;
            case "mesh":
                for (int i = 1; i <= style.Slats; i++)
                {
                    float y = float.Lerp(outline.Bottom, outline.Top, i / (style.Slats + 1f));
                    Bar(mesh, "PlasticGloss", y, Half(outline, y), 0.008f, 0.006f);
                }

                float widest = MathF.Max(style.TopHalf, style.BottomHalf);
                // Chosen so that the cells come out roughly square. With a widest half of 0.5, a
                // height of 0.25 and 4 slats this gives 16 columns, hence 15 uprights 0.0625
                // apart, against level bars 0.05 apart.
                int uprights = (int)(widest * 2f * style.Slats / style.Height);
                for (int i = 1; i < uprights; i++)
                    Upright(mesh, "PlasticGloss", (i / (float)uprights * 2f - 1f) * widest, outline, 0.006f);

                break;
            case "bars":
                // Closer bars would merge into a pattern of dots from a few metres.
                int bars = Math.Min(style.Slats, Math.Max(2, (int)(style.Height / 0.04f) - 1));
                // A height of 0.21 allows 5 - 1 = 4 bars, which leaves five gaps of about 0.042. A
                // style with fewer slats keeps its own number.
                for (int i = 1; i <= bars; i++)
                {
                    float y = float.Lerp(outline.Bottom, outline.Top, i / (bars + 1f));
                    Bar(mesh, metal, y, Half(outline, y) - 0.004f, 0.014f, 0.018f);
                }

                break;
        }
    }

    private void Upright(MeshData mesh, string material, float x, GrilleOutline outline, float width)
    {
        if (MathF.Abs(x) > Half(outline, (outline.Top + outline.Bottom) / 2f))
            return;

        float top = outline.Top,
            bottom = outline.Bottom;
        // Both ends move inwards in steps of 0.004 until the field says they are at least that far
        // inside the outline. The length check stops the loops where a column never gets inside;
        // what is left is then below 0.03 and is dropped.
        while (top - bottom > 0.02f && outline.Field(x, top) > -0.004f)
            top -= 0.004f;

        while (top - bottom > 0.02f && outline.Field(x, bottom) > -0.004f)
            bottom += 0.004f;

        if (top - bottom < 0.03f)
            return;

        var path = new Vector3[4];
        for (int i = 0; i < path.Length; i++)
            path[i] = surface.FrontAt(MathF.Abs(x), float.Lerp(bottom, top, i / 3f)) with { X = x } - new Vector3(0f, 0f, 0.018f);

        Solids.Tube(mesh, material, path, width, 0.02f, _sides);
    }

    private void Bar(MeshData mesh, string material, float y, float half, float depth, float height)
    {
        var path = new Vector3[detail == Detail.Full ? 13 : 7];
        for (int i = 0; i < path.Length; i++)
        {
            // An odd number of points puts one exactly at x = 0, so the bar is symmetric and
            // touches the foremost part of a curved nose.
            float x = (2f * i / (path.Length - 1) - 1f) * half;
            path[i] = surface.FrontAt(MathF.Abs(x), y) with { X = x } - new Vector3(0f, 0f, 0.02f);
        }

        Solids.Tube(mesh, material, path, depth, height, _sides);
    }
}
