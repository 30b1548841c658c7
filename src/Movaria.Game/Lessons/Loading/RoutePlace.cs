using System.Text.Json.Serialization;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Loading;

/// <summary>The part of a lesson's file that says where it leads.</summary>
public sealed record LessonPlan
{
    /// <summary>The first place is the start; the last has the event that ends the lesson.</summary>
    public RoutePlace[] Route { get; init; } = [];
}

/// <summary>A place as one would tell it to a driver: on this street, coming from that one, towards the next.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record RoutePlace
{
    public required string On { get; init; }

    /// <summary>A street that meets it where the block begins.</summary>
    public required string From { get; init; }

    /// <summary>A street that meets it where the block ends.</summary>
    public required string To { get; init; }

    /// <summary>Metres into the block, or if negative before its end. Without them, the middle.</summary>
    public float? At { get; init; }

    /// <summary>0 is the lane at the kerb.</summary>
    public int Lane { get; init; }

    /// <summary>The kind of an <see cref="EventLayout"/>.</summary>
    public string? Event { get; init; }

    /// <summary>What the instructor teaches in this block: the text <c>TIP_</c> and this.</summary>
    public string? Tip { get; init; }

    public string? TipKey => Tip is null ? null : $"TIP_{Tip}";

    /// <exception cref="InvalidDataException">The words fit no lane, or several.</exception>
    public (Lane Lane, float Along) Find(RoadNetwork network)
    {
        var lanes = network
            .Lanes.Where(lane =>
                lane.Road?.Description.Name == On && lane.Index == Lane && lane.Ring is null && Meets(lane.Start, From) && Meets(lane.End, To)
            )
            .ToList();
        if (lanes is not [var found])
            throw new InvalidDataException($"{this}: {lanes.Count} lanes fit");

        float along = At switch
        {
            null => found.Length / 2,
            < 0 => found.Length + At.Value,
            _ => At.Value,
        };
        return along >= 0 && along <= found.Length
            ? (found, along)
            : throw new InvalidDataException($"{this}: the lane is only {found.Length:0} m long");

        // A roundabout is several junctions, but one place.
        bool Meets(Junction? junction, string street) =>
            network.Junctions.Any(other =>
                (other == junction || junction?.Roundabout is { } ring && other.Roundabout == ring)
                && other.Arms.Exists(arm => arm.Road.Description.Name == street)
            );
    }

    public override string ToString() => $"{On} from {From} to {To}";
}
