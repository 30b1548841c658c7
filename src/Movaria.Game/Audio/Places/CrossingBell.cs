using Movaria.Game.City;
using Movaria.Sound.Spatial;

namespace Movaria.Game.Audio.Places;

/// <summary>Rings at a level crossing while a train passes.</summary>
internal sealed class CrossingBell : Component
{
    private static readonly AudioElement Bell = new(AudioCategoryID.Ambient, "city/crossing-bell");

    private Voice _voice = null!;
    private CityMap _map = null!;

    protected override void OnStarted() => (_voice, _map) = (Object.Add(new Voice { Curve = new DistanceCurve(8, 160) }), CityMap.Instance);

    protected override void OnFixedStep()
    {
        if (!_map.Traffic.TrainPasses)
            _voice.Stop(0.3f);
        else if (!_voice.IsPlaying)
            AudioManager.InstanceOrNull?.Play(Bell, _voice, loop: true);
    }
}
