/*
 * Plays four starts of the game by one player, Run being the first and NextDays the others in
 * their order. Run declines the privacy question, the next start accepts it and stops at the first
 * page, and the one after goes straight from the intro to the pages and reaches the wheel. The
 * last must open in the garage. Each start relies on what the one before has left behind, so their
 * order matters.
 */
using Movaria.Game.Driving.Keys;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Tutorial;

/// <summary>
/// Somebody who quits at the first question, and the next time at the second: each start greets him anew until he sits at the
/// wheel. After that the garage is his.
/// </summary>
internal sealed class QuitsHalfWay : Play
{
    public override bool IsGreeted => true;

    public override bool Quits => true;

    public override IReadOnlyList<Func<Player, Task>> NextDays =>
        [
            async player =>
            {
                await BeginAnew(player);
                await player.UntilFocusOn("AcceptPrivacy");
                await player.Press(Key.Enter);
                await player.UntilFocusOn("Continue");
            },
            async player =>
            {
                await BeginAnew(player);
                for (int page = 0; page < 3; page++)
                {
                    await player.UntilFocusOn("Continue");
                    await player.Press(Key.Enter);
                    await player.Wait(0.5f);
                }

                player.Check("he sits at the wheel", player.Sees("Objectives") && !player.Game.Get<DrivingKeys>().IsSilent);
            },
            async player =>
            {
                await player.Open<StartOpening>();
                player.Check("the garage is there", GameStateManager.Instance.IsGarageState);
            },
        ];

    public override async Task Run(Player player)
    {
        await BeginAnew(player);
        await player.UntilFocusOn("AcceptPrivacy");
        await player.Click("DeclinePrivacy");
    }

    /// <summary>
    /// The opening is started without being awaited, because it waits for answers that the caller
    /// gives later or, when he quits, not at all. The last start has nothing to answer and awaits
    /// it directly.
    /// </summary>
    private static async Task BeginAnew(Player player)
    {
        player.Open<StartOpening>().Forget();
        await player.Until("the intro comes first", () => player.Sees("Intro"));
        await player.Wait(1);
        await player.Press(Key.Enter);
    }
}
