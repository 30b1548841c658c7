using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Tutorial;

/// <summary>All that a new player meets, from the first picture to the garage.</summary>
internal sealed class FirstStart : Play
{
    public override bool IsGreeted => true;

    public override async Task Run(Player player)
    {
        var start = player.Open<StartOpening>();
        for (int i = 0; i < 14; i++)
        {
            await player.Wait(0.5f);
            await player.Picture($"intro-{i}");
        }
        await player.UntilFocusOn("AcceptPrivacy");
        await player.Picture("consent");
        await player.Press(Key.Enter);
        await start;
        int before = GameEconomyManager.Instance.GetMoney();
        for (int page = 1; page <= 3; page++)
        {
            await player.UntilFocusOn("Continue");
            await player.Press(Key.Enter);
        }

        await player.Wait(1);
        await player.Picture("road");
        await player.Press(DrivingAction.SeatBelt);
        await player.Press(DrivingAction.Brake, 1.5f);
        await player.DriveToBay(() => MathF.Abs(player.Car.Speed) < 0.4f && player.Car.Transform.Position.Z > -60);
        await player.Wait(1);
        await player.DriveToBay();
        await player.UntilFocusOn("MainMenu");
        player.Check("everything has been paid once", GameEconomyManager.Instance.GetMoney() - before == 4000);
        await player.Press(Key.Enter);
        await player.Until("the garage is there", () => GameStateManager.Instance.IsGarageState && !SceneLoaderManager.IsRunning);
        await player.Wait(1);
        await player.Picture("garage");
    }
}
