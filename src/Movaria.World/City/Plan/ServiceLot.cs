using Movaria.City.Buildings;
using Movaria.City.Surfaces;
using Movaria.Roads.Description;

namespace Movaria.City.Plan;

/// <summary>The plot of a fuel station, charging place, repair shop or car wash, and the place where a car is served.</summary>
public sealed class ServiceLot
{
    public const float Width = 38,
        Depth = 30,
        Drive = 12.5f,
        DriveWidth = 7;

    public ServicePlace Place { get; }

    /// <summary>Origin at the back of the pavement, looking into the plot.</summary>
    public Frame Frame { get; }

    /// <summary>From the kerb to the back of the pavement.</summary>
    public float Pavement { get; }

    /// <summary>Height of the road beside it.</summary>
    public float Level { get; }

    /// <summary>Beside a country road, which has no kerb: the plot is as high as the road.</summary>
    public bool IsInOpenLand { get; }

    /// <summary>Rise of the road beside it towards the right of the plot, in metres a metre.</summary>
    public float Slope { get; }
    public Footprint Plot => Footprint.Box(Frame, -Width / 2, Width / 2, .2f, Depth);

    /// <summary>Where the car stands to be served, and its heading.</summary>
    public (Vector3 Position, Vector3 Heading) Bay { get; }

    public ServiceLot(ServicePlace place, RoadShape road)
    {
        Place = place;
        var side = place.Side == Side.Right ? 1 : -1;
        var along = road.Length * place.At;
        var d = road.Direction(along) * side;
        (Pavement, IsInOpenLand) = (road.Kind.Pavement, road.Kind.IsOpen);
        var edge = road.Place(along, road.Back(side));
        Level = edge.Y;
        Slope = (road.Axis.AtExtended(along - side * Width / 2).Y - road.Axis.AtExtended(along + side * Width / 2).Y) / Width;
        // What stands on it is built for a place that is as high as the pavement.
        Frame = new Frame(IsInOpenLand ? edge - Vector3.UnitY * StreetSurface.KerbHeight : edge, new Vector2(d.Y, -d.X));
        // Cars drive through along the street, except into the repair shop.
        Bay = place.Kind switch
        {
            ServiceKind.Repair => (Frame.At(-6, 0, 17), Frame.Ahead),
            ServiceKind.Wash => (Frame.At(0, 0, 15), -Frame.Right),
            // In the lane that leads past both pump islands.
            ServiceKind.Fuel => (Frame.At(0, 0, 8.4f), -Frame.Right),
            ServiceKind.Sale => (SaleBay(0), Frame.Ahead),
            _ => (Frame.At(0, 0, 11), -Frame.Right),
        };
    }

    /// <summary>One of eight places for a car on offer, in a sale zone.</summary>
    public Vector3 SaleBay(int number) => Frame.At(-15 + number % 4 * 10, 0, number < 4 ? 9.5f : 22.5f);

    public bool Contains(Vector2 p, float margin = 0)
    {
        var q = new Vector3(p.X, 0, p.Y) - Frame.Origin;
        return MathF.Abs(Vector3.Dot(q, Frame.Right)) < Width / 2 + margin
            && Vector3.Dot(q, Frame.Ahead) is var deep
            && deep > -margin
            && deep < Depth + margin;
    }

    /// <summary>True in front of a drive, where neither trees nor parked cars may stand.</summary>
    public bool IsDrive(Vector3 p)
    {
        var q = p - Frame.Origin;
        return Vector3.Dot(q, Frame.Ahead) is > -12 and < 2 && MathF.Abs(MathF.Abs(Vector3.Dot(q, Frame.Right)) - Drive) < DriveWidth / 2 + 1.5f;
    }
}
