using Movaria.Traffic;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City.Traffic;

/// <summary>All that the game has of one car of the traffic: its picture, its body, and what is left of it after a crash.</summary>
internal sealed class StreetVehicle(ShownVehicle shown, TrafficBody body)
{
    public ShownVehicle Shown => shown;

    public TrafficBody Body => body;

    /// <summary>Only near the player.</summary>
    public bool IsSolid => body.Object.Active;

    /// <summary>What the others steer around once it has crashed.</summary>
    public Obstacle Wreck { get; } = new() { Length = shown.Car.Type.Length, Width = shown.Car.Type.Width };

    public TowingAway Towing { get; } = new();

    /// <summary>Out of sight and out of the way, and as good as new.</summary>
    public void PutAway()
    {
        body.Object.Active = false;
        shown.Hide();
        shown.Dissolve(left: 1, eye: default);
        Towing.Forget();
    }
}
