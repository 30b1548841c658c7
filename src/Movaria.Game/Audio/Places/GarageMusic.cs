using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.Audio.Places;

/// <summary>The garage's own piece first, then the others in random order, each fading into the next.</summary>
public sealed class GarageMusic : Component
{
    private const float CrossFade = 3;

    private static readonly AudioElementID[] SpecialMusic = [.. RadioData.Range(UI_Menu_XMas_Music_1, UI_Menu_XMas_Music_4)];

    private readonly AudioElementID[] _pieces = [Garage_Music_Loop, .. RadioData.Range(UI_Menu_Music_1, Garage_Hip_Hop_Street)];
    private int _next;
    private Guid _playing;

    /// <summary>The one that plays.</summary>
    public AudioElementID Piece { get; private set; }

    /// <summary>For a season: the winter pieces in place of the usual ones.</summary>
    public bool UseSpecialMusic { get; set; }

    protected override void OnStarted()
    {
        Random.Shared.Shuffle(_pieces.AsSpan(1));
        PlayNext(fadeIn: 0.5f);
    }

    protected override void OnDestroyed() => AudioManager.InstanceOrNull?.Stop(_playing);

    private void PlayNext(float fadeIn)
    {
        Piece = UseSpecialMusic ? SpecialMusic[Random.Shared.Next(SpecialMusic.Length)] : _pieces[_next++ % _pieces.Length];
        if (AudioManager.InstanceOrNull is { } audio)
            _playing = audio.Play(
                Piece,
                manner: new()
                {
                    FadeIn = fadeIn,
                    FadeOut = CrossFade,
                    OnStop = _ => PlayNext(CrossFade),
                }
            );
    }
}
