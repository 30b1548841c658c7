/*
 * Checks mission steps, mission managers, conditions, start areas and lesson files with small
 * set-ups made by hand instead of a full lesson. Where time matters, a test steps the game host
 * itself, so it decides how many frames pass between two assertions. The private classes at the
 * end stand in for real parts: Step notes the last call that it got, NodeArea and FixedCarMission
 * queue such a step for an area and a mission, and Restartable counts its restarts. The class has
 * no fields, so each test builds its own game, and does so before it reaches for
 * LevelManager.Instance.
 */
using Movaria.Game.Cars;
using Movaria.Game.City.Respawn;
using Movaria.Game.Driving;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Events.Hazards;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Lessons.Start;
using Movaria.Game.Navigation;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Roads.Navigation;

namespace Movaria.Game.Tests.Lessons;

/// <summary>Parts of the lesson kit that no lesson uses yet.</summary>
public sealed class SmallPartsTests
{
    [Fact]
    public void A_mission_run_by_hand_prepares_the_steps_that_it_skips_and_starts_the_next()
    {
        using var game = new GameHost();
        var steps = ((string[])["a", "b", "c"]).Select(id => new Step { Id = id }).ToList();
        var mission = new BaseMission { MissionSteps = new(steps) };
        // Step "a" is named as one to skip. It is only prepared, so that what follows finds the
        // state it would have left behind.
        mission.StartMission(new(), ["a"]);
        mission.MoveToNextStep();

        Assert.Same(steps[1], mission.CurrentStep);
        // "c" is still untouched: a step hears nothing before its turn comes.
        Assert.Equal(["prepared", "started", ""], steps.Select(step => step.Seen));
        // The first of these two calls goes from "b" to "c". The second has no step left to go to,
        // and "c" stays the current one.
        mission.MoveToNextStep();
        mission.MoveToNextStep();
        Assert.Same(steps[2], mission.CurrentStep);
    }

    [Fact]
    public void Of_steps_that_run_side_by_side_one_failure_ends_all_that_still_run()
    {
        using var game = new GameHost();
        // The third step fails at its third update. By then the first and the second have
        // succeeded, and the fourth, with nine updates to go through, is the only one still
        // running.
        Step[] steps = [new() { Lasts = 1 }, new() { Lasts = 2 }, new() { Lasts = 3, Result = StepStatus.Failure }, new() { Lasts = 9 }];
        var together = new RunStepsInParallel([.. steps]);
        Assert.True(together.StartStep(new()));
        Assert.Equal([StepStatus.Running, StepStatus.Running, StepStatus.Failure], [together.Update(), together.Update(), together.Update()]);
        together.OnEnd();
        // OnEnd reaches only the fourth step. Those that finished by themselves, the failed one
        // included, are not ended a second time and still read "started".
        Assert.Equal(["started", "started", "started", "ended"], steps.Select(step => step.Seen));

        // The same steps can be used again because StartStep sets their count anew. Without a
        // failure the whole lasts as long as its longest part, here two updates.
        together = new RunStepsInParallel(steps[0], steps[1]);
        together.StartStep(new());
        Assert.Equal([StepStatus.Running, StepStatus.Success], [together.Update(), together.Update()]);
        // With nothing to run it refuses to start.
        Assert.False(new RunStepsInParallel().StartStep(new()));
    }

