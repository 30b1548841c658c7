using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Traffic;
using Movaria.Traffic.Checks;

namespace Movaria.Plays.City;

/// <summary>Free ride in dense traffic, under the eyes of a referee: ten minutes in the first city and three on each other map.</summary>
internal class RushHour : Play
{
    public const int Cars = 280;

    public override float TimeLimit => 4000;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (string map in player.MapsOf(GameStateID.FreeRide))
            await Judge(player, map, map == LevelManager.DEFAULT_MAP_NAME ? 10 : 3);
    }

    protected static async Task Judge(Player player, string map, int minutes)
    {
        await new FreeRideOpening { DayTime = DayTime.Day, Map = map }.Open(player.Game);
        var traffic = CityMap.Instance.Traffic;
        traffic.Options.VehicleCount = Cars;
        await player.GetReadyToDrive();
        var watch = player.Game.World.Create("Referee").Add(new Watch());
        int knocks = 0;
        player.Car.Collided += collision =>
        {
            player.Note($"knock {++knocks} at {player.Game.Time.Now:0} s: {player.Describe(collision)}");
            player.NoteTrafficAround();
        };

        var driver = player.Tour(metres: minutes * 1500, seed: Chance.Of("tours").Next());
        for (int minute = 1; minute <= minutes; minute++)
        {
            await driver.Drive(seconds: 60);
            player.Note(
                $"{map}, {minute} min: {driver.Along:0} m, {traffic.Vehicles.Count} cars at {watch.Referee.MeanSpeed:0} km/h, minding \"{driver.Minding}\""
            );
            await player.Picture($"{map}-minute-{minute}");
        }

        watch.Referee.Notes.ForEach(player.Note);
        watch.ChangesInView.ForEach(player.Note);
        player.Check($"{map}: no car has touched another, run a red light, hit somebody or got stuck", watch.Referee.Notes.Count == 0);
        player.Check($"{map}: every jam has cleared (the longest wait was {watch.Referee.LongestWait:0} s)", watch.Referee.Stuck == 0);
        player.Check($"{map}: none of {watch.Changes} cars has come or gone in view", watch.ChangesInView.Count == 0);
        player.Check($"{map}: cars with a body keep their line ({watch.FarthestAstray:0.00} m off at most)", watch.FarthestAstray < 1);
        player.Check($"{map}: the player has got on ({driver.Along:0} m) and hit nothing", driver.Along > minutes * 30 && knocks == 0);
    }

    private sealed class Watch : Component
    {
        private readonly CityMap _map = CityMap.Instance;
        private readonly List<TrafficBody> _bodies = [];

        public Referee Referee { get; } = new(CityMap.Instance.Traffic);

        public int Changes { get; private set; }

        public List<string> ChangesInView { get; } = [];

        public float FarthestAstray { get; private set; }

        protected override void OnCreated()
        {
            _map.Traffic.Added += Count;
            _map.Traffic.Removed += Count;
        }

        protected override void OnFixedStep()
        {
            if (_map.Traffic.SinceStep < Time.FixedStep)
                Referee.Watch((float)Time.Now);
            foreach (var body in World.FindAll(into: _bodies))
            {
                var (place, heading) = _map.Traffic.PoseOf(body.Vehicle);
                FarthestAstray = MathF.Max(FarthestAstray, MathF.Abs(Vector3.Cross(body.Middle.Translation - place, heading).Y));
            }
        }

        private void Count(Vehicle vehicle)
        {
            // A car that leaves the kerb has been there all along.
            if (vehicle is { Lateral: > 0, Speed: 0 })
                return;

            Changes++;
            if (_map.IsInSight(vehicle.Pose.Position))
                ChangesInView.Add(
                    $"{Time.Now:0} s: {vehicle} came or went {Vector3.Distance(vehicle.Pose.Position, _map.Focus):0} m from the player"
                );
        }
    }
}

/// <summary>The first minute of the rush hour.</summary>
internal sealed class RushMinute : RushHour
{
    public override bool RunsInCi => true;

    public override Task Run(Player player) => Judge(player, LevelManager.DEFAULT_MAP_NAME, minutes: 1);
}

internal sealed class MadridRush : RushHour
{
    public override Task Run(Player player) => Judge(player, "Madrid", minutes: 10);
}

internal sealed class MontrealRush : RushHour
{
    public override Task Run(Player player) => Judge(player, "Montreal", minutes: 10);
}
