using Movaria.Game.Cars;
using Movaria.Game.City;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Progress;
using Movaria.Game.Races;
using Movaria.Game.Races.Results;
using Movaria.Game.States;
using Movaria.Game.Tests.Menus;
using Movaria.Physics.Bodies;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Game.Tests.Races;

public sealed class RaceTests : IDisposable
{
    private const string Track = SceneNames.RACE_TRACK_01;

    private readonly StartedGame _game = new(new RaceOpening { Laps = 2 });
    private readonly List<TimeSpan> _laps = [];
    private readonly SceneObject[] _checkpoints;
    private int _misses;

    public RaceTests()
    {
        var messenger = _game.Host.Get<Messenger>();
        messenger.Subscribe(Topics.Racing.LAP_COMPLETED, _laps.Add);
        messenger.Subscribe(Topics.Racing.CHECKPOINT_MISSED, () => _misses++);
        _checkpoints = [.. _game.Host.World.FindAll<Checkpoint>().Select(checkpoint => checkpoint.Object)];
    }

    private static RaceTrackManager Race => RaceTrackManager.Instance;

    private static int Money => GameEconomyManager.Instance.GetMoney();

    private UIRaceComplete Result => _game.Host.World.Find<UIRaceComplete>()!;

    public void Dispose()
    {
        _game.Dispose();
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void ALapTakesEachCheckpointInItsTurn_AndTheRacePaysOnce_WhoeverPressesWhat()
    {
        var film = new Film();
        Result.DoubleReward.Videos = film;
        int before = Money;
        StartRace();
        Race.CheckpointHit(_checkpoints[1]);
        Race.CheckpointHit(_checkpoints[0]);
        Race.CheckpointHit(_checkpoints[2]);
        Race.CheckpointHit(_checkpoints[3]);
        Race.CheckpointHit(_checkpoints[0]);
        Assert.Equal((0, 3), (_laps.Count, _misses));
        Assert.NotNull(Race.RespawnPlace);

        DriveLap(seconds: 20);
        DriveLap(seconds: 10);
        Assert.Equal(_laps.Order(), Race.GetLapTimes());
        Assert.Equal(_laps[0] + _laps[1], Race.GetTotalRaceTime());
        Assert.Equal(3, Race.GetCachedStarsResult());
        int reward = Race.GetCachedTotalMoney();
        Assert.True(reward > 0 && Result.IsOpen);

        _game.Host.StepFor(5);
        var hand = new MenuGame(_game);
        hand.Click("DoubleReward", times: 2);
        hand.Click("NoDouble", times: 2);
        _game.Host.Get<Messenger>().Publish(Topics.Racing.LOG_RACE_COMPLETE);
        hand.Settle();
        Assert.Equal((before + 2 * reward, 1), (Money, film.Shown));
        Assert.Equal(Race.GetTotalRaceTime(), BestTime());
    }

    [Fact]
    public void WhoeverTurnsRoundIsNotBlamed_ButWhoeverLeavesOutMostOfTheTrackIs()
    {
        int last = _checkpoints.Length - 1;
        StartRace();
        foreach (int checkpoint in (int[])[0, 1, 2, 2, 1, 0, last, last, 0, 1, 2, 3])
            Race.CheckpointHit(_checkpoints[checkpoint]);
        Assert.Equal(0, _misses);

        Race.CheckpointHit(_checkpoints[^2]);
        Race.CheckpointHit(_checkpoints[^1]);
        Race.CheckpointHit(_checkpoints[0]);
        Assert.Equal((2, 0), (_misses, _laps.Count));

        foreach (int checkpoint in (int[])[1, 2, 3, _checkpoints.Length - 2])
            Race.CheckpointHit(_checkpoints[checkpoint]);
        Assert.Equal((3, true), (_misses, Race.IsLapCut));
        Race.CheckpointHit(_checkpoints[4]);
        Assert.False(Race.IsLapCut);
    }

    [Fact]
    public void WhoeverCutsACornerIsToldThereAndOnce_ButNotWhoeverIsCarriedOutOfTheBendBefore()
    {
        var car = LevelManager.Instance.PlayerCar!;
        var circuit = Circuit.Of(CityMap.Instance.Network)!.Line;
        StartRace();
        // Out of right-hand bends, which left-hand ones follow.
        Hit(0..9);
        Pass(9);
        Hit(10..22);
        Pass(22);
        Hit(23..24);
        Assert.Equal((0, false), (_misses, Race.IsLapCut));

        Pass(24);
        Assert.Equal((1, true), (_misses, Race.IsLapCut));
        Pass(25);
        Hit(26..27);
        Assert.Equal(1, _misses);

        _game.Host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
        _game.Host.StepFor(0.2f);
        Hit(24..26);
        // Back from there, and off another part of the track.
        Pass(24);
        Pass(36);
        Assert.Equal((1, false), (_misses, Race.IsLapCut));

        void Hit(Range checkpoints)
        {
            foreach (var checkpoint in _checkpoints[checkpoints])
                Race.CheckpointHit(checkpoint);
        }

        // To the left of the track, on the grass.
        void Pass(int checkpoint)
        {
            float along = circuit.Length * checkpoint / _checkpoints.Length;
            var way = circuit.DirectionAt(along);
            car.Teleport(Pose.Facing(circuit.At(along) - 14 * Ground.Right(way) - 6 * way, way), speed: 20);
            _game.Host.StepFor(0.5f);
        }
    }

    [Fact]
    public void WhoeverPassesBesideTheLineIsToldAtTheNextCheckpoint_AndRTakesHimBack()
    {
        var line = _checkpoints[0].Transform;
        Assert.Null(Race.RespawnPlace);
        StartRace();
        Assert.NotNull(Race.RespawnPlace);
        Race.CheckpointHit(_checkpoints[1]);
        Assert.Equal((1, true), (_misses, Race.IsPastBesideLine));
        PutBack();
        Assert.InRange(Along(), -3, 3);
        Assert.False(Race.IsLapCut);

        // After he has driven back over the line, too, all that he drives from there on counts.
        Race.CheckpointHit(_checkpoints[^1]);
        PutBack();
        Race.CheckpointHit(_checkpoints[1]);
        Assert.Equal((1, false), (_misses, Race.IsPastBesideLine));

        // Through the pits or over the gravel, which may begin before the last checkpoint and end after the first.
        for (int lap = 1; lap <= 2; lap++)
        {
            foreach (var checkpoint in _checkpoints[1..^(lap - 1)])
                Race.CheckpointHit(checkpoint);
            Race.CheckpointHit(_checkpoints[lap]);
            Assert.Equal((lap + 1, lap - 1, true), (_misses, _laps.Count, Race.IsPastBesideLine));
            PutBack();
            Assert.InRange(Along(), -90 * lap, -40 * lap);
            foreach (var checkpoint in _checkpoints[^lap..])
                Race.CheckpointHit(checkpoint);
            Race.CheckpointHit(_checkpoints[0]);
            Assert.Equal((lap, false), (_laps.Count, Race.IsLapCut));
        }

        float Along() => line.ToLocal(LevelManager.Instance.PlayerCar!.Transform.Position).Z;

        void PutBack()
        {
            _game.Host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
            _game.Host.StepFor(0.2f);
        }
    }

    [Fact]
    public void WhoeverDrivesBackSlowlyIsWarnedFromTheSecondCheckpointOn_UntilHeHasTurned()
    {
        var car = LevelManager.Instance.PlayerCar!;
        var circuit = Circuit.Of(CityMap.Instance.Network)!.Line;
        StartRace();
        foreach (var checkpoint in _checkpoints[..6])
            Race.CheckpointHit(checkpoint);
        Assert.False(IsWarned(-1));
        Race.CheckpointHit(_checkpoints[5]);
        Assert.False(IsWarned(-1));
        Race.CheckpointHit(_checkpoints[4]);
        Assert.True(IsWarned(-1));
        Assert.False(IsWarned(1));

        bool IsWarned(int way)
        {
            float along = circuit.Length * 4.5f / _checkpoints.Length;
            var place = Pose.Facing(circuit.At(along), way * circuit.DirectionAt(along));
            car.Teleport(place, speed: 8);
            var menu = new MenuGame(_game);
            bool isWarned = menu.Find<Element>("Toast") is not null;
            car.Teleport(place);
            _game.Host.StepFor(5);
            return isWarned;
        }
    }

    [Fact]
    public void ARestartBeginsAnew_AndASlowerRaceLeavesTheBestTime()
    {
        var film = new Film();
        Result.DoubleReward.Videos = film;
        StartRace();
        Race.CheckpointHit(_checkpoints[0]);
        DriveLap(seconds: 10);
        DriveLap(seconds: 10);
        var best = BestTime();
        _game.Host.StepFor(5);
        var hand = new MenuGame(_game);
        hand.Click("NoDouble");
        hand.Click("DoubleReward");
        Assert.Equal(0, film.Shown);

        Result.RestartMission();
        Result.RestartMission();
        _game.Host.Finish(SceneLoaderManager.Settled());
        Assert.True(!Result.IsOpen && Race.GetLapTimes().Count == 0 && LevelManager.Instance.PlayerCar!.OnGrid.Any);
        StartRace();
        Race.CheckpointHit(_checkpoints[0]);
        DriveLap(seconds: 200);
        DriveLap(seconds: 200);
        Assert.Equal((1, false), (Race.GetCachedStarsResult(), Race.IsRecord));
        Assert.Equal(best, BestTime());
    }

    private static TimeSpan? BestTime() => BestRaceTimesDataHandler.LoadBestTime(Track, 2, out var time) ? time : null;

    private void StartRace()
    {
        var car = LevelManager.Instance.PlayerCar!;
        Assert.True(car.OnGrid.Any);
        Assert.True(_game.Host.StepUntil(() => !car.OnGrid.Any, 5));
    }

    private void DriveLap(float seconds)
    {
        _game.Host.StepFor(seconds);
        foreach (var checkpoint in _checkpoints[1..])
            Race.CheckpointHit(checkpoint);
        Race.CheckpointHit(_checkpoints[0]);
    }

    private sealed class Film : IRewardedVideo
    {
        public int Shown { get; private set; }

        public bool IsLoaded => true;

        public Task<bool> Show()
        {
            Shown++;
            return Task.FromResult(true);
        }
    }
}

public sealed class RaceContentTests
{
    [Theory]
    [InlineData(SceneNames.RACE_TRACK_01)]
    [InlineData(SceneNames.RACE_TRACK_02)]
    [InlineData(SceneNames.RACE_TRACK_03)]
    public void NoCheckpointReachesAcrossAnotherPartOfTheTrack(string track)
    {
        using var game = new StartedGame(new RaceOpening { Map = track });
        var circuit = Circuit.Of(CityMap.Instance.Network)!;
        var gates = game.Host.World.FindAll<Checkpoint>().Select(gate => gate.Object).ToList();
        float spacing = circuit.Line.Length / gates.Count;
        for (float along = 0; along < circuit.Line.Length; along += 1)
        {
            var right = Ground.Right(circuit.Line.DirectionAt(along));
            foreach (float aside in (float[])[-circuit.HalfWidth, 0, circuit.HalfWidth])
            {
                var place = circuit.Line.At(along) + right * aside;
                var crossed = gates.FindIndex(gate =>
                    Vector3.Abs(gate.Transform.ToLocal(place)) is var off && off.Z < 1 && off.X < HalfWidthOf(gate)
                );
                Assert.True(
                    crossed < 0 || MathF.Abs(crossed * spacing - along) < 20 || along > circuit.Line.Length - 20,
                    $"{track}: checkpoint {crossed} at {along} m"
                );
            }
        }
    }

