using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.Rules;

/// <summary>Knows which rules hold where the car is, and runs them in each step of a lesson.</summary>
public sealed class TrafficRulesManager : Manager<TrafficRulesManager>
{
    /// <summary>By then the zones that a car has jumped out of and into have all reported.</summary>
    private const int TicksOfAJump = 3;

    private readonly List<TrafficRule> _activeRules = [];

    /// <summary>Global rules, waiting while a zone of their class has the car.</summary>
    private readonly List<TrafficRule> _mutedRules = [];

    /// <summary>In their order: a zone that is left and entered between two ticks must end up active.</summary>
    private readonly List<(TrafficRule Rule, bool IsWanted)> _requests = [];
    private IExaminer? _examiner;
    private VehicleController? _car;
    private int _jumpTicksLeft;

    public bool IsProcessing { get; private set; }

    /// <summary>The car has just been put somewhere else, as by a respawn.</summary>
    public bool HasJumped => _jumpTicksLeft > 0;

    public IReadOnlyList<TrafficRule> ActiveRules => _activeRules;

    public void RegisterRule(TrafficRule rule) => Request(rule, isWanted: true);

    public void UnregisterRule(TrafficRule rule) => Request(rule, isWanted: false);

    public void StartProcessingRules()
    {
        StopProcessingRules(clearRules: false);
        IsProcessing = true;
        _examiner = World.Find<IExaminer>();
        _examiner.Alive?.OnMissionTick += ProcessTrafficRules;
    }

    public void StopProcessingRules(bool clearRules)
    {
        IsProcessing = false;
        _examiner.Alive?.OnMissionTick -= ProcessTrafficRules;
        if (!clearRules)
            return;

        _mutedRules.Clear();
        while (_activeRules is [.., var last])
            Remove(last);
        _requests.Clear();
    }

    public void ProcessTrafficRules()
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { } car)
            return;

        Watch(car);
        for (int i = 0; i < _requests.Count; i++)
        {
            if (_requests[i].IsWanted)
                RegisterRuleInternal(_requests[i].Rule);
            else
                UnregisterRuleInternal(_requests[i].Rule);
        }

        _requests.Clear();
        if (HasJumped)
            Settle();
        // A mistake may end the lesson, and with it the judging, in the middle of the round.
        for (int i = 0; i < _activeRules.Count && !HasJumped; i++)
            Run(_activeRules[i], static rule => rule.Process());
    }

    protected override void OnCreated()
    {
        if (Instance != this)
            Destroy();
    }

    protected override void OnStarted() => StartProcessingRules();

    protected override void OnDestroyed()
    {
        StopProcessingRules(clearRules: true);
        _car.Alive?.Teleported -= OnTeleported;
    }

    private static TrafficRule? FindOfClass(List<TrafficRule> rules, TrafficRule like)
    {
        foreach (var rule in rules)
        {
            if (rule.GetType() == like.GetType())
                return rule;
        }

        return null;
    }

    private void Request(TrafficRule rule, bool isWanted)
    {
        if (_requests.LastIndexOf((rule, isWanted)) <= _requests.LastIndexOf((rule, !isWanted)))
            _requests.Add((rule, isWanted));
    }

    private void Watch(VehicleController car)
    {
        if (_car == car)
            return;

        _car = car;
        car.Teleported += OnTeleported;
    }

    private void OnTeleported() => _jumpTicksLeft = TicksOfAJump;

    /// <summary>In the last tick of a jump all rules begin afresh.</summary>
    private void Settle()
    {
        for (int i = 0; i < _activeRules.Count && _jumpTicksLeft == 1; i++)
        {
            Run(_activeRules[i], static rule => rule.OnRuleRemove());
            Run(_activeRules[i], static rule => rule.OnRuleActivate());
        }

        _jumpTicksLeft--;
    }

    private void RegisterRuleInternal(TrafficRule rule)
    {
        if (FindOfClass(_activeRules, rule) is { } rival && rule.IsExclusive())
        {
            if (rival.Localized && !rule.Localized)
            {
                _mutedRules.Add(rule);
                return;
            }

            if (rule.Localized && !rival.Localized)
                _mutedRules.Add(rival);
            Remove(rival);
        }

        Activate(rule);
    }

    private void UnregisterRuleInternal(TrafficRule rule)
    {
        Remove(rule);
        _mutedRules.Remove(rule);
        if (FindOfClass(_activeRules, rule) is null && FindOfClass(_mutedRules, rule) is { } waiting)
        {
            _mutedRules.Remove(waiting);
            Activate(waiting);
        }
    }

    private void Activate(TrafficRule rule)
    {
        _activeRules.Add(rule);
        Run(rule, static rule => rule.OnRuleActivate());
    }

    private void Remove(TrafficRule rule)
    {
        if (_activeRules.Remove(rule))
            Run(rule, static rule => rule.OnRuleRemove());
    }

    /// <summary>An error in one rule stops no other, nor the lesson.</summary>
    private void Run(TrafficRule rule, Action<TrafficRule> hook)
    {
        try
        {
            hook(rule);
        }
        catch (Exception failure)
        {
            Log.Error(failure, $"The rule {rule} failed");
        }
    }
}
