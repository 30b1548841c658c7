/*
 * A popup with the developer's switches and tools, and the two buttons that lead to it, from the
 * main menu and from the pause. Both buttons appear only in developer mode and call the same Show,
 * which opens the one popup of the world.
 */
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Developer;

/// <summary>All that developers can switch and do. Without developer mode it closes at once, whoever opens it.</summary>
public sealed class UIDeveloperPopup : BasePanel
{
    [Inject]
    private DeveloperMode _mode;

    /// <summary>
    /// Uses the popup that is already in the world and creates one only if there is none, so
    /// repeated calls don't pile up.
    /// </summary>
    public static void Show(GameHost game) =>
        (game.World.Find<UIDeveloperPopup>() ?? game.World.Create("Developer").Add(new UIDeveloperPopup())).Open();

    /// <summary>
    /// Checked here and not in Show, so that it holds for every way of opening.
    /// </summary>
    protected override void OnOpen()
    {
        if (!_mode.IsEnabled)
            Close();
    }

    protected override Element Build()
    {
        // Starts from the present state, so a counter that is already running shows as on.
        var showFps = new Toggle(_mode.ShowFPS).Named("ShowFps");
        showFps.Changed += _mode.ToggleFPS;
        var content = new Column(Space.M)
        {
            new Label("Developer", TypeScale.Title),
            new Row(Space.M) { new Label("Frames per second", TypeScale.BodyStrong).Grows(), showFps }.Packs(Align.Center),
            _mode.AdsTestSuiteEnabled ? new Button("Test commercials").Named("LaunchTestSuite").OnClick(_mode.LaunchTestSuite) : null,
            DeveloperTool.Buttons(_mode, inARow: 2),
            Focused(new Button("Close", ButtonKind.Primary).Named("CloseDeveloper").OnClick(Close)),
        };
        return Overlay(
            new Panel(PanelLook.Solid) { Shadow = true }
                .Holding(content)
                .Pad(Space.L)
                .Wide(600)
                .Pin(Anchor.Center)
        );
    }
}

/// <summary>The developer button in the main menu.</summary>
internal sealed class UIDeveloperButton() : MenuLine(MenuPlace.Developer, null, "Developer", Symbol.Wrench)
{
    public override bool IsOffered => GameHost.Current.Get<DeveloperMode>().IsEnabled;

    public override void OnChosen() => UIDeveloperPopup.Show(GameHost.Current);
}

/// <summary>The same in the pause.</summary>
internal sealed class PauseDeveloperButton : PauseCard
{
    /// <summary>
    /// Null stands for no button.
    /// </summary>
    public override Element? Build(Strings strings) =>
        GameHost.Current.Get<DeveloperMode>().IsEnabled
            ? new Button("Developer", icon: Symbol.Wrench).Named("Developer").OnClick(() => UIDeveloperPopup.Show(GameHost.Current))
            : null;
}
