using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Gives a car all its sounds. One that is only shown has none.</summary>
internal sealed class CarSoundFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint)
    {
        if (AudioManager.InstanceOrNull is null || GameStateManager.InstanceOrNull is { IsGarageState: true } or { IsPhotoStudioState: true })
            return;

        car.Add(new CarEngineSoundController());
        car.Add(new SeatBeltSoundController());
        var sounds = car.AddChild("Sounds");
        sounds.Add(new RollingSound());
        sounds.Add(new CabinSounds());
        sounds.Add(new CrashSound());
    }
}
