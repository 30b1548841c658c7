/*
 * Plays the two commercials that a lesson can offer: one to go on after too many mistakes, and one
 * to double the pay. The first is left early and then watched to its end, to show that only the
 * latter clears the mistakes. The lesson is then skipped to its finish for the second offer.
 */
using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Plays.Lessons;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Rewards;

// What a commercial changes on the road.
internal sealed partial class AWeek
{
    /// <summary>
    /// Enough mistakes to bring the offer to go on; the check after leaving early expects the same
    /// count of 6.
    /// </summary>
    private static readonly string[] SixMistakes = [.. Enumerable.Repeat("SEATBELT_PENALTY", 6)];

    internal static async Task TakeSecondChances(Player player)
    {
        await player.Open<LessonOpening>();
        var economy = GameEconomyManager.Instance;
        await player.UntilLessonRuns();
        player.MakeMistakes(SixMistakes);
        await player.Wait(0.6f);
        // Space is still likely to be pressed by somebody who was braking, so it must not answer
        // the offer.
        await player.Press(Key.Space);
        await player.UntilFocusOn("GoOn");
        await player.Wait(0.5f);
        player.Check("a late press of the handbrake's key is no answer", player.Focus == "GoOn");
        player.CheckTexts("the offer to go on");
        await player.Picture("go-on");
        await player.Press(Key.Enter);
        await player.Wait(1);
        await player.Click("CloseCommercial");
        await player.Wait(1);
        // The offer and all six mistakes must still be there, so that Enter can start the
        // commercial again.
        player.Check("who leaves early stays where he is", player.Sees("GoOn") && MissionManager.Instance.MistakesMade == 6);
        await player.Press(Key.Enter);
        await player.Wait(6.5f);
        player.Check(
            "the lesson goes on without mistakes",
            MissionManager.Instance is { InMission: true, MistakesMade: 0 } && !player.Game.Time.Paused.Any && !player.Sees("GoOn")
        );
        player.Check("nobody says that he has put himself back", MissionManager.Instance.Scores.All(score => score.Reason != "PUT_BACK"));

        player.SkipToFinish();
        await player.UntilFocusOn("NoDouble");
        player.CheckTexts("the offer to double");
        await player.Picture("double-offer");
        // The lesson's own pay is already in this sum, so exactly one more GetMoneyEarned may be
        // added. Right leaves NoDouble for the other button, and the second Enter must not bring a
        // second payment.
        int money = economy.GetMoney();
        await player.Press(Key.Right);
        await player.Press(Key.Enter);
        await player.Press(Key.Enter);
        await player.Wait(7);
        await player.Picture("doubled");
        player.Check("the pay comes once more", economy.GetMoney() == money + MissionManager.Instance.GetMoneyEarned());
        await player.UntilFocusOn("NextMission");
        await player.Wait(0.5f);
        await player.Picture("doubled-result");
    }
}

/// <summary>The part of <see cref="AWeek"/> that a commercial changes on the road.</summary>
internal sealed class SecondChances : Play
{
    public override Task Run(Player player) => AWeek.TakeSecondChances(player);
}
