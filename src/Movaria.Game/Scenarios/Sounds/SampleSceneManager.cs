using System.Globalization;
using Movaria.Game.Audio;
using static Movaria.Game.Audio.AudioCategoryID;

namespace Movaria.Game.Scenarios.Sounds;

/// <summary>A card for each thing that <see cref="AudioManager"/> can do, to hear what it does.</summary>
public sealed class SampleSceneManager : Component
{
    private const AudioElementID Near = AudioElementID.Buy_Button_Positive,
        Far = AudioElementID.SuchANicePartOfTown;

    private static readonly AudioElementValues Fixed = new(0.5f),
        Range = new(0.5f, 0.1f, 0.9f);

    private static readonly PlayManner QuietAndLow = new() { Volume = Fixed, Pitch = Fixed },
        AtRandom = new() { RandomVolume = true, RandomPitch = true },
        AtRandomInARange = AtRandom with { Volume = Range, Pitch = Range };

    private readonly AudioRepository _repository = new();
    private readonly Dictionary<string, IDisposable> _mutes = [];
    private readonly LogsController _logs = new();
    private AudioManager _audioManager = null!;
    private Guid _musicAudioID,
        _pooledAudioID;

    public required AudioTargetsController Targets { get; init; }

    public required Voice CustomAudioSource { get; init; }

    protected override void OnStarted()
    {
        _audioManager = AudioManager.Initialize();
        var columns = new Row(Space.M)
        {
            Column("By id", PlayById()).Grows(),
            Column("By element", PlayByElement()).Grows(),
            Column("Stop and snapshots", Stops()).Grows(),
            Column("Volume", Volumes()).Grows(),
            Column("Pitch", Pitches()).Grows(),
            Column("Mute", Mutes()).Grows(),
        };
        Object.Add(new Screen { Content = Plates.Ground(Palette.Asphalt).Holding(new Column(Space.M) { columns.Grows(), _logs.Text }).Pad(Space.L) });
    }

    protected override void OnDestroyed()
    {
        foreach (var mute in _mutes.Values)
            mute.Dispose();
    }

    private static Column Column(string heading, IEnumerable<Element> cards) =>
        new Column(Space.Xs) { new Label(heading, TypeScale.Label, Palette.Signal) }.Holding([.. cards]);

    private static Button ActionCard(string name, Action action) => new Button(name).Named(name).OnClick(action).High(36).Pad(Space.S, 0);

    /// <summary>What isn't a number does nothing.</summary>
    private static Row InputActionCard(string name, Action<float> action)
    {
        var input = new TextField("1", maxLength: 6).Named($"{name} value").Wide(56).High(36);
        input.MinWidth = 0;
        var card = ActionCard(name, () =>
        {
            if (float.TryParse(input.Text, CultureInfo.CurrentCulture, out float value) && float.IsFinite(value))
                action(value);
        });
        return new Row(Space.Xs) { card.Grows(), input };
    }

    private Button ReadOutCard(string name, Func<string> read) => ActionCard(name, () => _logs.LogText(read()));

    private IEnumerable<Element> PlayById() =>
        [
            ActionCard("Play", () => _musicAudioID = _audioManager.Play(Near, manner: new() { FadeIn = 0.6f })),
            ActionCard("Quiet and low", () => _audioManager.Play(Near, manner: QuietAndLow)),
            ActionCard("Own source", () => _audioManager.Play(Near, CustomAudioSource)),
            ActionCard("Random", () => _audioManager.Play(Near, manner: AtRandom)),
            ActionCard("Random in a range", () => _audioManager.Play(Near, manner: AtRandomInARange)),
            ActionCard("At a place", () => At(place => _audioManager.PlayAt(Far, place))),
            ActionCard("… quiet and low", () => At(place => _audioManager.PlayAt(Far, place, QuietAndLow))),
            ActionCard("… own source", () => AtOwnSource(() => _audioManager.Play(Far, CustomAudioSource))),
            ActionCard("… random in a range", () => At(place => _audioManager.PlayAt(Far, place, AtRandomInARange))),
        ];

    private IEnumerable<Element> PlayByElement()
    {
        AudioElement near = _repository.Get(Near)!,
            far = _repository.Get(Far)!;
        return
        [
            ActionCard("Play element", () => _audioManager.Play(near)),
            ActionCard("Element quiet and low", () => _audioManager.Play(near, manner: QuietAndLow)),
            ActionCard("Element, own source", () => _audioManager.Play(near, CustomAudioSource)),
            ActionCard("Element, random", () => _audioManager.Play(near, manner: AtRandom)),
            ActionCard("Element in a range", () => _audioManager.Play(near, manner: AtRandomInARange)),
            ActionCard("Element at a place", () => PlayFar(new() { FadeOut = 1 })),
            ActionCard("… element quiet", () => PlayFar(QuietAndLow)),
            ActionCard("… element, own source", () => AtOwnSource(() => _pooledAudioID = _audioManager.Play(far, CustomAudioSource))),
            ActionCard("… element in a range", () => PlayFar(AtRandomInARange)),
        ];

        void PlayFar(PlayManner manner) => At(place => _pooledAudioID = _audioManager.PlayAt(far, place, manner));
    }

