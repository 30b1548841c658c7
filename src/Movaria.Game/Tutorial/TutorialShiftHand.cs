using Movaria.Game.Driving.Controls;
using Movaria.Game.Hud.Gears;

namespace Movaria.Game.Tutorial;

/// <summary>A hand that points at the gear selector on the screen until the learner has moved it.</summary>
public sealed class TutorialShiftHand : Component
{
    private const float Delay = 0.2f;

    private readonly Icon _hand = Symbol.HandPointingDown.Icon(30, Palette.Signal);

    public required GearBox GearBox { get; init; }

    public required GearSelector Selector { get; init; }

    protected override void OnCreated()
    {
        Hide();
        GearBox.Add(_hand.Pin(Anchor.TopLeft, left: 12, top: -34));
        Selector.Moved += Hide;
        // Waits until the level is ready. When the player takes over the car the selector moves, which must not count as his
        // move.
        Listen(Topics.Level.LEVEL_INIT_COMPLETE, Point);
    }

    protected override void OnDestroyed()
    {
        Selector.Moved -= Hide;
        _hand.RemoveFromParent();
    }

    private void Point()
    {
        (_hand.Visible, _hand.Opacity) = (true, 0);
        _hand.FadeTo(1, Tempo.Panel, Delay);
    }

    private void Hide() => _hand.Visible = false;
}
