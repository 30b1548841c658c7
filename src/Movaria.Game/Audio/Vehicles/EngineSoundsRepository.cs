using System.Diagnostics.CodeAnalysis;
using Movaria.Sound.Synthesis.Engines;

namespace Movaria.Game.Audio.Vehicles;

/// <param name="Id">A car's id, or the name of an engine that can be swapped in.</param>
/// <param name="Engine">The name of one of the <see cref="EngineProfiles"/>.</param>
/// <param name="Exhaust">0 as the profile has it, 1 a racing pipe; below 0 more muffled.</param>
/// <param name="Turbo">How loudly a turbocharger whistles, 0 to 1.</param>
public sealed record EngineSoundEntry(string Id, string Engine, float Exhaust = 0, float Turbo = 0)
{
    public EngineProfile Profile() => EngineProfiles.All.First(profile => profile.Name == Engine).Tuned(Exhaust, Turbo);
}

/// <summary>Which engine is heard in which car.</summary>
public sealed record EngineSoundsRepository(EngineSoundEntry[] EngineSounds, EngineSoundEntry[] EngineSwapSounds)
{
    public const string Address = "sounds/engines";

    public bool GetEngineSoundEntry(string id, [NotNullWhen(true)] out EngineSoundEntry? entry)
    {
        entry = EngineSounds.Concat(EngineSwapSounds).FirstOrDefault(known => known.Id == id);
        return entry is not null;
    }
}