    [Fact]
    public void A_kind_of_mission_may_forbid_putting_the_car_back_on_the_road_while_it_runs()
    {
        using var game = StartedGame.InGarage();
        var missions = game.Host.World.Create("Missions").Add(new MissionManager());
        // The manager is found by its mission type, so the TYPE in the request below has to be the
        // Kind that is registered here.
        missions.Register(new FixedCarMission());
        var request = new MissionDataPipeline();
        request.SetData(MissionPipelineConstants.MODE, MissionMode.Any);
        request.SetData(MissionPipelineConstants.TYPE, FixedCarMission.Kind);
        request.SetData(MissionPipelineConstants.MISSION_XP, 100);
        request.SetData(MissionPipelineConstants.MISSION_MAX_XP, 140);
        Assert.True(RespawnSystem.IsAllowed);

        // The message only asks for the mission. It begins in a later frame, which is why the host
        // is stepped until InMission holds.
        game.Host.Get<Messenger>().Publish(Topics.Mission.MISSION_TRIGGER_ENTER, (Guid.NewGuid(), request));
        Assert.True(game.Host.StepUntil(() => missions.InMission));
        // FixedCarMission answers false to CanRespawnDuringMission, and the ban lasts until the
        // mission is over.
        Assert.False(RespawnSystem.IsAllowed);

        // Experience counts up to what the mission can give, and never below nothing.
        missions.RewardPlayerXP(RewardPenaltyManager.GetKey("avoidObjectReward"), "CORRECT_PARKING");
        Assert.Equal(140, missions.MissionXP);
        missions.PenalizePlayerXP(RewardPenaltyManager.GetKey("trafficCollisionPenalty"), "FORBIDDEN_AREA");
        Assert.Equal(0, missions.MissionXP);

        // While this is false, a request to cancel is ignored and the mission goes on.
        missions.CanCancelMission = false;
        missions.CancelCurrentMission();
        Assert.True(missions.InMission);
        missions.CanCancelMission = true;
        missions.CancelCurrentMission();
        Assert.True(RespawnSystem.IsAllowed);
        // The cancellation through the manager left no complaint. Cancelling the same mission
        // directly, when it is over already, is what gets logged.
        Assert.DoesNotContain(game.Complaints, entry => $"{entry}".Contains("OnMissionCanceled"));
        missions.Get<FixedCarMission>()!.CancelMission();
        Assert.Contains(game.Complaints, entry => $"{entry}".Contains("OnMissionCanceled"));
        // A restart needs no new request, even after the mission was cancelled.
        missions.RestartMission();
        Assert.True(missions.InMission);
    }

    [Fact]
    public void A_restart_reaches_each_part_that_can_begin_anew()
    {
        using var game = new GameHost();
        var root = game.World.Create("Mission");
        // The plain child has no component that can restart and must not get in the way. As the
        // first child it is also the start node that is expected below.
        var (plain, part) = (root.AddChild("Plain"), root.AddChild("Part").Add(new Restartable()));
        var container = root.Add(new MissionContainer());
        // The nodes are gathered from the children, so both have to be there before this call.
        container.FillNodes();
        container.Restart();

        Assert.Equal((1, plain.Transform), (part.Restarts, container.GetStartNode()));
    }

    [Fact]
    public void An_obstacle_may_stand_there_already_and_goes_when_its_event_is_over()
    {
        using var game = new GameHost();
        var obstacle = game.World.Create("Obstacle");
        // Switched off to begin with, so that Initialize has something to change.
        obstacle.Active = false;
        var hazard = new RouteEventAvoidObject
        {
            Stretch = default,
            SpawnPosition = obstacle,
            Warning = Advice.Roadworks,
        };

        hazard.Initialize();
        Assert.True(obstacle.Active);
        hazard.Cleanup();
        // The event did not create this obstacle, so Cleanup only switches it off and does not
        // destroy it.
        Assert.True(obstacle is { IsAlive: true, Active: false });
    }

    /// <summary>
    /// The box reaches 2 m and 1.5 m to each side of its centre, since 0.5 is multiplied by 4 and
    /// by 3. On a picture of 1000 pixels for 10 m that makes 2 * 2 / 10 * 1000 = 400 wide and 300
    /// high. A least size of 10 changes nothing, while one of 600 replaces both.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 10, 400, 300)] // Straight ahead: no farther down than a little above the middle.
    [InlineData(0.5f, 600, 600, 600)]
    public void The_frame_around_a_box_keeps_its_least_size(float halfSize, float least, float width, float height)
    {
        // A picture 10 m wide and high, without perspective.
        var (corner, size) = MissionUtils.ToScreenSpace(
            Pose.At(new(5, 5, 0)),
            Vector3.Zero,
            new Vector3(halfSize * 4, halfSize * 3, 1),
            point => new Vector2(point.X, point.Y) / 10,
            new Vector2(1000),
            new Vector2(least),
            new Vector2(5000),
            new Padding(Top: 0, Bottom: 0, Left: 7, Right: 0)
        );

        // The left padding of 7 makes the frame wider, 407 and 607, and moves its corner to -7.
        // The corner is the same in both cases, so it does not depend on the size of the frame.
        Assert.Equal((width + 7, height, -7f, 50f), (MathF.Round(size.X), MathF.Round(size.Y), corner.X, MathF.Round(corner.Y)));
    }