    /// <summary>Whoever runs wide has lost time, and cuts no corner.</summary>
    [Theory]
    [InlineData(SceneNames.RACE_TRACK_01)]
    [InlineData(SceneNames.RACE_TRACK_02)]
    [InlineData(SceneNames.RACE_TRACK_03)]
    public void ACheckpointInABendReachesOverItsRunOff_ButNotToAnotherPartOfTheTrack(string track)
    {
        using var game = new StartedGame(new RaceOpening { Map = track });
        var circuit = Circuit.Of(CityMap.Instance.Network)!;
        var line = circuit.Line;
        var gates = game.Host.World.FindAll<Checkpoint>().Select(gate => gate.Object).ToList();
        foreach (var (number, gate) in gates.Index().Skip(1))
        {
            float along = line.Length * number / gates.Count;
            bool bendsLeft = Ground.Turn(line.DirectionAt(along - 5), line.DirectionAt(along + 5)) > 0;
            float outwards = bendsLeft ? 1 : -1,
                half = HalfWidthOf(gate);
            float reach = half - outwards * gate.Transform.ToLocal(line.At(along)).X;
            if (line.RadiusNear(along) <= 450)
                Assert.True(
                    reach >= circuit.HalfWidth + 15,
                    $"{track}: checkpoint {number} ends {reach - circuit.HalfWidth:0.0} m beside the asphalt"
                );

            for (float other = 0; other < line.Length; other++)
            {
                if (MathF.Abs(other - along) is var apart && MathF.Min(apart, line.Length - apart) < 60)
                    continue;
                var off = gate.Transform.ToLocal(line.At(other));
                float gap = new Vector2(MathF.Max(0, MathF.Abs(off.X) - half), off.Z).Length() - circuit.HalfWidth;
                Assert.True(gap >= 5, $"{track}: checkpoint {number} comes within {gap:0.0} m of the asphalt at {other} m");
            }
        }
    }

    private static float HalfWidthOf(SceneObject gate) => ((BoxCollider)gate.GetRequired<TriggerZone>().Shape).Size.X / 2;

    [Fact]
    public void EveryTrackHasATimeForEachKindOfCar()
    {
        using var game = StartedGame.InGarage();
        var assets = game.Host.Get<Assets>();
        foreach (string address in assets.AddressesIn("races"))
            Assert.DoesNotContain(CarCategories.InGarageOrder, category =>
                assets.Get<TimeAttackScriptableObject>(address).GetReferenceTiming(category) < 30
            );
    }

    [Theory]
    [InlineData(60, Medal.Gold)]
    [InlineData(61, Medal.Silver)]
    [InlineData(90, Medal.Bronze)]
    [InlineData(91, Medal.None)]
    public void AMedalIsEarnedUpToItsTime(int seconds, Medal medal) =>
        Assert.Equal(medal, Medals.GetBetterMedal(Medal.None, Medals.GetMedalForTime(At(seconds), At(90), At(75), At(60))));

    private static TimeSpan At(int seconds) => TimeSpan.FromSeconds(seconds);
}
