using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Physics.Bodies;
using Movaria.Plays.Driving;

namespace Movaria.Game.Tests.Rules;

public sealed class TrafficRulesManagerTests : IDisposable
{
    private readonly StartedGame _game = new(new ProvingGround());
    private readonly TrafficRulesManager _manager;
    private readonly List<string> _heard = [];
    private readonly Probe _global;

    public TrafficRulesManagerTests()
    {
        _manager = _game.Host.World.Create("Rules").Add(new TrafficRulesManager());
        _global = _game.Host.World.Create("global").Add(new Probe(_heard));
        Tick();
        _heard.Clear();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TheGlobalRuleComesBackOnlyWhenNoZoneOfItsClassIsActive()
    {
        var (first, second) = (Zone("first"), Zone("second"));
        Tick(() => _manager.RegisterRule(first));
        Tick(() => _manager.RegisterRule(second));
        Tick(() => _manager.UnregisterRule(first));
        Assert.Equal([second], _manager.ActiveRules);

        Tick(() => _manager.UnregisterRule(second));
        Assert.Equal(["-global", "+first", "-first", "+second", "-second", "+global"], _heard);
    }

    [Fact]
    public void AZoneThatIsLeftAndEnteredBetweenTwoTicksIsActive()
    {
        var zone = Zone("zone");
        Tick(() => _manager.RegisterRule(zone));
        _manager.UnregisterRule(zone);
        _manager.RegisterRule(zone);
        _manager.RegisterRule(zone);
        Tick();

        Assert.Equal(["-global", "+zone", "-zone", "+global", "-global", "+zone"], _heard);
    }

    [Fact]
    public void AJumpIntoAZoneIsNotJudgedAndBeginsTheRuleAfresh()
    {
        var zone = Zone("zone");
        LevelManager.Instance.PlayerCar!.Teleport(zone.Transform.Pose);
        for (int tick = 0; tick < 4; tick++)
            Tick();

        Assert.Equal([zone], _manager.ActiveRules);
        Assert.Equal(["-global unjudged", "+zone unjudged", "-zone unjudged", "+zone unjudged"], _heard);
        Assert.Equal(2, zone.Ticks);
    }

    [Fact]
    public void StoppingJudgesNothingAndKeepsTheRulesUnlessToldToClear()
    {
        _manager.StopProcessingRules(clearRules: false);
        Assert.Equal([_global], _manager.ActiveRules);

        _manager.StopProcessingRules(clearRules: true);
        Assert.Empty(_manager.ActiveRules);
        Assert.Equal(["-global unjudged"], _heard);
    }

    [Fact]
    public void AnErrorInOneRuleStopsNoOther()
    {
        _game.Host.World.Create("Broken").Add(new Broken());
        Tick();
        _global.Ticks = 0;
        Tick(() => _manager.RegisterRule(_global));

        Assert.Equal(1, _global.Ticks);
        Assert.NotEmpty(_game.Complaints);
    }

    [Fact]
    public void EveryVerdictHasItsAmountAndItsText()
    {
        var strings = _game.Host.Get<Strings>();
        Assert.NotEmpty(Verdict.FindAll());
        Assert.All(Verdict.FindAll(), verdict => Assert.Equal(verdict.Key, RewardPenaltyManager.GetPenaltyStringId(verdict.Id)));
        Assert.All(Verdict.FindAll(), verdict => Assert.DoesNotContain(verdict.Reason, strings.Get(verdict.Reason)));
        Assert.Equal((-1, ""), (RewardPenaltyManager.GetKey("unheardOf"), RewardPenaltyManager.GetPenaltyStringId(-1)));
    }

    [Fact]
    public void ARelaxedAreaWaivesOnlyItsKeysOnlyInsideAndOnlyWhileEnabled()
    {
        var area = _game.Host.World.Create("Area").Add(new RelaxedArea { Size = new(10), RelaxedPenaltiesIds = ["wrongWayPenalty"] });
        Assert.True(RelaxedAreasManager.IsPenaltyRelaxed("wrongWayPenalty", new(4)));
        Assert.False(RelaxedAreasManager.IsPenaltyRelaxed("wrongWayPenalty", new(0, 0, -6)));
        Assert.False(RelaxedAreasManager.IsPenaltyRelaxed("redLightPenalty", new(4)));

        area.Enabled = false;
        Assert.False(RelaxedAreasManager.IsPenaltyRelaxed("wrongWayPenalty", new(4)));
    }

    private Probe Zone(string name)
    {
        var zone = _game.Host.World.Create(name, zone => zone.Transform.Position = new(0, 0, 100));
        zone.Add(new TriggerZone { Shape = new BoxCollider(new(10)) });
        return zone.Add(new Probe(_heard));
    }

    private void Tick(Action? before = null)
    {
        before?.Invoke();
        _game.Host.Step(0.02f);
        _manager.ProcessTrafficRules();
    }

    [ExclusiveRule]
    private sealed class Probe(List<string> heard) : TrafficRule
    {
        public int Ticks { get; set; }

        public override void Process() => Ticks++;

        public override void OnRuleActivate() => Tell('+');

        public override void OnRuleRemove() => Tell('-');

        private void Tell(char sign) => heard.Add($"{sign}{Object.Name}{(IsJudging ? "" : " unjudged")}");
    }

    private sealed class Broken : TrafficRule
    {
        public override void Process() => throw new InvalidOperationException();
    }
}
