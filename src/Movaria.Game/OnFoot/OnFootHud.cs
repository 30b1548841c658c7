using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Hud.Buttons;
using Movaria.Game.Hud.Hints;

namespace Movaria.Game.OnFoot;

/// <summary>What a player on foot has on the screen: the way back into the car, and two sticks for who plays by mouse or finger.</summary>
internal sealed class OnFootHud : Element
{
    private static readonly Hint[] Hints =
    [
        new("HINT_WALK", DrivingAction.Throttle, DrivingAction.SteerLeft, DrivingAction.Brake, DrivingAction.SteerRight),
    ];

    private readonly HudButton _getIn = new(DrivingAction.GetInOrOut, Symbol.CarDoor),
        _pause = new(DrivingAction.Pause, Symbol.Pause);
    private readonly HintLine _hints;
    private readonly Element _sticks = new();

    /// <param name="respawn">Shows itself.</param>
    public OnFootHud(DrivingKeys keys, HudButton respawn)
    {
        _hints = new HintLine(keys).Pad(12, 0).High(36);
        Add(
            _sticks.Holding(
                Movement.Pin(Anchor.BottomLeft, left: Space.L, bottom: 190),
                Camera.Pin(Anchor.BottomRight, right: Space.L, bottom: Space.L)
            )
        );
        Add(
            new Column(Space.S) { _hints.Aligned(Align.Center), Buttons.Holding(_getIn, respawn, _pause).Aligned(Align.Center) }
                .Packs(Align.Center)
                .Pin(Anchor.Bottom, bottom: Space.L)
        );
    }

    /// <summary>More may be added.</summary>
    public Row Buttons { get; } = new(Space.Xs);

    public Joystick Movement { get; } = new();

    public Joystick Camera { get; } = new();

    /// <param name="hasWalked">Nobody needs to be told twice.</param>
    public void Update(UIInGameBase hud, bool hasWalked)
    {
        _sticks.Visible = hud.OnScreenControls.AreShown;
        _hints.Show(hasWalked ? null : Hints);
        _getIn.Show(null);
        _pause.Show(null);
    }
}
