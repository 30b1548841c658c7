/*
 * Claims the chest as the panel opens, shows the amount, and holds the player for 2.5 seconds
 * before it can be closed. If the claim succeeds, OnOpen plays the sound and prepares the money
 * effect that OnClose sets off. _canClose holds back the back action and goes with the button's
 * Enabled, and the delayed step in Build releases both together.
 */
using Movaria.Game.Audio;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>What was in the chest. The money is paid when it opens, and may be admired before it closes.</summary>
public sealed class DailyChallengesTreasurePanel : BasePanel
{
    private const float EnableAfterSeconds = 2.5f;

    [Inject]
    private CurrencyEffectState _currencyEffect;

    private bool _canClose;

    public override void OnBackPressed()
    {
        if (_canClose)
            Close();
    }

    protected override void OnOpen()
    {
        // The screen keeps one panel for all openings, so the wait has to begin anew each time.
        _canClose = false;
        if (!World.Find<DailyChallengesManager>()!.ClaimDailyChest())
            return;
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Win);
        _currencyEffect.SetCurrencyEffectToPlay(money: true);
    }

    protected override void OnClose() => _currencyEffect.PlayCurrencyEffect();

    protected override Element Build()
    {
        var close = new Button(Text("CONTINUE"), ButtonKind.Primary).Named("CloseTreasure").OnClick(Close).Wide(280);
        close.Enabled = _canClose;
        // If the panel is built again after the wait, the button is there at once and no second
        // wait starts.
        if (!_canClose)
        {
            close.Opacity = 0;
            close.After(EnableAfterSeconds, _ =>
            {
                _canClose = close.Enabled = true;
                close.FadeTo(1, Tempo.Panel);
                // The button was disabled until now, so the focus is given to it only when it can
                // be pressed.
                Root.Focus.Give(close);
            });
        }

        string reward = "X " + NumberFormatter.Format(World.Find<DailyChallengesManager>()!.DailyChestReward);
        var content = new Column(Space.L)
        {
            new Element { Glow(), Symbol.TreasureChest.Icon(220, Palette.Amber).EnterFrom(0, 80) }.Size(220, 190),
            new Label(Text("CHALLENGES_CHEST_FOUND"), TypeScale.Heading),
            new Row(Space.M) { CurrencyLook.Money.Icon(60), new Label(reward, TypeScale.Hero, Palette.Go).Named("Treasure") }
                .Packs(Align.Center)
                .EnterFrom(0, 40, 0.4f),
            Focused(close),
        };
        return Overlay(content.Packs(Align.Center).Pin(Anchor.Center));
    }

    private static Panel Glow() =>
        new Panel(PanelLook.Veil)
        {
            Tint = Palette.Amber.WithAlpha(0),
            Edge = false,
            Brush = Brush.Radial(Palette.Amber.WithAlpha(110), Palette.Amber.WithAlpha(0)),
        }
            .Size(620, 620)
            .Pin(Anchor.Center)
            .EnterFrom(0, 0, 0.3f);
}
