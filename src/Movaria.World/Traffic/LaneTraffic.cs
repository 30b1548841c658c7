using Movaria.Roads.Network;

namespace Movaria.Traffic;

/// <summary>Everything that is on one lane at the moment.</summary>
internal sealed class LaneTraffic(Lane lane)
{
    public Lane Lane { get; } = lane;

    /// <summary>In order of travel, the rearmost first.</summary>
    public List<Vehicle> Vehicles { get; } = [];

    /// <summary>Cars that are still partly here while they change to a neighbouring lane.</summary>
    public List<Vehicle> Leaving { get; } = [];
    public List<LaneObstacle> Obstacles { get; } = [];

    /// <summary>For a jam of the shortest cars, so that no list grows in the middle of a drive.</summary>
    public void MakeRoom() => (Vehicles.Capacity, Leaving.Capacity, Obstacles.Capacity) = (2 + (int)(Lane.Length / 5), 4, 4);

    public void Insert(Vehicle vehicle)
    {
        var slot = 0;
        while (slot < Vehicles.Count && Vehicles[slot].Along < vehicle.Along)
            slot++;
        Vehicles.Insert(slot, vehicle);
        for (; slot < Vehicles.Count; slot++)
            Vehicles[slot].Slot = slot;
    }

    public void Remove(Vehicle vehicle)
    {
        var slot = Vehicles.IndexOf(vehicle);
        Vehicles.RemoveAt(slot);
        for (; slot < Vehicles.Count; slot++)
            Vehicles[slot].Slot = slot;
    }

    /// <summary>Where a car that is changing away stands, measured along this lane.</summary>
    public float AlongOf(Vehicle leaving) => leaving.Along * Lane.Length / leaving.Lane.Length;
}

/// <summary>The stretch of a lane that something foreign to the traffic covers: the player, a wreck, a closed lane.</summary>
public readonly record struct LaneObstacle(Obstacle Source, float Rear, float Front, float Speed);
