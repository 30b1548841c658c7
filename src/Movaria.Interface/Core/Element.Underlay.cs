using SkiaSharp;

namespace Movaria.Interface.Core;

public partial class Element
{
    /// <summary>Where the element is on the layer now, with everything its ancestors do to it.</summary>
    protected bool TryGetPlacement(out SKRect area, out SKRect clip, out float opacity)
    {
        area = LocalBounds;
        clip = new SKRect(-Unlimited, -Unlimited, Unlimited, Unlimited);
        opacity = 1;
        for (var e = this; e is not null; e = e.Parent)
        {
            if (!e.Visible)
                return false;
            if (e.ClipsChildren && e != this)
                clip = RectMath.Intersect(clip, e.LocalBounds);
            opacity *= e.Opacity;
            area = e.ToParent(area);
            clip = e.ToParent(clip);
        }
        return opacity > 0.002f && !clip.IsEmpty && !RectMath.Intersect(area, clip).IsEmpty;
    }
}
