using Movaria.Game.States;
using Movaria.Physics.Bodies;
using static Movaria.Game.Audio.AudioSnapshotID;

namespace Movaria.Game.Audio.Places;

/// <summary>A tunnel or a narrow street: while the player's car is in it the walls ring, and no rain is heard.</summary>
public sealed class ReverbZone : Component
{
    private static readonly AudioSnapshotID[] DefaultAudioSnapshotIDs =
    [
        Sound_Default,
        RES2OppenentVehicle_Default,
        RES2PlayerVehicle_Default,
        RES2WindNoise_Default,
    ];

    private static readonly AudioSnapshotID[] ReverbAudioSnapshotIDs =
    [
        Sound_ReverbZone,
        RES2OppenentVehicle_ReverbZone,
        RES2PlayerVehicle_ReverbZone,
        RES2WindNoise_ReverbZone,
    ];

    private static readonly AudioSnapshotID[] ReverbAudioBuildingsSnapshotIDs =
    [
        Sound_ReverbZone_Buildings,
        RES2OppenentVehicle_ReverbZone_Buildings,
        RES2PlayerVehicle_ReverbZone_Buildings,
        RES2WindNoise_ReverbZone_Buildings,
    ];

    private SceneObject? _car;
    private Guid _rainSound;
    private IDisposable? _rainHeld;

    /// <summary>Of the box around the object, in metres.</summary>
    public required Vector3 Size { get; init; }

    /// <summary>A street with a roof: its echo is softer than a tunnel's.</summary>
    public bool CityReverbZone { get; init; }

    public float TransitionTimeToReverbZone { get; init; } = 0.4f;

    public float TransitionTimeFromReverbZone { get; init; } = 0.7f;

    public bool HoldsTheCar { get; private set; }

    protected override void OnCreated()
    {
        var trigger = Object.Add(new TriggerZone { Shape = new BoxCollider(Size) });
        trigger.Entered += OnEntered;
        trigger.Exited += OnExited;
        Listen(Topics.Audio.PLAY_RAIN, RainSound);
    }

    private void RainSound((Guid Id, AudioElementID Element) rain)
    {
        _rainSound = rain.Id;
        HoldRain();
    }

    private void OnEntered(SceneObject visitor)
    {
        if (LevelManager.InstanceOrNull?.PlayerCar.Alive?.Object != visitor)
            return;

        (_car, HoldsTheCar) = (visitor, true);
        HoldRain();
        Ring();
    }

    private void OnExited(SceneObject visitor)
    {
        if (visitor != _car)
            return;

        (_car, HoldsTheCar) = (null, false);
        HoldRain();
        // A long tunnel is a row of zones, and the next one has been entered by now.
        if (World.FindAll<ReverbZone>().FirstOrDefault(zone => zone.HoldsTheCar) is { } other)
            other.Ring();
        else
            Transition(DefaultAudioSnapshotIDs, TransitionTimeFromReverbZone);
    }

    private void Ring() => Transition(CityReverbZone ? ReverbAudioBuildingsSnapshotIDs : ReverbAudioSnapshotIDs, TransitionTimeToReverbZone);

    private void HoldRain()
    {
        _rainHeld?.Dispose();
        _rainHeld = HoldsTheCar ? AudioManager.InstanceOrNull?.Mute(_rainSound, UntilDestroyed) : null;
    }

    private static void Transition(AudioSnapshotID[] snapshots, float seconds)
    {
        foreach (var snapshot in snapshots)
            AudioManager.InstanceOrNull?.SnapshotTransition(snapshot, seconds);
    }
}
