namespace Movaria.City.Buildings;

/// <summary>Ground for one house in a closed row. Its first side faces a street, at a corner the second one too.</summary>
internal readonly record struct Lot(Footprint Site, bool IsCorner, int Seed)
{
    public int StreetSides => IsCorner ? 2 : 1;

    public bool IsParty(int side) => IsCorner ? side >= 2 : side % 2 == 1;
}
