using Movaria.Game.Audio;
using Movaria.Traffic;

namespace Movaria.Game.City.Sounds;

/// <summary>Lends a few voices to the cars nearest to the camera; those farther off are the district's murmur.</summary>
internal sealed class TrafficSounds : Component
{
    private const int Voices = 5;
    private const float Earshot = 70,
        ChooseEverySeconds = 0.2f;

    // A car must be clearly nearer to take a voice from another, or two would swap it to and fro.
    private const float Loyalty = 0.7f;

    private readonly List<TrafficVoice> _voices = [];
    private CityMap _map = null!;
    private double _nextChoice;

    protected override void OnStarted()
    {
        if (AudioManager.InstanceOrNull is null)
        {
            Enabled = false;
            return;
        }

        _map = CityMap.Instance;
        _map.Traffic.Honked += OnHonked;
        for (int i = 0; i < Voices; i++)
            _voices.Add(Object.AddChild("Car").Add(new TrafficVoice()));
    }

    protected override void OnLateFrame()
    {
        if (Time.Now >= _nextChoice)
            Choose(_map.Eye, _map.Traffic.Vehicles);
        foreach (var voice in _voices)
            voice.Follow(_map.Traffic);
    }

    private void Choose(Vector3 ears, IReadOnlyList<Vehicle> vehicles)
    {
        _nextChoice = Time.Now + ChooseEverySeconds;
        var (farthest, farthestDistance) = (_voices[0], 0f);
        foreach (var voice in _voices)
        {
            if (voice.Vehicle is { } heard && (!vehicles.Contains(heard) || Vector3.Distance(ears, heard.Pose.Position) > Earshot))
                voice.Release();
            float distance = voice.Vehicle is null ? float.MaxValue : Loyalty * Vector3.Distance(ears, voice.Vehicle.Pose.Position);
            if (distance > farthestDistance)
                (farthest, farthestDistance) = (voice, distance);
        }

        var (nearest, nearestDistance) = ((Vehicle?)null, MathF.Min(Earshot, farthestDistance));
        for (int i = 0; i < vehicles.Count; i++)
        {
            float distance = Vector3.Distance(ears, vehicles[i].Pose.Position);
            // Trams are heard by themselves.
            if (distance < nearestDistance && vehicles[i].Tram is null && VoiceOf(vehicles[i]) is null)
                (nearest, nearestDistance) = (vehicles[i], distance);
        }

        if (nearest is not null)
            farthest.Take(nearest);
    }

    private TrafficVoice? VoiceOf(Vehicle vehicle)
    {
        foreach (var voice in _voices)
        {
            if (voice.Vehicle == vehicle)
                return voice;
        }

        return null;
    }

    private void OnHonked(Vehicle vehicle) => VoiceOf(vehicle)?.Honk();
}
