using Movaria.Game.Audio;
using Movaria.Game.Texts;

namespace Movaria.Game.Lessons.Running;

/// <summary>Now and then says something about what the learner has done; never over himself, and never often.</summary>
internal sealed class InstructorVoice
{
    /// <summary>Seconds between two lines.</summary>
    private const float AudioMessageCooldown = 5;

    /// <summary>One event in so many is spoken of.</summary>
    private const int Odds = 3;

    private const string SeatbeltReward = "SEATBELT_REWARD";

    private static readonly AudioElementID[] PositiveMessages =
    [
        AudioElementID.Mission_Positive_1,
        AudioElementID.Mission_Positive_2,
        AudioElementID.Mission_Positive_3,
        AudioElementID.Mission_Positive_4,
    ];

    private static readonly AudioElementID[] NegativeMessages =
    [
        AudioElementID.Mission_Negative_1,
        AudioElementID.Mission_Negative_2,
        AudioElementID.Mission_Negative_3,
        AudioElementID.Mission_Negative_4,
        AudioElementID.Mission_Negative_5,
    ];

    private readonly Clock _time = GameHost.Current.Time;
    private readonly LocalizationSelector _languages = GameHost.Current.Get<LocalizationSelector>();
    private Guid _lastNotificationSound;
    private double _lastNotificationSoundTime = double.MinValue;

    /// <param name="reason">The key of the text that the learner reads meanwhile.</param>
    public void PlayEventSound(bool positive, string reason)
    {
        if (_time.Now < _lastNotificationSoundTime + AudioMessageCooldown || Random.Shared.Next(Odds) != 0 || !CanSpeak)
            return;

        // Nobody has driven well yet who has only buckled up.
        var lines =
            !positive ? NegativeMessages
            : reason == SeatbeltReward ? PositiveMessages.AsSpan(0, 3)
            : PositiveMessages;
        _lastNotificationSound = AudioManager.Instance.Play(lines[Random.Shared.Next(lines.Length)]);
        _lastNotificationSoundTime = _time.Now;
    }

    private bool CanSpeak =>
        Languages.HasVoiceLocalization(_languages.Current) && AudioManager.InstanceOrNull?.IsPlaying(_lastNotificationSound) == false;
}
