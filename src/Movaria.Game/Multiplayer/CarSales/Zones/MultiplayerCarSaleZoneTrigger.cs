using Movaria.City;
using Movaria.City.Plan;
using Movaria.Game.City;
using Movaria.Game.Navigation;
using Movaria.Game.States;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Multiplayer.CarSales.Zones;

/// <summary>Knows all places where cars may be offered. A car may stand in two of them at once.</summary>
internal sealed class MultiplayerCarSaleZoneTracker
{
    private readonly List<TriggerZone> _zones = [];

    /// <summary>Why the last car that was in a zone is no longer in it.</summary>
    public string LeftBecause { get; private set; } = "listed car left sale zone";

    public void Register(TriggerZone zone)
    {
        _zones.Add(zone);
        // A zone that is switched off tells of it before it is taken from the list.
        zone.Exited += _ =>
            LeftBecause =
                zone.IsDestroyed || zone.Object.IsDestroyed ? "sale zone destroyed"
                : !zone.ActiveAndEnabled ? "sale zone disabled"
                : "listed car left sale zone";
    }

    public void Unregister(TriggerZone zone) => _zones.Remove(zone);

    public bool IsInSaleZone(SceneObject? car)
    {
        foreach (var zone in _zones)
        {
            for (int i = 0; i < zone.Inside.Count; i++)
            {
                if (zone.Inside[i] == car)
                    return true;
            }
        }

        return false;
    }
}

/// <summary>A place where cars may be offered, marked on the maps.</summary>
internal sealed class MultiplayerCarSaleZoneTrigger : Component
{
    [Inject]
    private MultiplayerCarSaleZoneTracker _tracker;

    private TriggerZone _zone = null!;

    protected override void OnEnabled() => _tracker.Register(_zone = Object.GetRequired<TriggerZone>());

    protected override void OnDisabled() => _tracker.Unregister(_zone);
}

internal sealed class SaleZoneFitting : MapFitting
{
    /// <summary>Also for a bus.</summary>
    private const float Height = 4;

    public override MapPart Prepare(GeneratedCity city) => new("Sale zones", root => Furnish(root, city.Places.SaleZones));

    private static void Furnish(SceneObject root, IReadOnlyList<ServiceLot> lots)
    {
        // Nobody buys anything in a lesson.
        if (GameStateManager.Mode is not SessionGameState)
            return;

        foreach (var lot in lots)
        {
            var zone = root.AddChild("Sale zone");
            zone.Transform.Pose = Pose.Facing(lot.Frame.At(0, Height / 2, ServiceLot.Depth / 2), lot.Frame.Ahead);
            zone.Add(new TriggerZone { Shape = new BoxCollider(new Vector3(ServiceLot.Width, Height + 2, ServiceLot.Depth)) });
            zone.Add(new MultiplayerCarSaleZoneTrigger());
            zone.Add(
                new NavigationElement
                {
                    Symbol = Symbol.CarKey,
                    Colour = Palette.Go,
                    LegendKey = "MAP_SALE",
                }
            );
        }
    }
}
