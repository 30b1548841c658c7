using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.States;
using Movaria.Game.Tutorial;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Tutorial;

/// <summary>The first drive, from its first page to the garage.</summary>
internal sealed class FirstStart : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<TutorialOpening>();
        int before = GameEconomyManager.Instance.GetMoney();
        for (int page = 1; page <= 3; page++)
        {
            await player.UntilFocusOn("Continue");
            await player.Wait(0.6f);
            await player.Picture($"page-{page}");
            await player.Press(Key.Enter);
        }

        await player.Wait(1);
        await player.Picture("road");
        await player.Press(DrivingAction.SeatBelt);
        await player.Press(DrivingAction.Brake, 1.5f);
        await player.DriveToBay(() => MathF.Abs(player.Car.Speed) < 0.4f && player.Car.Transform.Position.Z > -60);
        await player.Picture("red-light");
        await player.Wait(1);
        await player.DriveToBay();
        await player.UntilFocusOn("MainMenu");
        await player.Wait(0.6f);
        await player.Picture("parked");
        player.Check("everything has been paid once", GameEconomyManager.Instance.GetMoney() - before == 4000);
        await player.Press(Key.Enter);
        await player.Until("the garage is there", () => GameStateManager.Instance.IsGarageState && !SceneLoaderManager.IsRunning);
    }
}
