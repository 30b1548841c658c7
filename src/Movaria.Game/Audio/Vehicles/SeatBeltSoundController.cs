/*
 * Loops a warning beep between two seat belt topics, and removes itself at the start where the
 * game mode doesn't judge driving.
 */
using Movaria.Game.States;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Where driving is judged, beeps while the engine runs and the belt is open.</summary>
public sealed class SeatBeltSoundController : Component
{
    private Guid _id;

    protected override void OnStarted()
    {
        if (GameStateManager.Mode is not { JudgesDriving: true })
        {
            Destroy();
            return;
        }

        Listen(Topics.Controls.SEATBELT_OFF_ENGINE_ON, PlaySoundOnRepeat);
        Listen(Topics.Controls.SEATBELT_ON_ENGINE_OFF, StopSound);
    }

    protected override void OnDestroyed() => StopSound();

    private void PlaySoundOnRepeat()
    {
        // A repeated message must not start a second loop, whose predecessor's id would be lost.
        if (!AudioManager.Instance.IsPlaying(_id))
            _id = AudioManager.Instance.Play(AudioElementID.Gameplay_Seatbeltbeep, manner: new() { Loop = true });
    }

    private void StopSound() => AudioManager.InstanceOrNull?.Stop(_id);
}
