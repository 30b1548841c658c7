using Movaria.Game.Driving;
using Movaria.Rendering;

namespace Movaria.Game.Towing;

/// <summary>The lamps at a trailer's tail do what those of the towing car do.</summary>
internal sealed class TowTrailerLights : Component
{
    [Inject]
    private Renderer _renderer;
    private TrailerController _trailer = null!;
    private TrailerLooks _looks = null!;

    protected override void OnCreated() => (_trailer, _looks) = (Object.GetRequired<TrailerController>(), Object.GetRequired<TrailerLooks>());

    protected override void OnLateFrame()
    {
        var lights = _trailer.Car?.Lights;
        var tail = lights is { IsLowBeamOn: true } ? CarLamps.Red * 1.8f : default;
        var brake = lights is { IsBraking: true } ? CarLamps.Red * 5 : default;
        Glow("TailLightLeft", tail);
        Glow("TailLightRight", tail);
        Glow("BrakeLightLeft", brake);
        Glow("BrakeLightRight", brake);
        Glow("IndicatorLeft", lights is { IsLeftBlinkerLit: true } ? CarLamps.Amber : default);
        Glow("IndicatorRight", lights is { IsRightBlinkerLit: true } ? CarLamps.Amber : default);
    }

    private void Glow(string lamp, Vector3 emission) => _looks.Shown.Glow(lamp, emission * (1 - _renderer.Environment.LampDimming));
}
