using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>A tram's round: lanes and turns in their order, and the whole way as one curve.</summary>
public sealed record TramLine(IReadOnlyList<Lane> Lanes, Curve Track, IReadOnlyList<LanePoint> Stops)
{
    /// <summary>Where each lane begins along the round.</summary>
    private readonly float[] _starts = [.. Lanes.Select((_, i) => Lanes.Take(i).Sum(lane => lane.Length))];

    public float Length { get; } = Lanes.Sum(lane => lane.Length);

    /// <summary>The turn that the line takes at a lane's end.</summary>
    public TurnLane TurnFrom(Lane lane) => (TurnLane)Lanes[(IndexOf(lane) + 1) % Lanes.Count];

    /// <summary>The distance along the round.</summary>
    public float PlaceOf(Lane lane, float along) => _starts[IndexOf(lane)] + along;

    /// <summary>A place on the rails, however many rounds ahead or behind.</summary>
    public Vector3 At(float place)
    {
        place %= Length;
        // The one curve leaves out the points that two lanes share, so it is a little shorter than their sum.
        return Track.At((place < 0 ? place + Length : place) * Track.Length / Length);
    }

    private int IndexOf(Lane lane)
    {
        for (var i = 0; i < Lanes.Count; i++)
            if (Lanes[i] == lane)
                return i;
        throw new ArgumentException($"The tram doesn't run on {lane}.");
    }
}
