namespace Movaria.Game.Audio;

/// <summary>States of the mixer. Those whose names begin alike exclude each other; all others combine.</summary>
public enum AudioSnapshotID
{
    MVMixer_Default = 0,
    MVMixer_InsideCar = 1,
    Music_Default = 2,
    Sound_Default = 3,
    Sound_ReverbZone = 4,
    RES2OppenentVehicle_Default = 11,
    RES2OppenentVehicle_ReverbZone = 12,
    RES2PlayerVehicle_Default = 13,
    RES2PlayerVehicle_ReverbZone = 14,
    RES2WindNoise_Default = 15,
    RES2WindNoise_ReverbZone = 16,
    Sound_ReverbZone_Buildings = 17,
    RES2OppenentVehicle_ReverbZone_Buildings = 18,
    RES2PlayerVehicle_ReverbZone_Buildings = 19,
    RES2WindNoise_ReverbZone_Buildings = 20,
    Music_Interior = 21,
    GameSounds_Default = 25,
    GameSounds_Interior = 26,
}
