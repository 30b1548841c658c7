using Movaria.City.Buildings;
using Movaria.Physics.Bodies;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Traffic;

namespace Movaria.City.Plan;

/// <summary>Two lanes for races from a standing start, to the right of a street and free of traffic: flat, straight, with room to brake.</summary>
public sealed class DragStrip
{
    public const float Length = 400,
        Behind = 24,
        RunOut = 135,
        LaneWidth = 5,
        HalfWidth = 8.5f,
        DriveWidth = 9;

    /// <summary>Metres of green beside it.</summary>
    public const float Gap = 9;

    /// <summary>From the back of the pavement to the edge of the strip.</summary>
    private readonly float _toStreet;

    /// <summary>On the start line between the two lanes, looking down the strip.</summary>
    public Frame Frame { get; }

    /// <summary>From the kerb to the back of the pavement.</summary>
    public float Pavement { get; }

    /// <summary>Where the two cars wait for the light.</summary>
    public IReadOnlyList<Pose> Starts { get; }

    /// <summary>Whether the drive leads here from the street, and not from another strip.</summary>
    public bool IsAtStreet => _toStreet == Gap;

    /// <summary>Where the drive leaves the pavement; strips in a row share it.</summary>
    public Vector3 Entrance => Frame.At(-HalfWidth - _toStreet, 0, DriveWidth / 2 - Behind);

    public Footprint Plot => Footprint.Box(Frame, -HalfWidth - Gap, HalfWidth, -Behind, Length + RunOut);

    /// <param name="row">How many other strips lie between this one and the street.</param>
    public DragStrip(RoadsidePlace place, RoadShape road, int row)
    {
        var side = place.Side == Side.Right ? 1 : -1;
        var along = road.Length * place.At;
        Pavement = road.Kind.Pavement;
        _toStreet = Gap + row * (Gap + 2 * HalfWidth);
        Frame = new Frame(road.Place(along, road.Back(side) + side * (_toStreet + HalfWidth)), road.Direction(along) * side);
        Starts = [Stand(-LaneWidth / 2), Stand(LaneWidth / 2)];

        Pose Stand(float x) => new(Frame.At(x, 0, -3), Quaternion.CreateFromRotationMatrix(new VehiclePose(Frame.At(x, 0, -3), Frame.Ahead).Matrix));
    }

    /// <summary>True in front of the drive, where neither trees nor parked cars may stand.</summary>
    public bool IsDrive(Vector3 p)
    {
        var q = p - Frame.Origin;
        return Vector3.Dot(q, Frame.Ahead) is > -Behind - 2 and < -Behind + DriveWidth + 2
            && Vector3.Dot(q, Frame.Right) is < 0 and var aside
            && aside > -HalfWidth - _toStreet - Pavement - 12;
    }

    public bool Contains(Vector2 p, float margin)
    {
        var q = Ground.Up(p) - Frame.Origin;
        return Vector3.Dot(q, Frame.Right) is var aside
            && aside > -HalfWidth - Gap - margin
            && aside < HalfWidth + margin
            && Vector3.Dot(q, Frame.Ahead) is var along
            && along > -Behind - margin
            && along < Length + RunOut + margin;
    }
}
