namespace Movaria.Game.Menus.Maps;

/// <summary>What a car must have to be driven on a map.</summary>
public sealed record MapRestrictionsData(string Name, int MinimumCarTier, int MinimumCarHorsePower);

/// <summary>A service that says what each map asks of a car. Without one all cars may go everywhere.</summary>
public interface IMapRestrictions
{
    MapRestrictionsData? GetMapRestriction(string mapName);
}
