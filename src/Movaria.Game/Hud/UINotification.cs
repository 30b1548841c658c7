using Movaria.Game.Audio;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Hud;

/// <summary>Short messages over the road: green and bright for good news, red and dull for bad.</summary>
public sealed class UINotification : Component
{
    private const float WAIT_SHOW_TIME = 2;
    private const int MostAtOnce = 4;

    public required Element Place { get; init; }

    /// <param name="money">What it has earned the player.</param>
    /// <param name="seconds">How long it stays.</param>
    /// <returns>The shown message, so that a newer one can take its place.</returns>
    public Element Show(string message, bool isPositive, int money = 0, float seconds = WAIT_SHOW_TIME)
    {
        while (Place.Children.Count >= MostAtOnce)
            Place.Remove(Place.Children[0]);

        var mark = new Panel(PanelLook.Solid)
        {
            Tint = isPositive ? Palette.Go : Palette.Brake,
            Edge = false,
            Radius = 1,
            Lean = Corner.Lean * 0.6f,
        };
        var toast = new HudPlate
        {
            new Row(12)
            {
                mark.Wide(5),
                new Label(message, TypeScale.BodyStrong).Wraps().AtMost(340),
                money == 0
                    ? null
                    : new Row(Space.Xs) { CurrencyLook.Money.Icon(20), new Label(NumberFormatter.Signed(money), TypeScale.BodyStrong) }.Packs(
                        Align.Center
                    ),
            },
        };
        Place.Add(toast.Named("Toast").Pad(Space.M, 10).EnterFrom(40, 0).LeaveAfter(seconds));
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Notification);
        return toast;
    }

    protected override void OnCreated() => Listen(Topics.Level.HOT_RELOAD_RESET_UI, OnMissionRestart);

    private void OnMissionRestart() => Place.Clear();
}
