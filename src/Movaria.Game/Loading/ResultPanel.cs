using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Menus;
using Movaria.Game.States;

namespace Movaria.Game.Loading;

/// <summary>Takes the place of the driving display when a level is over. It stays until the next drive has been loaded.</summary>
public abstract class ResultPanel : BasePanel
{
    [Inject]
    private DrivingKeys _keys;

    /// <summary>Whether everything has been shown, and the panel waits for the player to go on.</summary>
    public bool IsPresented { get; protected set; } = true;

    protected static GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

    protected static Panel Frost() => Plates.Frost(Palette.Ink.WithAlpha(150));

    /// <summary>Of two buttons pressed in one frame only the first counts.</summary>
    protected static void Leave(Action how)
    {
        if (SceneLoaderManager.IsRunning)
            return;
        RaycastHandler.Instance.DisableGlobalRaycast();
        how();
    }

    protected static void LoadMainMenu() => Leave(GameStateManager.Instance.LoadMainMenu);

    /// <summary>What has been driven, over one large word.</summary>
    protected static Column Headline(string driven, string word, SkiaSharp.SKColor colour) =>
        new Column(0) { new Label(driven, TypeScale.Label, Palette.Mist), new Label(word, TypeScale.Giant, colour).Shrinking() }.Pin(
            Anchor.TopEdge,
            left: Space.Page,
            top: 40,
            right: 400
        );

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, Close);
    }

    protected override void OnOpen()
    {
        _keys.Blocked.Take(UntilClosed);
        LevelManager.Instance.UI.Alive?.Hidden.Take(UntilClosed);
    }
}
