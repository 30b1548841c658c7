using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks;
using Movaria.Game.Options;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Tutorial.World;

/// <summary>Parks one car in its place, as something to dream of. Where no cars are parked, it does without.</summary>
public sealed class FTUECarSpawner : Component
{
    [Inject]
    private OthersCars _cars;

    public required string CarPrefab { get; init; }

    protected override void OnStarted()
    {
        if (LevelDetail.Current.ParkedCars > 0)
            Spawn().Forget();
    }

    private async Task Spawn()
    {
        if (await _cars.Bring(CarPrefab, new TuningData(CarPrefab), Object) is not { } car)
            return;

        (car.IsRunning, car.Enabled) = (false, false);
        var size = car.Spec.Chassis.Size;
        Object.Add(
            new Body
            {
                Definition = new BodyDefinition
                {
                    Motion = BodyMotion.Static,
                    Colliders = [new BoxCollider(size) { Offset = new Vector3(0, size.Y / 2 + 0.2f, car.Spec.Chassis.BodyOffset) }],
                },
            }
        );
    }
}
