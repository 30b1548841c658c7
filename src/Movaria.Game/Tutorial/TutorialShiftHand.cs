using Movaria.Game.Core;
using Movaria.Game.Hud.Gears;

namespace Movaria.Game.Tutorial;

/// <summary>A hand that points at the gear selector on the screen until the learner has moved it.</summary>
public sealed class TutorialShiftHand : Component
{
    private const float Delay = 0.2f;

    private readonly Icon _hand = Symbol.HandPointingDown.Icon(30, Palette.Signal);

    public required GearBox GearBox { get; init; }

    protected override void OnCreated()
    {
        GearBox.Add(_hand.Pin(Anchor.TopLeft, left: 12, top: -34));
        GearBox.OnGearChanged += OnGearChanged;
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, Point);
        Point();
    }

    protected override void OnDestroyed()
    {
        GearBox.OnGearChanged -= OnGearChanged;
        _hand.RemoveFromParent();
    }

    private void Point()
    {
        (_hand.Visible, _hand.Opacity) = (true, 0);
        _hand.FadeTo(1, Tempo.Panel, Delay);
    }

    private void OnGearChanged(GearBoxElement gear) => _hand.Visible = false;
}
