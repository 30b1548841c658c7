using Movaria.City.Plan;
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
        else if (
            states.CurrentState?.ID is GameStateID.FreeRide or GameStateID.Multiplayer
            && LevelManager.Instance.CarLoaded
            && _random.Next(2) == 0
        )
            Arrive();
    }

    private void EndLesson()
    {
        if (_random.Next(4) > 0)
            player.SkipToFinish();
        else
            player.MakeMistakes([.. Enumerable.Repeat("RED_LIGHT", ProgressionMissionManager.Instance.GetMissionMistakes())]);
    }

    /// <summary>At a pump, a garage, a place where cars are sold, or a drag strip.</summary>
    private void Arrive()
    {
        var places = CityMap.Instance.Places;
        (Vector3 Position, Vector3 Heading)[] bays =
        [
            .. places.Services.Select(lot => lot.Bay),
            .. places.SaleZones.Select(lot => lot.Bay),
            .. places.Strips.Select(strip => (strip.Frame.At(0, 0.3f, -DragStrip.Behind / 2), strip.Frame.Ahead)),
        ];
        var (position, heading) = bays[_random.Next(bays.Length)];
        player.PutCar(position, heading);
    }
}
