/*
 * Waits, frame by frame, until developer mode is on, then adds a screen with a switch once. The
 * switch builds the column of tools when it is turned on and empties it when it is turned off.
 */
using Movaria.Game.Driving;
using Movaria.Game.Hud;

namespace Movaria.Game.Developer;

/// <summary>The developer's tools on the driving HUD, behind a switch, for what has to happen while the car moves.</summary>
internal sealed class TestButtons : HudPart, IOnEveryHud
{
    [Inject]
    private DeveloperMode _mode;

    private bool _isThere;

    protected override void OnFrame(VehicleController car)
    {
        // Asked each frame, because the mode may be enabled after the HUD was made.
        if (_isThere || !_mode.IsEnabled)
            return;
        _isThere = true;
        Show();
    }

    private void Show()
    {
        var testButtons = new Element { Visible = false };
        var toggleTestButtons = new Toggle().Named("ToggleTestButtons");
        toggleTestButtons.Changed += isOn =>
        {
            // Built afresh each time, since IsOffered may have changed; while the column is open,
            // it stays as it was built.
            testButtons.Clear();
            if (isOn)
                testButtons.Add(new Panel(PanelLook.Solid).Holding(DeveloperTool.Buttons(_mode, inARow: 1)).Pad(Space.S).Wide(260));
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
}
