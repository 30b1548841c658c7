using Movaria.Game.LiveryStudio.Editing;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Handles;

/// <summary>The frame around the selection as it is seen on the car, in pixels of the window.</summary>
internal sealed class SelectionOutline(CarSurface surface)
{
    private const int PointsPerEdge = 8;

    private readonly Vector2[] _corners = new Vector2[4];

    /// <summary>Upper left, upper right, lower right, lower left.</summary>
    public Vector2[] Corners { get; } = new Vector2[4];

    /// <summary>All the way round, along the bodywork.</summary>
    public Vector2[] Points { get; } = new Vector2[4 * PointsPerEdge];

    /// <summary>Where the anchor is, about which it turns.</summary>
    public Vector2 Centre { get; private set; }

    /// <summary>It lies on the side that is turned away.</summary>
    public bool IsHidden { get; private set; }

    /// <summary>False if nothing is selected or nothing of it is before the eye.</summary>
    public bool Follow(LiveryCreator creator)
    {
        if (creator.SelectionPlace is not { } place || surface.ToScreen(place) is not { } centre || !creator.Layers.TryGetSelectionCorners(_corners))
            return false;

        var anchor = creator.Selected[0].UvPosition;
        (Centre, IsHidden) = (centre, !surface.IsInSight(anchor, place));
        for (int edge = 0; edge < 4; edge++)
        {
            var (from, to) = (_corners[edge], _corners[(edge + 1) % 4]);
            for (int i = 0; i < PointsPerEdge; i++)
            {
                var onSheet = surface.Within(surface.SideOf(anchor), Vector2.Lerp(from, to, i / (float)PointsPerEdge));
                if (surface.ToScreen(surface.PlaceOf(onSheet, place)) is not { } pixel)
                    return false;
                Points[edge * PointsPerEdge + i] = pixel;
            }

            Corners[edge] = Points[edge * PointsPerEdge];
        }

        return true;
    }

    public SKRect Bounds
    {
        get
        {
            Vector2 least = Points[0],
                most = Points[0];
            foreach (var point in Points)
                (least, most) = (Vector2.Min(least, point), Vector2.Max(most, point));
            return new SKRect(least.X, least.Y, most.X, most.Y);
        }
    }
}
