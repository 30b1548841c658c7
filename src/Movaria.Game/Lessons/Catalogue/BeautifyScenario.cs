using System.Text.Json.Serialization;
using Movaria.City.Surfaces;
using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Catalogue;

/// <summary>Ornaments of a lesson that some of the quality levels show.</summary>
public sealed record BeautifyScenario
{
    [JsonPropertyName("quality")]
    public IReadOnlyList<int> CompatibleQualityLevels { get; init; } = [];

    [JsonPropertyName("props")]
    public IReadOnlyList<Decoration> BeautifyScenarios { get; init; } = [];

    public bool IsCompatibleWithQualityLevel(int level) => CompatibleQualityLevels.Contains(level);
}

/// <summary>One ornament on the pavement to the right of a route.</summary>
/// <param name="Template">Its template's address.</param>
/// <param name="After">Metres from the start, or if negative before the end.</param>
public sealed record Decoration(string Template, float After)
{
    private const float BehindKerb = 0.7f;

    public Pose On(LessonRoute route)
    {
        float metres = After < 0 ? route.Length + After : After;
        var node = route.Nodes[Math.Max(0, route.Metres.Index().TakeWhile(node => node.Item <= metres).Count() - 1)];
        var lane = node.Lane;
        float kerb = lane.Road is { Kind: var kind } ? kind.LaneWidth * (lane.Index + 0.5f) + kind.Margin : 2;
        var pose = Pose.Facing(node.worldPosition, node.Direction);
        return pose with { Position = pose.ToWorld(new Vector3(kerb + BehindKerb, StreetSurface.KerbHeight, 0)) };
    }
}
