using Movaria.Game.Driving;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>What the driver's hands do: door, horn, indicator, handbrake, lever.</summary>
internal sealed class CabinSounds : OwnCarSound
{
    private const float DoorAfterSeconds = 0.4f;

    private Voice _horn = null!;
    private CarState _state = null!;
    private bool _wasBlinking;
    private bool? _wasHandbrakeOn;

    protected override void OnCreated()
    {
        _horn = AddVoice();
        Listen(Topics.Loading.LOADING_COMPLETE, () => Invoke(() => PlayOnce("car/door-close", Mix.Car.Group, -6), DoorAfterSeconds));
    }

    protected override void OnStarted()
    {
        _state = Car.Object.GetRequired<CarContainer>().CarState;
        Car.Transmission.Shifted += OnShifted;
    }

    protected override void OnFrame()
    {
        Honk(Car.Input.Horn && IsHeard && !Time.Paused.Any);

        bool isBlinking = Car.Lights.IsLeftBlinkerLit || Car.Lights.IsRightBlinkerLit;
        if (isBlinking != _wasBlinking)
            PlayOnce(isBlinking ? "car/indicator-on" : "car/indicator-off", Mix.Car.Group, _state.IsInterior.Value ? 0 : -3);
        _wasBlinking = isBlinking;

        // A car without a driver holds its handbrake by itself; nobody has pulled it.
        bool? isHandbrakeOn = Car.InputSource is null ? null : Car.Input.Handbrake > 0.5f;
        if (isHandbrakeOn is { } isOn && _wasHandbrakeOn == !isOn)
            PlayOnce(isOn ? "car/hand-brake-on" : "car/hand-brake-off", Mix.Car.Group, -4);
        _wasHandbrakeOn = isHandbrakeOn;
    }

    private void Honk(bool isPressed)
    {
        _horn.Volume = 1;
        if (!isPressed)
            _horn.Stop();
        else if (!_horn.IsPlaying && Open(Horn, loop: true) is { } horn)
            Run(_horn, horn, Mix.Engine, -2);
    }

    // An automatic changes its forward gears without a hand, but in a sporty mode the driver hears them thump home.
    private void OnShifted(int from, int to)
    {
        if (Car.Transmission.Type == TransmissionType.Manual || from <= 0 || to <= 0)
            PlayOnce("car/gear-lever", Mix.Car.Group, -5);
        else if (_state.IsInterior.Value && Car.DriveModes.Index > 0)
            PlayOnce("car/gear-lever", Mix.Car.Group, -4, pitch: 0.7f);
    }
}
