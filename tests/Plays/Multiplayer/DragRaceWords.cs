using Movaria.City.Plan;
using Movaria.Game;
using Movaria.Game.City;
using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Plays.City;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Multiplayer;

/// <summary>What a play's player can do at a drag strip.</summary>
internal static class DragRaceWords
{
    extension(Player player)
    {
        public DragRaceMessenger Racer => player.Game.Get<DragRaces>().Local ?? throw new PlayException("The player is in no session");

        /// <summary>From the street over the drive into the waiting area, as far as the strip's panel.</summary>
        public async Task DriveOntoStrip(int number = 0)
        {
            var strip = CityMap.Instance.Places.Strips[number];
            var drive = strip.Frame.At(-DragStrip.HalfWidth - 6, 0.3f, -DragStrip.Behind + DragStrip.DriveWidth / 2);
            player.Car.Teleport(Pose.Facing(drive, strip.Frame.Right));
            // That of another strip may still be on the screen.
            await player.Wait(0.1f);
            await player.GetReadyToDrive();
            player.Hold(DrivingAction.Throttle);
            await player.Until("the strip's panel is there", () => player.Sees("DragRaceAreaPanel"), atMost: 10);
            player.Release(DrivingAction.Throttle);
            await player.Stop();
        }

        /// <summary>In the waiting area, without having driven there.</summary>
        public void ArriveAt(DragStrip strip) => player.PutCar(strip.Frame.At(0, 0.3f, -DragStrip.Behind / 2), strip.Frame.Ahead);

        /// <summary>From the waiting area to the start line, alone.</summary>
        public async Task StartDragRaceAlone()
        {
            await player.Press(DrivingAction.NameplateOffer);
            await player.Until("he may start alone", () => player.Racer.RaceSetup is null && player.Sees("DragRaceButton"), atMost: 3);
            await player.Wait(0.5f);
            await player.Press(DrivingAction.NameplateOffer);
        }

        /// <summary>From the line to the result, with the foot on the floor from green on.</summary>
        /// <param name="reaction">Seconds after green.</param>
        /// <returns>How it went.</returns>
        public async Task<DragRaceResults> RunDragRace(bool withPictures = false, float reaction = 0)
        {
            DragRaceResults? result = null;
            using var hearing = player.Game.Get<Messenger>().Subscribe(Topics.DragRace.DRAG_RACE_DONE, done => result = done);
            await player.Until("the car is at the line", () => player.Racer is { Busy: true, SinceGreen: < 0 and > -10 });
            if (withPictures)
            {
                await player.Until("the first lamps are on", () => player.Racer.SinceGreen > -2.2f);
                await player.Picture("lamps");
                await player.Until("it is about to start", () => player.Racer.SinceGreen > -0.4f);
                await player.Picture("one");
            }

            await player.Until("the lights are green", () => player.Racer.SinceGreen > reaction);
            player.Hold(DrivingAction.Throttle);
            if (withPictures)
            {
                await player.Wait(0.2f);
                await player.Picture("go");
                await player.Wait(2.5f);
                await player.Picture("on-the-way");
            }

            await player.Until("the race is over", () => result is not null, atMost: 60);
            player.Release(DrivingAction.Throttle);
            await player.Until("the result is there", () => player.Sees("DragExit") || player.Sees("DragDecline"));
            await player.Wait(0.7f);
            return result!.Value;
        }

        /// <summary>Beside another player's car, near enough to challenge him.</summary>
        public async Task StandBeside(Component other)
        {
            player.Car.Teleport(new Pose(other.Transform.ToWorld(new Vector3(0, 0.2f, -11)), other.Transform.Rotation));
            await player.Until("the nameplate offers a race", () => player.Sees("Challenge"), atMost: 10);
        }

        /// <summary>The player whose nameplate is at hand.</summary>
        /// <param name="stake">0, 1 or 2: 1,000, 5,000 or 10,000.</param>
        public async Task Challenge(int stake)
        {
            await player.Press(DrivingAction.NameplateOffer);
            await player.Until("the stake is to choose", () => player.Sees("Stakes"));
            await player.Wait(0.7f);
            await player.Click(player.PlaceIn(player.Find("Stakes")!, x: (stake + 0.5f) / 3));
            await player.Wait(0.3f);
            await player.Picture("stake");
            await player.Click("InviteToRace");
        }

        public int Money => GameEconomyManager.Instance.GetMoney();
    }
}
