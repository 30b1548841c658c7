using Movaria.Game.Rules.Indicators;
using Movaria.Game.Rules.Motorway;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules;

/// <summary>The rules that depend on where the driver is meant to go: turns, merges and exits.</summary>
public static class RouteZones
{
    public static void Furnish(SceneObject parent, IEnumerable<Lane> route)
    {
        foreach (var turn in route.OfType<TurnLane>().Distinct().Where(turn => turn.Junction.Arms.Count > 2))
        {
            if (turn.LeavesMotorway)
                HighwayExitRule.LayOver(parent, turn);
            else if (turn.JoinsMotorway)
                HighwayEnterRule.LayOver(parent, turn);
            else if (!turn.IsOnMotorway)
                BlinkerUsageRule.LayOver(parent, turn);
        }
    }
}
