using Movaria.Cars.Design;

namespace Movaria.Cars.Interior;

public enum CabinKind
{
    Everyday,
    Luxury,
    Sports,
    Classic,
    Van,
    Lorry,
    Bus,
}

/// <summary>What makes a kind of car feel like itself from the seat. The strings are materials.</summary>
/// <param name="Pad">The top of the dashboard.</param>
/// <param name="Lip">Its edge towards the driver.</param>
/// <param name="Fascia">The band below that.</param>
/// <param name="Hood">Around the instruments.</param>
/// <param name="WheelTilt">Degrees from upright.</param>
public sealed record CabinStyle(CabinKind Kind, string Pad, string Lip, string Fascia, string Hood, float WheelRadius, float WheelTilt)
{
    private const int ClassicUntil = 1990;

    public static CabinStyle Of(CarDesign car) =>
        (car.SoldAs?.ToLowerInvariant(), car.Category) switch
        {
            (_, "bus") => new(CabinKind.Bus, "DashBlue", "DashBlue", "DashGrey", "PlasticBlack", 0.24f, 44),
            (_, "truck") => new(CabinKind.Lorry, "Interior", "DashSand", "DashSand", "DashSand", 0.225f, 38),
            _ when car.Year < ClassicUntil => new(CabinKind.Classic, "BodyPaint", "BodyPaint", "Walnut", "Walnut", 0.195f, 24),
            (_, "van") or ("offroad", _) => new(CabinKind.Van, "DashGrey", "DashGrey", "PlasticBlack", "DashGrey", 0.188f, 31),
            ("vip", _) => new(CabinKind.Luxury, "Interior", "Seat", "Walnut", "Seat", 0.18f, 24),
            (_, "coupe" or "sports" or "super" or "hyper") => new(CabinKind.Sports, "Suede", "Seat", "Carbon", "Carbon", 0.172f, 20),
            _ => new(CabinKind.Everyday, "Interior", "Interior", "Seat", "Interior", 0.178f, 24),
        };

    public bool IsForWork => Kind is CabinKind.Van or CabinKind.Lorry or CabinKind.Bus;
}
