using Movaria.Game.City;
using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Loading;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Whole;

/// <summary>What happens to every player and to no <see cref="Monkey"/>: lessons passed and failed, savings, arriving at a pump.</summary>
internal sealed class Luck(Player player)
{
    private readonly Random _random = Chance.Of("luck");

    public void Strike()
    {
        if (SceneLoaderManager.IsRunning || !player.Game.Get<UiRoot>().TakesInput || player.Game.Time.Paused.Any)
            return;

        var states = GameStateManager.Instance;
        if (states.IsGarageState && _random.Next(4) == 0)
            GameEconomyManager.Instance.AddMoney(30_000);
        else if (states.CurrentState is MissionGameState && MissionManager.InstanceOrNull is { InMission: true, HasFailed: false })
            EndLesson();
        else if (states.CurrentState?.ID == GameStateID.FreeRide && _random.Next(2) == 0)
            ArriveAtService();
    }

    private void EndLesson()
    {
        if (_random.Next(4) > 0)
            player.SkipToFinish();
        else
            player.MakeMistakes([.. Enumerable.Repeat("RED_LIGHT", ProgressionMissionManager.Instance.GetMissionMistakes())]);
    }

    private void ArriveAtService()
    {
        var lots = CityMap.Instance.Places.Services;
        var (position, heading) = lots[_random.Next(lots.Count)].Bay;
        player.PutCar(position, heading);
    }
}
