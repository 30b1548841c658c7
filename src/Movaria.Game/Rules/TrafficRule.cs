using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.Rules;

/// <summary>A <see cref="TrafficRule"/> that holds everywhere in every lesson. It is found by being there.</summary>
public interface IGlobalRule;

/// <summary>
/// One thing that the driver is judged by. On an object with a <see cref="TriggerZone"/> it is active while the car
/// is inside; without one, for the whole lesson.
/// </summary>
public abstract class TrafficRule : Component, IRewardPenaltyCapable
{
    private bool _isVisited;
    private bool? _isExclusive;

    public bool Localized { get; private set; }

    /// <summary>There is one whenever a rule is activated or processed.</summary>
    protected static VehicleController Car => LevelManager.Instance.PlayerCar!;

    /// <summary>False while rules end or begin because judging stops or the car is put elsewhere: that is nobody's driving.</summary>
    protected static bool IsJudging => TrafficRulesManager.InstanceOrNull is { IsProcessing: true, HasJumped: false };

    private static IExaminer? Examiner => GameHost.Current.World.Find<IExaminer>();

    /// <summary>Whether it takes the place of other active rules of its class.</summary>
    public bool IsExclusive() => _isExclusive ??= GetType().IsDefined(typeof(ExclusiveRuleAttribute), inherit: true);

    /// <summary>Once in each fixed step while it is active.</summary>
    public virtual void Process() { }

    public virtual void OnRuleActivate() { }

    public virtual void OnRuleRemove() { }

    /// <summary>Asked while the car is in the zone, until it says yes: a sign means nothing to those who see its back.</summary>
    protected virtual bool Concerns(VehicleController car) => true;

    protected static void Reward(Verdict verdict) => Examiner?.RewardPlayerCredits(verdict.Id, verdict.Reason);

    /// <returns>False if it didn't count, as right after another verdict of its category.</returns>
    protected static bool Penalize(Verdict verdict) => Examiner?.PenalizePlayerCredits(verdict.Id, verdict.Reason) == true;

    protected static Vector3 NoseOf(VehicleController car) => car.Transform.ToWorld(Vector3.UnitZ * car.Design.Size.NoseZ);

    /// <summary>The cosine between the car's heading and that of this rule's object.</summary>
    protected float Facing(VehicleController car) => Vector3.Dot(car.Transform.Forward, Transform.Forward);

    protected override void OnCreated()
    {
        if (Object.Get<TriggerZone>() is not { } zone)
            return;

        Localized = true;
        zone.Entered += OnStayed;
        zone.Stayed += OnStayed;
        zone.Exited += OnExited;
    }

    protected override void OnStarted()
    {
        if (!Localized)
            TrafficRulesManager.InstanceOrNull?.RegisterRule(this);
    }

    private void OnStayed(SceneObject visitor)
    {
        if (_isVisited || visitor.Tag != Tag.Vehicle || visitor.Get<VehicleController>() is not { } car || !Concerns(car))
            return;

        _isVisited = true;
        TrafficRulesManager.InstanceOrNull?.RegisterRule(this);
    }

    private void OnExited(SceneObject visitor)
    {
        if (!_isVisited || visitor.Tag != Tag.Vehicle)
            return;

        _isVisited = false;
        TrafficRulesManager.InstanceOrNull?.UnregisterRule(this);
    }

    [AttributeUsage(AttributeTargets.Class)]
    public sealed class ExclusiveRuleAttribute : Attribute;
}
