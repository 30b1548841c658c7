namespace Movaria.Engine.Screens;

/// <summary>What lies over what, from the bottom up.</summary>
public enum ScreenDepth
{
    /// <summary>Part of what the camera sees: a blackout, spray on the lens.</summary>
    Lens = -1,
    Hud,
    Menu,

    /// <summary>Stays over the menus while they change.</summary>
    Bar,

    /// <summary>Over HUD and menus, under the popups: pause, results, the full map.</summary>
    Panel,

    /// <summary>Over the popups: money that flies, fades.</summary>
    Effect,

    /// <summary>While it is visible, only what lies on it gets input.</summary>
    Loading,
}

/// <summary>Shows a piece of interface while its object is active, so that it goes when its scene goes.</summary>
public sealed class Screen : Component
{
    [Inject]
    private UiRoot _root;

    public required Element Content { get; init; }

    public ScreenDepth Depth { get; init; } = ScreenDepth.Menu;

    protected override void OnEnabled()
    {
        var layer = (
            Depth >= ScreenDepth.Effect ? _root.Overlay
            : Depth == ScreenDepth.Panel ? _root.Panels
            : _root.Screen
        ).Content;
        Content.Depth = (int)Depth;
        Content.Covers = Depth == ScreenDepth.Loading;
        layer.Insert(layer.Children.Count(below => below.Depth <= Content.Depth), Content);
    }

    protected override void OnDisabled() => Content.RemoveFromParent();
}
