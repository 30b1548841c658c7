using Movaria.Roads.Description;

namespace Movaria.Roads.Checks;

/// <summary>Finds names in a description that stand for nothing, or for two things. No network can be built from those.</summary>
public static class DescriptionCheck
{
    public static IEnumerable<string> FindFaults(MapDescription map)
    {
        var (nodes, roads) = (map.Nodes.CountBy(node => node.Id).ToDictionary(), map.Roads.CountBy(road => road.Id).ToDictionary());
        foreach (var (id, _) in nodes.Where(node => node.Value > 1))
            yield return $"node '{id}': there is another of that name";
        foreach (var (id, _) in roads.Where(road => road.Value > 1))
            yield return $"road '{id}': there is another of that name";
        foreach (var road in map.Roads)
        {
            foreach (var end in new[] { road.From, road.To }.Where(end => !nodes.ContainsKey(end)))
                yield return $"road '{road.Id}': ends at node '{end}', which does not exist";
            if (!map.Kinds.ContainsKey(road.Kind))
                yield return $"road '{road.Id}': is of kind '{road.Kind}', which does not exist";
        }
        foreach (var service in map.Services.Where(service => !roads.ContainsKey(service.Road)))
            yield return $"service '{service.Name}': lies on road '{service.Road}', which does not exist";
        foreach (var (index, start) in map.Starts.Index().Where(start => !roads.ContainsKey(start.Item.Road)))
            yield return $"start {index + 1}: lies on road '{start.Road}', which does not exist";
    }
}
