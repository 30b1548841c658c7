using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Tutorial.Panels;

/// <summary>
/// Stops the world until the learner has used one control. It names the key, lights up the button on the screen if there
/// is one, and can be clicked itself. The press then counts for the car as well. A tip without a control is only read.
/// </summary>
public sealed class InteractWithControl : BaseTutorialPanel
{
    [Inject]
    private DrivingKeys _keys;

    public required string TextKey { get; init; }

    /// <summary>Any of these will do. A click on the panel does the first, unless that has to be held. None for what is only to be read.</summary>
    public required DrivingAction[] Actions { get; init; }

    /// <summary>Where the control is on the screen, if it is.</summary>
    public Func<Element?>? Control { get; init; }

    /// <summary>False for who has done it already: he is left in peace.</summary>
    public Func<bool> IsWanted { get; init; } = () => true;

    public override void OnBackPressed() => Complete();

    protected override void OnOpen()
    {
        base.OnOpen();
        // Time stops at once. Otherwise the car would brake until the panel has come in, because the panel takes the keys.
        if (FreezeTime)
            Time.Pause(UntilClosed);
    }

    protected override void OnFrame()
    {
        if (!TakesInput)
            return;

        foreach (var action in Actions)
        {
            if (_keys.WasAsked(action) || _keys.WasClicked(action))
            {
                Interact(action);
                return;
            }
        }

        // Wheel, arrows and pedals do their work themselves.
        if (Control?.Invoke() is HeldControl { IsHeld: true })
            Complete();
    }

    protected override Element Build()
    {
        var caps = Actions.Select(_keys.NameOf).Where(name => name.Length > 0).Distinct().Select(name => new KeyCap(name));
        // A click can't hold the steering or a pedal.
        var button =
            Actions is [var first, ..] && DrivingBinding.Of(first).Pad.Axis is null
                ? new Button(DrivingBinding.Of(first).Title(Strings), ButtonKind.Primary).OnClick(() => Interact(first))
                : new Button(Text("TUTORIAL_CONTINUE"), ButtonKind.Primary).OnClick(Complete);
        var words = new Row(Space.M).Holding([
            new Label(Text(TextKey), TypeScale.Heading).Wraps().AtMost(520),
            .. caps,
            Focused(button).Named("Interact"),
        ]);
        return new Element
        {
            new UIHighlighter(Control?.Invoke()),
            new Panel(PanelLook.Solid) { Shadow = true }
                .Holding(words.Packs(Align.Center))
                .Pad(Space.L, 18)
                .Pin(Anchor.Bottom, bottom: 150)
                .EnterFrom(0, 30),
        };
    }

    private void Interact(DrivingAction action)
    {
        _keys.PressLater(action);
        Complete();
    }
}
