using Movaria.Game.City;
using Movaria.Rendering.Scene;

namespace Movaria.Game.Towing;

/// <summary>A car of the map's streets on a car carrier. It is only seen: the carrier has its weight.</summary>
internal sealed class CarriedCar : Placed
{
    private DrawnObject? _shown;

    public string? TowedCar { get; init; }

    protected override void OnCreated()
    {
        if (CityMap.InstanceOrNull is not { Fleet: var fleet })
            return;

        var variations = fleet.Types.Where(type => !type.NeedsRoom && type.Length < 4.9f).Select(type => fleet[type.Name]).ToList();
        if (variations.Count == 0)
            return;

        var chance = Chance.Of("carried car");
        var car = variations.Find(car => car.Design.Id == TowedCar) ?? variations[chance.Next(variations.Count)];
        _shown = fleet.Add(car, Transform.Matrix, chance.NextSingle());
    }

    protected override void OnMoved() => _shown?.Transform = Transform.Matrix;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _shown?.Visible = true;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _shown?.Visible = false;
    }

    protected override void OnDestroyed() => _shown?.Remove();
}
