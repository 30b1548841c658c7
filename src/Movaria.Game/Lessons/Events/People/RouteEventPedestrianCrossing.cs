using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Rules;
using Movaria.People.Animation.Clips;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Events.People;

/// <summary>People wait at both kerbs and cross when the car comes. Who lets them all over is rewarded.</summary>
public sealed class RouteEventPedestrianCrossing : RouteEvent
{
    public const string PedestrianHit = "PEDESTRIAN_HIT";

    private const string pedestrianCrossingReason = "PEDESTRIAN_CROSSING";
    private const int MinCount = 3,
        MaxCount = 8;
    private const float MinWaitTime = 0.3f,
        MaxWaitTime = 2,
        MinWalkTime = 10,
        MaxWalkTime = 15,
        MinCrossSpeed = 0.8f,
        MaxCrossSpeed = 1.2f;
    private const float HalfWidth = 1.5f,
        BehindKerb = 0.7f,
        RunSpeed = 4.5f;

    private readonly List<CrossingObject> _crossingObjects = [];
    private bool _shouldReward;
    private bool _crossingStarted;

    public required CrosswalkStopper Stopper { get; init; }

    public override bool HappensOnce => true;

    public override Advice Hint => Advice.People;

    private static int pedestrianCrossingReward => RewardPenaltyManager.GetKey(nameof(pedestrianCrossingReward));

    private static int pedestrianHitPenalty => RewardPenaltyManager.GetKey(nameof(pedestrianHitPenalty));

    private Crossing Crossing => Stopper.Crossing;

    public override void Initialize()
    {
        int count = Chance.Of("crossing").Next(MinCount, MaxCount),
            firstLook = Chance.Of("crossing").Next(100);
        for (int i = 0; i < count; i++)
        {
            // Each has a strip of the crossing to himself.
            var (from, to) = Chance.Of("crossing").Next(2) == 0 ? (Crossing.Left, Crossing.Right) : (Crossing.Right, Crossing.Left);
            var aside = Transform.Forward * HalfWidth * (2f * i / (count - 1) - 1);
            SpawnFromAtoB(firstLook + i, from + aside, to + aside);
        }

        _shouldReward = true;
    }

    public override bool ProcessEvent()
    {
        if (!_crossingStarted)
        {
            _crossingStarted = true;
            Stopper.Activate();
            foreach (var person in _crossingObjects)
                person.Routine = StartRoutine(CrossStreet(person));
        }

        if (_crossingObjects.Exists(static person => !person.IsDone))
            return true;

        OnPassed();
        return false;
    }

    public override EventState OnPassed()
    {
        Log.Info($"MISSIONS: Completed process event.{_shouldReward}");
        if (_shouldReward)
            RewardAvoiding(pedestrianCrossingReward, pedestrianCrossingReason);
        return EventState.Done;
    }

    public override void OnEnterForbiddenArea(RouteEventForbiddenArea area)
    {
        _shouldReward = false;
        if (area.CustomReason != PedestrianHit)
            return;

        MissionManager.Instance.PenalizePlayerCredits(pedestrianHitPenalty, area.PenaltyReason);
        _crossingObjects.ForEach(person => person.Flees = true);
    }

    public override void Cleanup()
    {
        foreach (var person in _crossingObjects)
        {
            person.Routine?.Stop();
            person.Figure.Object.Destroy();
        }

        _crossingObjects.Clear();
        _crossingStarted = false;
        Stopper.Deactivate();
    }

    private static float Between(float least, float most) => float.Lerp(least, most, Chance.Of("crossing").NextSingle());

    private void SpawnFromAtoB(int look, Vector3 from, Vector3 to)
    {
        var way = Vector3.Normalize(to - from);
        var person = Object.AddChild("Pedestrian", person =>
        {
            person.Active = false;
            person.Transform.Pose = Pose.Facing(from - way * Between(BehindKerb, 2 * BehindKerb), way);
            person.Add(new Figure { Number = look, Movement = look % 3 == 0 ? Movement.LookAround : Movement.Idle });
            person.Add(new TriggerZone { Shape = EventLayout.Zone(0.5f, 0.5f).Shape, Moves = true });
            person.Add(new RouteEventForbiddenArea { PenaltyReason = PedestrianHit, CustomReason = PedestrianHit });
        });
        _crossingObjects.Add(new CrossingObject(person.GetRequired<Figure>(), from, to, way));
    }

    private IEnumerator<Wait> CrossStreet(CrossingObject person)
    {
        yield return Wait.Seconds(Between(MinWaitTime, MaxWaitTime));
        var (figure, place) = (person.Figure, person.Figure.Transform);
        float pace = Figure.WalkSpeed * Between(MinCrossSpeed, MaxCrossSpeed),
            end = Between(BehindKerb, 4 * BehindKerb);
        for (float past = float.MinValue; past < end; past = Vector3.Dot(place.Position - person.Destination, person.Way))
        {
            figure.Go(person.Flees ? Movement.Run : Movement.Walk, person.Way, person.Flees ? RunSpeed : pace);
            figure.IsOnPavement = past > 0 || Vector3.Dot(place.Position - person.Kerb, person.Way) < 0;
            if (past > 0)
                Arrive(person);
            yield return Wait.NextFrame();
        }

        Arrive(person);
        var along = Transform.Forward * (Chance.Of("crossing").Next(2) * 2 - 1);
        for (float left = Between(MinWalkTime, MaxWalkTime); figure.IsAlive; left -= Time.Delta)
        {
            figure.Go(Movement.Walk, along, pace);
            if (left < 0)
                figure.Leave();
            yield return Wait.NextFrame();
        }
    }

    // The traffic waits for the last one, whatever the player does meanwhile.
    private void Arrive(CrossingObject person)
    {
        if (person.IsDone)
            return;

        person.IsDone = true;
        if (_crossingObjects.TrueForAll(static other => other.IsDone))
            Stopper.Deactivate();
    }

    private sealed record CrossingObject(Figure Figure, Vector3 Kerb, Vector3 Destination, Vector3 Way)
    {
        public Routine? Routine { get; set; }
        public bool Flees { get; set; }
        public bool IsDone { get; set; }
    }
}