    private IEnumerable<Element> Stops() =>
        [
            ActionCard("Stop the first", () => _audioManager.Stop(_musicAudioID, 2)),
            ActionCard("Stop the last at a place", () => _audioManager.Stop(_pooledAudioID)),
            ActionCard("Stop all", () => _audioManager.StopAll()),
            ActionCard("Stop all of the game", () => _audioManager.StopAll(Gameplay)),
            ActionCard("Outside", () => _audioManager.SnapshotTransition(AudioSnapshotID.MVMixer_Default)),
            ActionCard("Inside a car", () => _audioManager.SnapshotTransition(AudioSnapshotID.MVMixer_InsideCar, 1)),
        ];

    private IEnumerable<Element> Volumes() =>
        [
            InputActionCard("Set master", value => _audioManager.SetMasterVolume(value)),
            InputActionCard("Set all music", value => _audioManager.SetMasterVolume(value, MenuMusic)),
            InputActionCard("Set menu music", value => _audioManager.SetVolume(value, MenuMusic)),
            ReadOutCard("Get master", () => $"Master volume: {_audioManager.GetMasterVolume()}"),
            ReadOutCard("Get all music", () => $"Master volume of {MenuMusic}: {_audioManager.GetMasterVolume(MenuMusic)}"),
            ReadOutCard("Get menu music", () => $"Volume of {MenuMusic}: {_audioManager.GetVolume(MenuMusic)}"),
        ];

    private IEnumerable<Element> Pitches() =>
        [
            InputActionCard("Set master pitch", value => _audioManager.SetMasterPitch(value)),
            InputActionCard("Set all music's", value => _audioManager.SetMasterPitch(value, MenuMusic)),
            InputActionCard("Set menu music's", value => _audioManager.SetPitch(value, MenuMusic)),
            ReadOutCard("Get master pitch", () => $"Master pitch: {_audioManager.GetMasterPitch()}"),
            ReadOutCard("Get all music's", () => $"Master pitch of {MenuMusic}: {_audioManager.GetMasterPitch(MenuMusic)}"),
            ReadOutCard("Get menu music's", () => $"Pitch of {MenuMusic}: {_audioManager.GetPitch(MenuMusic)}"),
        ];

    private IEnumerable<Element> Mutes() =>
        [
            ActionCard("Mute master", () => Mute("master", _audioManager.MuteMaster())),
            ActionCard("Mute all music", () => Mute("all music", _audioManager.MuteMaster(MenuMusic))),
            ActionCard("Mute menu music", () => Mute("menu music", _audioManager.Mute(MenuMusic))),
            ActionCard("Unmute master", () => Mute("master", null)),
            ActionCard("Unmute all music", () => Mute("all music", null)),
            ActionCard("Unmute menu music", () => Mute("menu music", null)),
            ReadOutCard("Is master muted", () => $"Is Muted master : {_audioManager.IsMasterMuted()}"),
            ReadOutCard("Is all music muted", () => $"Is Muted master of {MenuMusic}: {_audioManager.IsMasterMuted(MenuMusic)}"),
            ReadOutCard("Is menu music muted", () => $"Is Muted {MenuMusic}: {_audioManager.IsMuted(MenuMusic)}"),
        ];

    private void At(Action<SceneObject> play)
    {
        if (Targets.GetRandomTarget() is { } target)
            play(target);
    }

    private void AtOwnSource(Action play) =>
        At(target =>
        {
            CustomAudioSource.Transform.Position = target.Transform.Position;
            play();
        });

    /// <param name="hold">None to end the one before.</param>
    private void Mute(string what, IDisposable? hold)
    {
        if (_mutes.Remove(what, out var before))
            before.Dispose();
        if (hold is not null)
            _mutes[what] = hold;
    }
}

/// <summary>What the last card had to say.</summary>
public sealed class LogsController
{
    public Label Text { get; } = new Label("", TypeScale.BodyStrong, Palette.Signal).Named("SoundLog");

    public void LogText(string text) => Text.Text = text;
}

/// <summary>The places that sounds can come from: the object's children.</summary>
public sealed class AudioTargetsController : Component
{
    private SceneObject[] _targets = [];

    /// <summary>Null without any.</summary>
    public SceneObject? GetRandomTarget() => _targets.Length == 0 ? null : _targets[Random.Shared.Next(_targets.Length)];

    protected override void OnStarted() => _targets = [.. Object.Children.ToArray()];
}
