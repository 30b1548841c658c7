using Movaria.Sound.Synthesis.Driving;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Tyres and horn of a car that isn't the player's, as one hears them from the street.</summary>
internal sealed class PassingSound : CarSound
{
    private readonly TyreSynth _tyres = new();
    private Voice _tyreVoice = null!,
        _horn = null!;

    protected override void OnCreated() => (_tyreVoice, _horn) = (AddVoice(), AddVoice());

    protected override void OnFrame()
    {
        var car = Driven.Readings;
        _tyres.Speed = MathF.Abs(car.Speed);
        _tyreVoice.Volume = _horn.Volume = IsHeard ? 1 : 0;
        if (!_tyreVoice.IsPlaying)
            Run(_tyreVoice, _tyres, Mix.Traffic, 0);
        if (!car.Horn)
            _horn.Stop();
        else if (!_horn.IsPlaying && Open(Horn, loop: true) is { } horn)
            Run(_horn, horn, Mix.Traffic, 0);
    }
}