    [Fact]
    public void A_lesson_s_name_for_developers_marks_what_is_special_about_it()
    {
        var plain = new MissionConfiguration { Id = 3, Place = 4 };
        var lent = plain with
        {
            TestDriveCarData = new() { CarId = "fell", CarHorsePower = 90 },
            RequiredCarCategory = CarCategory.Coupe,
        };

        // The number comes from Place, not from Id.
        Assert.Equal("Mission 4", plain.MissionName);
        Assert.Equal("Mission 4 ❓ 🎟️", lent.MissionName);
        Assert.Equal("Mission 4 🚐", (plain with { TrailerPrefabs = ["box"] }).MissionName);
    }

    [Fact]
    public void Lessons_are_found_by_number_and_go_on_without_a_trailer_that_does_not_exist()
    {
        using var game = new GameHost();
        // A real folder on disk, because Assets reads its content from files. Each run gets one of
        // its own.
        var content = Directory.CreateTempSubdirectory("movaria-lessons-");
        Write("lessons/scoring", "{}");
        Write("cars/trailers/box", "{}");
        // "box" has a file and "bux" has none, which is the trailer that the lesson must do
        // without.
        Write("lessons/town/Car/01-pull", """{ "id": 0, "name": "PULL", "trailers": ["box", "bux"] }""");
        var assets = new Assets(new GameOptions { ContentFolder = content.FullName }, new Log());
        Write("lessons/town/Van/01-parcels", """{ "id": 0 }""");
        Write("lessons/town/Van/02-letters", """{ "id": 1 }""");
        var catalog = new MissionsCatalog(assets);
        var lesson = catalog.GetMissionConfiguration(VehicleType.Car, "town", 0)!;
        var map = new MapLoadableMissions(catalog, "town");
        // Numbers count from 1. There is no lesson for a bus, so it gets the second one for vans.
        // Without a vehicle the lessons for cars are meant, and as there is just one, number 9
        // leads to it as well.
        string?[] found = [map.GetMission(1, VehicleType.Van), map.GetMission(2, VehicleType.Bus), map.GetMission(9)];
        string? none = new MapLoadableMissions(catalog, "desert").GetMission(1);
        // All that reads the folder has run by now. Deleted before the assertions, it does not
        // stay behind when one of them fails.
        content.Delete(recursive: true);

        Assert.Equal(["lessons/town/Van/01-parcels", "lessons/town/Van/02-letters", "lessons/town/Car/01-pull"], found);
        Assert.Null(none);
        Assert.Equal(["box"], lesson.TrailerPrefabs);
        // What was left out is listed under its own address, and the message names the lesson that
        // asked for it.
        Assert.Contains("01-pull", assets.LeftOut["cars/trailers/bux"].Message);

        void Write(string address, string json)
        {
            var file = new FileInfo(Path.Combine(content.FullName, $"{address}.json"));
            // WriteAllText does not create folders, so the whole path has to exist first.
            file.Directory!.Create();
            File.WriteAllText(file.FullName, json);
        }
    }

    [Fact]
    public void A_condition_holds_for_the_missions_it_is_aimed_at()
    {
        var (validator, data) = (new MissionsValidator(), new MissionDataPipeline());
        // Targets belong to a condition, so there is nothing to aim before the condition is added.
        Assert.False(validator.AddTargetMissionsForCondition<DisableMissions>(MissionType.Route));
        Assert.False(validator.GetTargetMissionsForCondition<DisableMissions>(out _));

        validator.AddCondition<DisableMissions>();
        // A condition without targets stops no mission.
        Assert.True(validator.CheckMission(MissionType.Route, data));
        Assert.True(validator.AddTargetMissionsForCondition<DisableMissions>(MissionType.Route));
        Assert.False(validator.CheckMission(MissionType.Route, data));
        Assert.True(validator.GetTargetMissionsForCondition<DisableMissions>(out var targets));
        Assert.Equal([MissionType.Route], targets);
        Assert.True(validator.RemoveTargetMissionsForCondition<DisableMissions>(MissionType.Route));
        Assert.True(validator.CheckMission(MissionType.Route, data));
        Assert.True(validator.RemoveCondition<DisableMissions>());
        // A second removal finds nothing and says so with false.
        Assert.False(validator.HasCondition<DisableMissions>() || validator.RemoveCondition<DisableMissions>());
    }

