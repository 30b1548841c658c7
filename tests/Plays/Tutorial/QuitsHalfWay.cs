using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Tutorial;

/// <summary>Somebody who closes the game on the first page: the next time he is asked for his consent, and then the garage is his.</summary>
internal sealed class QuitsHalfWay : Play
{
    public override bool IsGreeted => true;

    public override Func<Player, Task> NextDay =>
        async player =>
        {
            var start = player.Open<StartOpening>();
            await player.UntilFocusOn("AcceptPrivacy");
            player.Check("the intro never comes again", !player.Sees("Intro"));
            await player.Picture("consent");
            await player.Press(Key.Enter);
            await start;
            player.Check("the garage is there", GameStateManager.Instance.IsGarageState);
            await player.UntilFocusOn("Singleplayer");
        };

    public override async Task Run(Player player)
    {
        player.Open<StartOpening>().Forget();
        await player.Until("the intro comes first", () => player.Sees("Intro"));
        await player.Wait(1);
        await player.Press(Key.Enter);
        await player.UntilFocusOn("AcceptPrivacy");
    }
}
