using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.Audio.Places;

/// <summary>The garage's own piece first, then the others in random order, each fading into the next.</summary>
public sealed class GarageMusic : Component
{
    private const float CrossFade = 3;

    private readonly AudioElementID[] _pieces = [Garage_Music_Loop, .. RadioData.Range(UI_Menu_Music_1, Garage_Hip_Hop_Street)];
    private int _next;
    private Guid _playing;

    protected override void OnStarted()
    {
        Random.Shared.Shuffle(_pieces.AsSpan(1));
        PlayNext(fadeIn: 0.5f);
    }

    protected override void OnDestroyed() => AudioManager.InstanceOrNull?.Stop(_playing);

    private void PlayNext(float fadeIn)
    {
        if (AudioManager.InstanceOrNull is { } audio)
            _playing = audio.Play(_pieces[_next++ % _pieces.Length], fadeIn: fadeIn, fadeOut: CrossFade, onStopCallback: _ => PlayNext(CrossFade));
    }
}