    /// <summary>
    /// The limit lies between the two distances. They are measured from the player's car along one
    /// axis, so the number given is the whole distance.
    /// </summary>
    [Theory]
    [InlineData(740, true)]
    [InlineData(760, false)]
    public void A_mission_may_begin_only_near_its_start(float metres, bool isNear)
    {
        using var game = new StartedGame(new ProvingGround());
        var car = LevelManager.Instance.PlayerCar!;
        var data = new MissionDataPipeline();
        data.SetData<VehicleController?>(MissionPipelineConstants.PLAYER_CAR, car);
        data.SetData(MissionPipelineConstants.START_AREA_POSITION, car.Transform.Position + Vector3.UnitX * metres);
        Assert.Equal(isNear, new MaxRangeCondition().Check(MissionType.Route, data));
        // Without a car and a start position the condition does not hold, and it does not throw
        // either.
        Assert.False(new MaxRangeCondition().Check(MissionType.Route, new()));
    }

    [Fact]
    public void A_mission_s_values_are_found_by_name_and_type_until_they_are_cleared()
    {
        var data = new MissionDataPipeline();
        data.SetData("speed", 50);
        data.SetData<string?>("car", null);
        // A value that was set to null still counts as there.
        Assert.True(data.HasData<int>("speed") && data.HasData<string?>("car"));
        // The type is part of the search: 50 was stored as an int and is not converted to a float.
        Assert.False(data.HasData<float>("speed"));
        data.ClearAllData();
        Assert.False(data.HasData<int>("speed") || data.GetData<string?>("car", out _));
    }

    [Fact]
    public void A_start_area_warms_up_within_its_activation_and_names_the_places_it_has()
    {
        using var game = StartedGame.InGarage();
        // Each node's listIndex equals its place in the array, so EndNode = 2 means nodes[2]
        // whichever of the two is looked at.
        WaypointNodePlay[] nodes =
        [
            .. Enumerable
                .Range(0, 3)
                .Select(i => new WaypointNodePlay
                {
                    listIndex = i,
                    worldPosition = Vector3.UnitX * i,
                    Lane = null!,
                }),
        ];
        game.Host.World.Create("Paths").Add(new PathFindingData { allWaypointNodesPlay = nodes });
        var place = game.Host.World.Create("Start");
        place.Add(EventLayout.Zone(width: 4, length: 8));
        // StartNode is not set, so its place must be missing from the mission's data below.
        var area = place.Add(new NodeArea { EndNode = 2 });

        area.Activate();
        // No frame has passed since Activate, so the warm-up step was started within that call.
        Assert.Equal("started", area.Preparation.Seen);
        Assert.Same(nodes[2], area.MissionData.GetDataOrDefault<WaypointNodePlay?>(MissionPipelineConstants.END_NODE, null));
        Assert.Null(area.MissionData.GetDataOrDefault<WaypointNodePlay?>(MissionPipelineConstants.START_NODE, null));

        // Switched off without a mission that was asked for here, it has to prepare anew.
        game.Host.World.Create("Missions").Add(new MissionManager());
        // Seen becomes "ended" here, so the "started" below can only come from a new start.
        area.Preparation.OnEnd();
        area.Deactivate();
        area.Activate();
        Assert.Equal("started", area.Preparation.Seen);
    }

