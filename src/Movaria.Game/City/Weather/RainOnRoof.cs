/*
 * Runs a synthesised rain sound on a voice of the player's car. Each frame decides anew whether it
 * plays: only in the interior view, while the car is heard and rain falls on it. RainFitting hangs
 * it on the car when there is audio.
 */
using Movaria.Game.Audio;
using Movaria.Game.Audio.Vehicles;
using Movaria.Game.Driving;
using Movaria.Sound.Synthesis.Weather;

namespace Movaria.Game.City.Weather;

/// <summary>The rain as the driver hears it over his head.</summary>
internal sealed class RainOnRoof : OwnCarSound
{
    private readonly RainSynth _rain = new() { Amount = 0.6f };
    private Voice _roof = null!;
    private CarState _state = null!;

    protected override void OnCreated() => _roof = AddVoice();

    protected override void OnStarted() => _state = Car.Object.GetRequired<CarContainer>().CarState;

    protected override void OnFrame()
    {
        _roof.Volume = 1;
        // IsFalling also turns false under a roof, so a tunnel silences this too. A voice that
        // plays already is left to run on.
        if (!_state.IsInterior.Value || !IsHeard || RainManager.InstanceOrNull is not { IsFalling: true })
            _roof.Stop();
        else if (!_roof.IsPlaying)
            Run(_roof, _rain, Mix.Car.Group, -9);
    }
}

internal sealed class RainFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role == CarRole.Player && AudioManager.InstanceOrNull is not null)
            car.AddChild("Rain").Add(new RainOnRoof());
    }
}
