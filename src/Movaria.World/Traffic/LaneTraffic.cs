using Movaria.Roads.Network;
using Movaria.Traffic.Obstacles;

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

    /// <summary>Its level crossing is closed.</summary>
    public bool IsRailwayClosed { get; set; }

    /// <summary>The player, while he signals from a neighbouring lane that he wants to come over.</summary>
    public LaneObstacle? Asking { get; set; }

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

    /// <summary>The nearest thing ahead of a car that isn't in the lane's row: an obstacle, or a car that is changing away.</summary>
    /// <param name="along">Where on this lane the car's nose is.</param>
    public (float Gap, float Speed, bool IsPlayer)? IntruderAhead(Vehicle vehicle, float along)
    {
        var (rear, speed, isPlayer) = (float.MaxValue, 0f, false);
        foreach (var leaving in Leaving)
            if (AlongOf(leaving) is var nose && nose > along && nose - leaving.Length < rear)
                (rear, speed) = (nose - leaving.Length, leaving.Speed);
        foreach (var obstacle in Obstacles)
        {
            var limit = obstacle.Rear - obstacle.RoomFor(vehicle);
            // What stands askew beside the nose may still be hit by the flank.
            var isAhead = obstacle.Front > (obstacle.IsConfronting ? along - 1 : along);
            bool isTooLate = obstacle.Source.IsExpected && limit - along < vehicle.StoppingDistance;
            if (isAhead && !isTooLate && limit < rear && obstacle.Source != vehicle.Detour?.Around && obstacle.Blocks(vehicle))
                (rear, speed, isPlayer) = (limit, obstacle.Speed, obstacle.Source.IsPlayer);
        }
        return rear < float.MaxValue ? (rear - along, speed, isPlayer) : null;
    }

    /// <summary>Where a car that is changing away stands, measured along this lane.</summary>
    public float AlongOf(Vehicle leaving) => Lane.Abreast(leaving.Lane, leaving.Along);
}