    [Fact]
    public void An_area_to_stay_in_notices_the_player_on_foot_too()
    {
        using var game = StartedGame.InGarage();
        var told = new List<string>();
        var messenger = game.Host.Get<Messenger>();
        messenger.Subscribe(Topics.Mission.MISSION_AREA_ENTER, () => told.Add("enter"));
        messenger.Subscribe(Topics.Mission.MISSION_AREA_WARNING, () => told.Add("warning"));
        // Turned by 90 degrees, the length of the zone lies along x: it reaches from 95 to 105 in
        // x and from -1 to 1 in z. Thus 104 is inside, though it would be outside if the turn were
        // ignored.
        var place = game.Host.World.Create("Area", at: Pose.At(new(100, 0, 0), new(0, 90, 0)));
        place.Add(EventLayout.Zone(width: 2, length: 10));
        place.Add(new MissionArea());
        // The area finds someone on foot through LevelManager, so the walker has to be known
        // there.
        var walker = LevelManager.Instance.Walker = game.Host.World.Create("Walker");

        // In, out over the side (z = 2 is beyond 1), and in again: "enter", "warning", "enter".
        // The step after each move lets the area look.
        foreach (var at in (Vector3[])[new(104, 0, 0), new(104, 0, 2), new(98, 0, 0.5f)])
        {
            walker.Transform.Position = at;
            game.Host.Step(0.05f);
        }

        // Switched off, it tells nothing; switched on again, it finds him there.
        var area = place.Get<MissionArea>()!;
        area.Disable();
        Assert.Equal((false, false), (area.IsInTrigger, place.Active));
        place.Active = true;
        game.Host.Step(0.05f);
        Assert.Same(walker, area.ObjectInsideTrigger);
        // A walker who disappears counts as one who left, which gives the last "warning".
        walker.Destroy();
        game.Host.Step(0.05f);
        Assert.Equal(["enter", "warning", "enter", "enter", "warning"], told);
    }

    /// <summary>
    /// A start area with one warm-up step that the test can look at.
    /// </summary>
    private sealed class NodeArea : StartMissionAreaWithNodes
    {
        public Step Preparation { get; } = new();

        public override MissionType Type => MissionType.Route;

        protected override void OnCreated()
        {
            base.OnCreated();
            // Queued on creation, so that the step is there before the first Activate.
            WarmupSteps.Enqueue(Preparation);
        }
    }

    private sealed class FixedCarMission : GenericMissionTypeManager
    {
        /// <summary>
        /// The request in the test has to carry this same value for the mission to be found.
        /// </summary>
        public const MissionType Kind = (MissionType)7;

        public override MissionType MissionType => Kind;

        public override bool CanRespawnDuringMission => false;

        /// <summary>
        /// With one update to last, this step would succeed at once. The test no longer steps the
        /// host once the mission has begun, so it stays in the mission.
        /// </summary>
        protected override void OnCreated() => MissionSteps.Enqueue(new Step());
    }

    /// <summary>
    /// Keeps only the last call in Seen, so a test can tell a step that was skipped, started or
    /// ended from one that was never reached.
    /// </summary>
    private sealed class Step : MissionStep
    {
        /// <summary>
        /// Updates left until Result is given. Only StartStep fills it, so a step that was not
        /// started gives its Result at the first update.
        /// </summary>
        private int _left;

        public string Seen { get; private set; } = "";

        /// <summary>Updates.</summary>
        public int Lasts { get; init; } = 1;

        public StepStatus Result { get; init; } = StepStatus.Success;

        public override bool StartStep(MissionDataPipeline missionData)
        {
            (Seen, _left) = ("started", Lasts);
            return base.StartStep(missionData);
        }

        /// <summary>
        /// With Lasts = 2 the first update leaves 1 and says Running, the second leaves 0 and gives
        /// Result. Later updates go below zero and give Result again.
        /// </summary>
        public override StepStatus Update() => --_left > 0 ? StepStatus.Running : Result;

        public override void OnEnd() => Seen = "ended";

        public override void PrepareState() => Seen = "prepared";
    }

    /// <summary>
    /// Counts instead of setting a flag, so that a part that is restarted twice would be noticed.
    /// </summary>
    private sealed class Restartable : Component, IHotReload
    {
        public int Restarts { get; private set; }

        public void OnRestart() => Restarts++;
    }
}
