using Movaria.City.Plan;
using Movaria.Game.City;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Multiplayer;

/// <summary>What a play's player can do at a drag strip.</summary>
internal static class DragRaceWords
{
    extension(Player player)
    {
        public DragRaceMessenger Racer => player.Game.Get<DragRaces>().Local ?? throw new PlayException("The player is in no session");

        /// <summary>Through the garage into a session of his own, in a city with strips.</summary>
        public async Task DriveTogether(string car, string password)
        {
            await player.Open<GarageOpening>();
            var level = LevelManager.Instance;
            level.SetMap(SceneNames.WASHINGTON_DC);
            level.SetTimeOfDay(DayTime.Day);
            level.GameStateConfiguration.SelectedCar = car;
            level.GameStateConfiguration.Multiplayer = new MultiplayerConfiguration { Private = true, Password = password };
            GameStateManager.Instance.Enter<MultiplayerGameState>();
            await SceneLoaderManager.Settled();
            player.Check("the player is in a session", GameStateManager.Instance.CurrentState is MultiplayerGameState);
        }

        /// <summary>From the street over the drive into the waiting area, as far as the strip's panel.</summary>
        public async Task DriveOntoStrip(int number = 0)
        {
            var strip = CityMap.Instance.Places.Strips[number];
            var drive = strip.Frame.At(-DragStrip.HalfWidth - 6, 0.3f, -DragStrip.Behind + DragStrip.DriveWidth / 2);
            player.Car.Teleport(Pose.Facing(drive, strip.Frame.Right));
            await player.GetReadyToDrive();
            player.Hold(DrivingAction.Throttle);
            await player.Until("the strip's panel is there", () => player.Sees("DragRaceAreaPanel"), atMost: 10);
            player.Release(DrivingAction.Throttle);
            await player.Stop();
        }

        /// <summary>From the line to the result, with the foot on the floor.</summary>
        public async Task RunDragRace(bool withPictures = false)
        {
            await player.Until("the car is at the line", () => player.Racer.Busy && player.Racer.RaceSetup is not null);
            player.Hold(DrivingAction.Throttle);
            if (withPictures)
            {
                await player.Until("the lights are on", () => player.Racer.SinceGreen > -2.2f);
                await player.Picture("lights");
                await player.Until("it is about to start", () => player.Racer.SinceGreen > -0.4f);
                await player.Picture("one");
            }

            await player.Until("the lights are green", () => player.Racer.SinceGreen > 0.2f);
            if (withPictures)
            {
                await player.Picture("go");
                await player.Wait(1);
                await player.Picture("off");
                await player.Wait(5);
                await player.Picture("on-the-way");
            }

            await player.Until("the race is over", () => player.Sees("DragExit") || player.Sees("DragDecline"), atMost: 60);
            player.Release(DrivingAction.Throttle);
        }
    }
}
