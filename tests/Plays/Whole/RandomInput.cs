using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Loading;

namespace Movaria.Plays.Whole;

/// <summary>Two hours of random but legal input. Every few minutes there must be a way back to the main menu.</summary>
internal class RandomInput : Play
{
    private const float RoundSeconds = 150;

    // What a person would click to get out, the most final first.
    private static readonly string[] WaysOut = ["PopupYes", "CloseLicence", "MainMenu"];

    public override float TimeLimit => Rounds * (RoundSeconds + 120);

    public override bool RunsInCi => false;

    protected virtual int Rounds => 48;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<StartOpening>();
        var monkey = new Monkey(player, seed: Rounds);
        var burdens = new List<Burden>();
        for (int round = 1; round <= Rounds; round++)
        {
            for (double end = player.Game.Time.RealNow + RoundSeconds; player.Game.Time.RealNow < end; )
                await monkey.Act();

            var state = GameStateManager.Instance.CurrentState?.ID;
            bool isBack = await FindWayBack(player);
            player.Check($"round {round}: there is a way back from {state}", isBack);
            if (!isBack)
            {
                player.Note(string.Join(' ', player.Shown().Select(element => element.Name).OfType<string>()));
                await player.Picture("dead-end");
                return;
            }

            await player.Wait(1);
            burdens.Add(Burden.Of(player.Game));
            player.Note($"{burdens[^1]}");
        }

        player.Note(
            $"seen: {string.Join(' ', monkey.Seen.Where(name => name.EndsWith("Screen") || name.EndsWith("Panel") || name.StartsWith("UI")).Order())}"
        );
        // The first half fills the caches: cars, icons, fonts.
        if (Rounds >= 20)
            player.Check(
                "the memory is flat",
                burdens[^5..].Min(burden => burden.Megabytes) <= burdens[..(Rounds / 2)].Max(burden => burden.Megabytes) + 20
            );
    }

    private static async Task<bool> FindWayBack(Player player)
    {
        var root = player.Game.Get<UiRoot>();
        for (int attempt = 0; attempt < 30; attempt++)
        {
            await Wait.Until(() => !LoadingScreenController.IsShowing, atMost: 60);
            await player.Wait(0.7f);
            bool isInGarage = GameStateManager.Instance.IsGarageState;
            if (isInGarage && player.Sees("MainMenuScreen") && root.Popups.Current is null && root.TakesInput)
                return true;

            if (!isInGarage && WaysOut.Select(player.Find).FirstOrDefault(way => way is not null) is { } button && attempt % 4 != 3)
                await player.Click(player.PlaceIn(button));
            else
                await player.Press(Key.Escape);
        }

        return false;
    }
}

internal sealed class RandomMinutes : RandomInput
{
    public override bool RunsInCi => true;

    protected override int Rounds => 3;
}
