using Movaria.Physics.Bodies;
using Movaria.Traffic;

namespace Movaria.Game.City.Rails;

/// <summary>Feels what is right in front of a tram of several cars, and halts them all until a second after it is gone.</summary>
internal sealed class TramCollider : Component
{
    private const float Depth = 0.8f,
        SecondsToWait = 1;

    private float _timer;

    public required Vehicle Vehicle { get; init; }

    public static void AddTo(SceneObject front, Vehicle vehicle) => front.AddChild("Feeler", feeler =>
        {
            feeler.Transform.LocalPosition = new Vector3(0, 1, vehicle.Type.CarLength / 2 + Depth / 2 + 0.1f);
            feeler.Add(
                new TriggerZone
                {
                    Shape = new BoxCollider(new Vector3(vehicle.Type.Width, 1.2f, Depth)),
                    // A bin that has been knocked over stops no tram.
                    Notices = Layers.Vehicle | Layers.TrafficVehicle | Layers.Character,
                    Moves = true,
                }
            );
            feeler.Add(new TramCollider { Vehicle = vehicle });
        });

    protected override void OnCreated()
    {
        var zone = Object.GetRequired<TriggerZone>();
        zone.Entered += OnStay;
        zone.Stayed += OnStay;
    }

    protected override void OnFixedStep()
    {
        _timer -= Time.Delta;
        Vehicle.IsHeld = _timer > 0;
    }

    private void OnStay(SceneObject _) => _timer = SecondsToWait;
}
