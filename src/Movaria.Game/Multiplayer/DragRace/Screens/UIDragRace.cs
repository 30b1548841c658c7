using System.Globalization;
using Movaria.Game.Audio;
using Movaria.Game.Core;
using Movaria.Game.Hud;
using Movaria.Game.OnFoot;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>What a race shows over the road: the countdown, and the wait for the other one at the finish.</summary>
internal sealed class UIDragRace : Component
{
    private const float DarkOpacity = 0.9f,
        FADE_DURATION = 0.4f;

    private static readonly AudioElement LampSound = new(AudioCategoryID.Gameplay, "car/start-light"),
        StartSound = new(AudioCategoryID.Gameplay, "car/start-lights-out");

    [Inject]
    private DragRaces _races;

    [Inject]
    private Strings _strings;

    private readonly AnimatedCountdown _countdown = new();
    private readonly Panel _overlay = new(PanelLook.Solid)
    {
        Tint = Palette.Ink,
        Edge = false,
        Radius = 0,
        Visible = false,
    };
    private readonly Label _waitingForOpponentText = Localized.Label("DRAG_WAITING", TypeScale.Heading).Named("WaitingForOpponent");

    protected override void OnCreated()
    {
        Object.GetRequired<UIInGameBase>().Layout.Upper.Add(_countdown.Size(500, 240).Pin(Anchor.Top, top: 90));
        _waitingForOpponentText.Visible = false;
        var darkness = new Element { _overlay.Pin(Anchor.Fill), _waitingForOpponentText.Pin(Anchor.Center) };
        Object.Add(new Screen { Content = darkness, Depth = ScreenDepth.Bar });

        Listen(Topics.DragRace.COUNTDOWN, OnCountdown);
        Listen(Topics.DragRace.LOCAL_PLAYER_FINISHED, OnFinished);
        Listen(Topics.DragRace.DRAG_RACE_DONE, OnDone);
        Listen(Topics.DragRace.DRAG_EXIT_MINIGAME, HideOverlay);
        Listen(Topics.DragRace.OPPONENT_DISCONNECTED, HideOverlay);
        Listen(Topics.DragRace.TIME_IS_UP, HideOverlay);
        Listen(Topics.DragRace.REMATCH_STARTED, HideOverlay);
    }

    protected override void OnStarted() => Object.Get<FreeRideEnterExit>()?.IsBusy = () => _races.Local is { Busy: true };

    private void OnCountdown(int digit)
    {
        if (digit > 3)
            return;

        AudioManager.InstanceOrNull?.Play(digit == 0 ? StartSound : LampSound);
        string text = digit > 0 ? digit.ToString(CultureInfo.InvariantCulture) : _strings.Get("DRAG_GO");
        Log.Info($"[PLAYTIME] Count {text} {Time.Now}");
        _countdown.Play(text, digit > 0 ? Palette.Paper : Palette.Go);
    }

    private void OnFinished()
    {
        var fade = Tempo.Panel with { Seconds = FADE_DURATION };
        (_overlay.Visible, _overlay.Opacity) = (true, 0);
        _overlay.FadeTo(DarkOpacity, fade);
        (_waitingForOpponentText.Visible, _waitingForOpponentText.Opacity) = (true, 0);
        _waitingForOpponentText.FadeTo(1, fade);
    }

    private void OnDone(DragRaceResults result)
    {
        _countdown.Stop();
        _waitingForOpponentText.Visible = false;
    }

    private void HideOverlay() => _overlay.Visible = _waitingForOpponentText.Visible = false;
}
