using Movaria.Game.Navigation;
using Movaria.Game.Rules;
using Movaria.Game.Tests.City;
using Movaria.Roads.Network;

namespace Movaria.Game.Tests.Navigation;

public sealed class TurnHintTests
{
    [Fact]
    public void The_ways_onto_a_motorway_and_off_it_are_shown_as_such_until_they_have_begun()
    {
        using var street = new Street();
        var turns = street.Map.Network.Lanes.OfType<TurnLane>().ToList();
        var hint = new TurnHint(street.Host.Get<Strings>());
        foreach (
            var (turn, symbol) in (ReadOnlySpan<(TurnLane, Symbol)>)
                [(turns.First(turn => turn.JoinsMotorway), Symbol.Highway), (turns.First(turn => turn.LeavesMotorway), Symbol.ArrowTopRight)]
        )
        {
            var before = PointsOn(turn.From);
            var line = new GPSLineRenderer { Points = [.. before, .. PointsOn(turn), .. PointsOn(turn.To)] };
            Assert.Equal(symbol, Shown(line));
            line.StartPoint = before.Count;
            Assert.Equal(Symbol.FlagCheckered, Shown(line));
        }

        Symbol Shown(GPSLineRenderer line)
        {
            hint.Show(line);
            return hint.Children[0].Children.OfType<Icon>().Single().Kind;
        }
    }

    private static List<Vector3> PointsOn(Lane lane) =>
        [
            .. PathFindingData
                .Instance.allWaypointNodesPlay.Where(node => node.Lane == lane)
                .OrderBy(node => node.Along)
                .Select(node => node.worldPosition),
        ];
}
