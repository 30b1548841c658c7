/*
 * Describes one triangle of the skin by its corner indices and surface labels, which cutters
 * rewrite through a ref.
 */
namespace Movaria.Cars.Body;

public enum UvRegion : byte
{
    Side,
    Top,
    Front,
    Back,
}

public enum Panel : byte
{
    Shell,
    Bonnet,
    FrontBumper,
    RearBumper,
    Removed,
}

public struct Facet(int a, int b, int c)
{
    public int A = a,
        B = b,
        C = c;
    public string Material = "BodyPaint";
    public Panel Panel;
    public UvRegion Region;

    /// <summary>
    /// Keeps material, panel and region, so a triangle with new corners still counts as the same
    /// surface.
    /// </summary>
    public readonly Facet With(int a, int b, int c)
    {
        var copy = this;
        (copy.A, copy.B, copy.C) = (a, b, c);
        return copy;
    }

    public readonly bool IsPaint => Material is "BodyPaint" or "PaintSecond";

    /// <summary>Changes painted skin only: whatever was cut earlier stays.</summary>
    public void Paint(string material)
    {
        if (IsPaint)
            Material = material;
    }
}
