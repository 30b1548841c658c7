using Movaria.Cars.Body;
using Movaria.Cars.Drawing;
using Movaria.Game.Driving;
using Movaria.Game.Livery.Layers;

namespace Movaria.Game.LiveryStudio.Editing;

/// <summary>
/// Leads from a pixel of the window to the paint of the car on the stand, and back. It also knows which side of the car a
/// place of the livery's sheet belongs to: a layer is seen on one side only.
/// </summary>
public sealed class CarSurface
{
    /// <summary>A side that is seen at a flatter angle can't be worked on.</summary>
    private const float LeastSlope = 0.05f;

    private static readonly Vector2[] Ways = [Vector2.UnitY, -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX];

    private readonly CarLooks _car;
    private readonly PictureModule _picture;
    private readonly LiveryMap _map;
    private PaintedSkin? _skin;

    public CarSurface(CarLooks car, PictureModule picture, Dispatcher dispatcher)
    {
        (_car, _picture, _map) = (car, picture, car.LiveryMap);
        Read(dispatcher).Forget();
    }

    /// <summary>False for the first moments, in which the pointer meets nothing.</summary>
    public bool IsReady => _skin is not null;

    private Matrix4x4 ToWorld => _car.Shown.Shell * _car.Shown.Place;

    /// <summary>False beside the car, and on its glass and lamps.</summary>
    public bool TryHit(Vector2 pixel, out PaintPoint point)
    {
        point = default;
        return _skin is not null && TryGetRay(pixel, out var from, out var direction) && _skin.TryHit(from, direction, out point);
    }

    /// <summary>
    /// The paint nearest to a pixel that goes on around it: nobody sees what is put onto the frame of a window. Narrow paint
    /// is the last resort; null if there is none at all.
    /// </summary>
    /// <param name="step">In pixels.</param>
    public PaintPoint? FindRoom(Vector2 pixel, float step)
    {
        PaintPoint? narrow = null;
        for (int steps = 0; steps < 10; steps++)
        {
            foreach (var way in Ways)
            {
                var place = pixel + way * steps * step;
                if (!TryHit(place, out var point))
                    continue;
                if (Array.TrueForAll(Ways, aside => TryHit(place + aside * step, out var next) && SideOf(next.OnSheet) == SideOf(point.OnSheet)))
                    return point;
                narrow ??= point;
            }
        }

        return narrow;
    }

    /// <summary>Where a drag has come on the sheet. Over glass and beside the car it goes on along the side that it began on.</summary>
    /// <param name="place">Where it was last.</param>
    public bool TryFollow(Vector2 pixel, ref Vector3 place, LiveryView side, out Vector2 onSheet)
    {
        onSheet = default;
        if (_skin is null || !TryGetRay(pixel, out var from, out var direction))
            return false;

        if (_skin.TryHit(from, direction, out var point))
        {
            (place, onSheet) = (point.Place, point.OnSheet);
            return true;
        }

        var inwards = _map.WayTo(_map.AreaOf(side).Corner).Direction;
        float slope = Vector3.Dot(direction, inwards);
        if (_skin.PlaceAt(from, direction) is { } glass)
            place = glass;
        else if (slope > LeastSlope)
            place = from + direction * (Vector3.Dot(place - from, inwards) / slope);
        else
            return false;

        onSheet = OnSheet(side, place);
        return true;
    }

    /// <summary>Where a place of the car is seen.</summary>
    public Vector2? ToScreen(Vector3 place) => _picture.Current?.ToScreen(Vector3.Transform(place, ToWorld));

    /// <summary>Where a point of the livery's sheet lies on the car, also on its glass. Null beside the car.</summary>
    public Vector3? PlaceOf(Vector2 onSheet)
    {
        var (from, direction) = _map.WayTo(Upright(onSheet));
        return _skin?.PlaceAt(from, direction);
    }

    /// <summary>The same, and beside the car as far out as another place.</summary>
    public Vector3 PlaceOf(Vector2 onSheet, Vector3 another)
    {
        var (from, direction) = _map.WayTo(Upright(onSheet));
        return _skin?.PlaceAt(from, direction) ?? from + direction * Vector3.Dot(another - from, direction);
    }

    /// <summary>Where a point of the car lies on the sheet if it is painted on that side.</summary>
    public Vector2 OnSheet(LiveryView side, Vector3 place) => Upright(_map.At(side, place));

    /// <summary>Whether the side of the car to which a point of the sheet belongs is turned to the eye.</summary>
    public bool IsInSight(Vector2 onSheet, Vector3 place) =>
        _picture.Current is { } eye
        && Matrix4x4.Invert(ToWorld, out var toCar)
        && Vector3.Dot(Vector3.Normalize(place - Vector3.Transform(eye.Transform.Position, toCar)), _map.WayTo(Upright(onSheet)).Direction)
            > LeastSlope;

    /// <summary>Degrees, in quarter turns, by which a layer there has to be turned to stand upright before the eye.</summary>
    public float TurnAt(Vector2 onSheet)
    {
        const float Step = 0.01f;
        // Only the roof can be seen from another side.
        if (
            SideOf(onSheet) != LiveryView.Top
            || PlaceOf(onSheet) is not { } place
            || ToScreen(place) is not { } here
            || ToScreen(PlaceOf(onSheet + new Vector2(0, Step), place)) is not { } there
        )
            return 0;

        float clockwise = MathF.Atan2(there.X - here.X, here.Y - there.Y);
        return MathF.Round(clockwise / (MathF.PI / 2)) * 90;
    }

    public LiveryView SideOf(Vector2 onSheet) => _map.ViewAt(Upright(onSheet));

    /// <summary>The point, or the nearest one that is on this side.</summary>
    public Vector2 Within(LiveryView side, Vector2 onSheet)
    {
        var (corner, extent) = _map.AreaOf(side);
        return Upright(Vector2.Clamp(Upright(onSheet), corner, corner + extent));
    }

    public DecalLayer? TopmostLayer(LayerManager layers, Vector2 onSheet) =>
        layers.Layers.LastOrDefault(layer =>
            SideOf(layer.UvPosition) == SideOf(onSheet) && LayerManager.ContainsLayerUV(layer, onSheet, checkSpriteAlpha: true)
        );

    // Layers count upwards, the map downwards.
    private static Vector2 Upright(Vector2 onSheet) => onSheet with { Y = 1 - onSheet.Y };

    private bool TryGetRay(Vector2 pixel, out Vector3 from, out Vector3 direction)
    {
        (from, direction) = (default, default);
        if (_picture.Current is not { } eye || !Matrix4x4.Invert(ToWorld, out var toCar))
            return false;

        from = Vector3.Transform(eye.Transform.Position, toCar);
        direction = Vector3.Normalize(Vector3.TransformNormal(eye.RayThrough(pixel), toCar));
        return true;
    }

    private async Task Read(Dispatcher dispatcher)
    {
        var model = _car.Model;
        _skin = await dispatcher.InBackground(() => new PaintedSkin(model));
    }
}
