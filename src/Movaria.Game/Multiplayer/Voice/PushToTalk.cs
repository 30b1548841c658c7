using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Hud.Buttons;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Multiplayer.Voice;

/// <summary>The others hear the player while he holds the key, or the button, which is there if he has a microphone.</summary>
internal sealed class PushToTalk : HudPart
{
    private const string MicrophonePermission = "MicrophonePermission";

    /// <summary>Real seconds. Players plug in their headsets when somebody speaks to them.</summary>
    private const float LookAgainAfter = 5;

    [Inject]
    private VoiceChat _voice;

    [Inject]
    private SessionEvents _events;

    [Inject]
    private Preferences _preferences;

    private readonly HudButton _button = new(DrivingAction.PushToTalk, Symbol.Microphone) { Visible = false };
    private bool _wasHeld;

    /// <summary>Without a microphone the gamepad's button goes on centring the view. The key says what is missing.</summary>
    public bool IsAtHand => _button.Visible || !Keys.UsesPad;

    protected override bool WorksOnFoot => true;

    protected override void OnCreated()
    {
        Hud.Places.LessonHint.Add(_button);
        LookForMicrophone().Forget();
    }

    protected override void OnDestroyed()
    {
        _voice.IsTransmitting = false;
        _button.RemoveFromParent();
    }

    protected override void OnFrame(VehicleController car)
    {
        bool isHeld = Keys.IsDown(DrivingAction.PushToTalk);
        if (isHeld != _wasHeld)
            ToggleVoiceChat(_wasHeld = isHeld);
        _voice.Send();
        _button.Show(_voice.IsTransmitting ? Palette.Signal : null);
    }

    private void ToggleVoiceChat(bool active)
    {
        if (active && !CanUseMicrophone())
            return;
        _voice.IsTransmitting = active;
        if (active)
            _events.SocialInteraction(SessionEvents.VOICE);
    }

    /// <summary>Some systems show a microphone only once they have been asked for it, so the first time counts as one.</summary>
    private bool CanUseMicrophone()
    {
        if (_button.Visible || _preferences.Get(MicrophonePermission, 0) == 0)
        {
            _preferences.Set(MicrophonePermission, 1);
            return true;
        }

        _voice.IsTransmitting = false;
        UIManager.ShowPopup(PopupNames.OneButton, null, "MIC_TITLE", "MIC_TEXT", "OK_BUTTON");
        return false;
    }

    private async Task LookForMicrophone()
    {
        while (!IsDestroyed)
        {
            _button.Visible = await _voice.LookForMicrophone();
            await Wait.RealSeconds(LookAgainAfter);
        }
    }
}

internal sealed class TalkAnswer() : KeyAnswer(game => game.World.Find<PushToTalk>() is { IsAtHand: true }, DrivingAction.PushToTalk);
