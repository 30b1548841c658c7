using Movaria.Game.Driving;
using Movaria.Game.Hud;

namespace Movaria.Game.Developer;

/// <summary>The developer's tools on the driving HUD, behind a switch, for what has to happen while the car moves.</summary>
internal sealed class TestButtons : HudPart, IOnEveryHud
{
    [Inject]
    private DeveloperMode _mode;

    protected override void OnStarted()
    {
        if (!_mode.IsEnabled)
            return;
        var testButtons = new Element { Visible = false };
        var toggleTestButtons = new Toggle().Named("ToggleTestButtons");
        toggleTestButtons.Changed += isOn =>
        {
            testButtons.Clear();
            if (isOn)
                testButtons.Add(DeveloperTool.Buttons(_mode, inARow: 1));
            testButtons.Visible = isOn;
            // The arrow keys steer.
            toggleTestButtons.Root?.Focus.Give(null);
        };
        Object.Add(
            new Screen
            {
                Content = new Column(Space.S) { toggleTestButtons, testButtons }
                    .Packs(Align.Start)
                    .Pin(Anchor.Left, left: Space.M),
                Depth = ScreenDepth.Bar,
            }
        );
    }

    protected override void OnFrame(VehicleController car) { }
}
