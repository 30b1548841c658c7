/*
 * Moves a randomly played game on to moments that random presses seldom reach. Each call of Strike
 * looks at the current state and does at most one thing: adds money in the garage, ends a lesson,
 * completes a race or drag run, or puts the car at a place in the city. Races are only brought
 * close to the line, so the car still crosses it by itself.
 */
using Movaria.City.Plan;
using Movaria.Game.City;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Races;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Whole;

/// <summary>What happens to every player and to no <see cref="Monkey"/>: lessons passed and failed, the end of a race, savings, arriving at a pump.</summary>
internal sealed class Luck(Player player)
{
    private readonly Random _random = Chance.Of("luck");

    public void Strike()
    {
        // Nothing is moved while a scene loads, the interface takes no input or time is paused.
        if (SceneLoaderManager.IsRunning || !player.Game.Get<UiRoot>().TakesInput || player.Game.Time.Paused.Any)
            return;

        var states = GameStateManager.Instance;
        if (states.IsGarageState && _random.Next(4) == 0)
            GameEconomyManager.Instance.AddMoney(30_000);
        else if (states.CurrentState is MissionGameState && MissionManager.InstanceOrNull is { InMission: true, HasFailed: false })
            EndLesson();
        else if (states.CurrentState is RaceGameState && RaceTrackManager.InstanceOrNull is { IsAtStart: false } race)
            ComeRound(race);
        else if (player.Game.Get<DragRaces>().Local is { Busy: true } racer)
            ComeDownTheStrip(racer);
        else if (
            states.CurrentState?.ID is GameStateID.FreeRide or GameStateID.Multiplayer
            && LevelManager.Instance.CarLoaded
            && _random.Next(2) == 0
        )
            Arrive();
    }

    private void EndLesson()
    {
        // Three lessons in four are finished. The rest get as many mistakes at once as
        // GetMissionMistakes returns.
        if (_random.Next(4) > 0)
            player.SkipToFinish();
        else
            player.MakeMistakes([.. Enumerable.Repeat("RED_LIGHT", ProgressionMissionManager.Instance.GetMissionMistakes())]);
    }

    /// <summary>Past all gates. The line lies just ahead.</summary>
    private void ComeRound(RaceTrackManager race)
    {
        // The gates are listed before any is hit, so the hits can't disturb the search. At least
        // one is needed, as the first gives the place for the car.
        SceneObject[] gates = [.. player.Game.World.FindAll<Checkpoint>().Select(gate => gate.Object)];
        foreach (var gate in gates)
            race.CheckpointHit(gate);
        player.Car.Teleport(Before(gates[0].Transform.Pose, 20), speed: 25);
    }

    private void ComeDownTheStrip(DragRaceMessenger racer)
    {
        // The distance is negative on a strip longer than 60 m, which moves the car forward
        // instead: with 400 m it would land 340 m past PositionA, 60 m short of the full length.
        if (racer is { SinceGreen: > 2, RaceSetup: { } strip } && !player.Game.Get<DrivingKeys>().IsSilent)
            player.Car.Teleport(Before(strip.PositionA, 60 - DragStrip.Length), speed: 25);
    }

    /// <summary>
    /// Keeps the heading and lifts the car by 0.2 m, both measured in the place's own frame.
    /// </summary>
    private static Pose Before(in Pose place, float metres) => place with { Position = place.ToWorld(new Vector3(0, 0.2f, -metres)) };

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
        // Every bay is equally likely, so a kind of place with more bays comes up more often.
        var (position, heading) = bays[_random.Next(bays.Length)];
        player.PutCar(position, heading);
    }
}
