using Movaria.Game.States;
using SkiaSharp;

namespace Movaria.Game.Navigation;

/// <summary>Anything that shows the map: it keeps the markers, and paints streets, route, markers and the car.</summary>
public abstract class BaseMinimapDisplay : Component
{
    private readonly List<NavigationElement> _markers = [];
    private MinimapProfile? _profile;

    public bool IsInitialized => _profile is not null;

    public IReadOnlyList<NavigationElement> Markers => _markers;

    /// <summary>Grows whenever route or markers change.</summary>
    public int Version
    {
        get
        {
            int version = (GPSSystem.InstanceOrNull?.Line.Version ?? 0) + MarkerChanges;
            foreach (var marker in _markers)
                version += marker.Changes;
            return version;
        }
    }

    protected MinimapProfile Profile => _profile ?? throw new InvalidOperationException($"{this} has no map yet.");

    private int MarkerChanges { get; set; }

    /// <summary>Once the map's scene is there. A second call does nothing, nor does one in a scene without a map.</summary>
    public void Init()
    {
        if (IsInitialized || MapNavigation.InstanceOrNull is not { } map)
            return;

        _profile = map.Profile;
        Listen(Topics.Minimap.ELEMENT_ADDED, AddMarker);
        Listen(Topics.Minimap.ELEMENT_REMOVED, RemoveMarker);
        foreach (var element in World.FindAll<NavigationElement>())
            AddMarker(element);
        OnInitialized();
    }

    public void AddMarker(NavigationElement element)
    {
        if (_markers.Contains(element))
            return;

        _markers.Add(element);
        MarkerChanges++;
    }

    /// <param name="size">1 for the marks of the small map.</param>
    /// <returns>False if parts are still coarse: paint again in the next frame.</returns>
    public bool Paint(Painter painter, in MapView view, float size = 1, bool withNames = false)
    {
        bool isSharp = Profile.Paint(painter, view);
        var line = GPSSystem.InstanceOrNull?.Line;
        line?.Paint(painter, view, 5.5f * size);
        if (withNames)
            Profile.PaintNames(painter, view);
        foreach (var marker in _markers)
            PaintMark(painter, view, view.Show(marker.Transform.Position), marker.Symbol, marker.Colour, size);
        if (line is { IsShown: true })
            PaintMark(painter, view, view.Show(line.Points[^1]), Symbol.FlagCheckered, Palette.Signal, size);
        if (LevelManager.InstanceOrNull is not { } level)
            return isSharp;

        if (level is { Walker: not null, PlayerCar: { } parked })
            PaintMark(painter, view, view.Show(parked.Transform.Position), Symbol.Car, Palette.Paper, size);
        if (level.PlayerTransform is { } player)
            PaintArrow(painter, view.Show(player.Position), player.Angles.Y - view.Heading, size);
        return isSharp;
    }

    protected virtual void OnInitialized() { }

    /// <summary>Lets go of the map: whoever still refers to a destroyed display would keep it in memory.</summary>
    protected void Forget()
    {
        _profile = null;
        _markers.Clear();
    }

    private static void PaintMark(Painter painter, in MapView view, SKPoint at, Symbol symbol, SKColor colour, float size)
    {
        if (!SKRect.Inflate(view.Area, 12 * size, 12 * size).Contains(at))
            return;

        painter.Circle(at, 11.5f * size, Palette.Ink);
        painter.Circle(at, 10 * size, colour);
        painter.Icon(symbol, Around(at, 7 * size), Palette.Ink);
    }

    private static void PaintArrow(Painter painter, SKPoint at, float degrees, float size)
    {
        painter.Canvas.Save();
        painter.Canvas.RotateDegrees(degrees, at.X, at.Y);
        painter.Icon(Symbol.Navigation, Around(at, 16 * size), Palette.Ink);
        painter.Icon(Symbol.Navigation, Around(at, 12 * size), Palette.Paper);
        painter.Canvas.Restore();
    }

    private static SKRect Around(SKPoint at, float reach) => new(at.X - reach, at.Y - reach, at.X + reach, at.Y + reach);

    private void RemoveMarker(NavigationElement element) => MarkerChanges += _markers.Remove(element) ? 1 + element.Changes : 0;
}
