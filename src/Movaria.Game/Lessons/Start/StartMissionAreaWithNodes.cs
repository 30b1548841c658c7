using Movaria.Game.Lessons.Running;
using Movaria.Game.Navigation;
using static Movaria.Game.Lessons.Running.MissionPipelineConstants;

namespace Movaria.Game.Lessons.Start;

/// <summary>A start area that also names places of the road graph to its mission. Lessons have a route instead.</summary>
public abstract class StartMissionAreaWithNodes : StartMissionArea
{
    /// <summary>The id of a node; null for none.</summary>
    public int? StartNode { get; init; }

    public int? ParentNode { get; init; }

    public int? EndNode { get; init; }

    protected override MissionDataPipeline GetMissionData()
    {
        var data = base.GetMissionData();
        foreach (var (key, id) in ((string, int?)[])[(START_NODE, StartNode), (PARENT_NODE, ParentNode), (END_NODE, EndNode)])
        {
            if (id is { } node)
                data.SetData(key, PathFindingData.Instance.GetWaypointNode(node));
        }

        return data;
    }
}
