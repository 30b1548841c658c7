/*
 * Builds a panel with a ring of emojis and, while the player has a living walker, a second ring of
 * emotes. A click on an owned choice sends an RPC through the local player, reports a session
 * event, publishes a topic and then closes the panel. The emote pictures arrive separately: Build
 * asks _icons for them, and the Drawn event has ShowSketches copy what can be found into the
 * pictures kept in _sketches.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using Movaria.Game.Garage.Dressing;
using Movaria.Game.Menus;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Gestures;

/// <summary>
/// What the player can show the others: an emoji, wherever he is, and on foot an emote. The road stays in sight, since
/// nobody waits for him.
/// </summary>
internal sealed class GestureWheels : BasePanel
{
    private const float StickSpin = 1.2f;

    [Inject]
    private NetworkPlayerSpawner _players;

    [Inject]
    private SessionEvents _events;

    [Inject]
    private Assets _assets;

    [Inject]
    private Devices _devices;

    [Inject]
    private Figures _figures;

    /// <summary>
    /// The emotes of the latest build by trigger name, so that a drawing can be put into a picture
    /// that is already on show.
    /// </summary>
    private readonly List<(string Emote, Picture Picture)> _sketches = [];
    private readonly List<UISelectionWheel> _wheels = [];
    private OutfitIcons _icons = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        _icons = new OutfitIcons(_figures, UntilDestroyed);
        _icons.Drawn += ShowSketches;
    }

    protected override Element Build()
    {
        // Both lists are refilled below; entries left from an earlier build would still be given
        // images and spun.
        _sketches.Clear();
        _wheels.Clear();
        _wheels.Add(new UISelectionWheel(Symbol.EmoticonHappy, _assets.Get<EmojiList>(EmojiList.Address).Emojis.Select(Choice)));
        if (LevelManager.Instance.Walker.Alive is { } walker)
        {
            var emotes = _assets.Get<AnimationList>(AnimationList.Address).Animations;
            // The wheel's constructor runs through this Select, and only that fills _sketches for
            // the call of ShowSketches below.
            _wheels.Add(new UISelectionWheel(Symbol.HumanGreeting, emotes.Select(Choice)));
            _icons.AskForEmotes(walker.GetRequired<CharacterBuilder>(), emotes);
            ShowSketches();
        }

        return new ClosingGround(Close) { new Row(Space.Xl).Holding([.. _wheels]).Pin(Anchor.Center).EnterFrom(0, 24) };
    }

    protected override void OnFrame()
    {
        float stick = _devices.Axis(PadAxis.RightX);
        // A stick tilted by less than 0.2 counts as at rest. A tilt of 0.5 adds 0.6 to the speed
        // of each wheel per frame.
        if (!IsOpen || MathF.Abs(stick) < 0.2f)
            return;
        foreach (var wheel in _wheels)
            wheel.Spin(stick * StickSpin);
    }

    private WheelChoice Choice(EmojiList.Emoji emoji, int index) =>
        new($"Emoji{index}", title: null, emoji.Show(48), isOwned: true, () => ShowEmoji(index));

    private WheelChoice Choice(AnimationList.AnimationConfig emote, int index)
    {
        var picture = new Picture(null, ImageFit.Cover).Size(58, 58);
        _sketches.Add((emote.TriggerName, picture));
        bool isOwned = InventoryManager.Instance.HasAnimation(emote.TriggerName);
        return new WheelChoice(emote.TriggerName, Text(emote.TextKey), picture, isOwned, () => DoEmote(emote.TriggerName, index));
    }

    private void ShowSketches()
    {
        foreach (var (emote, picture) in _sketches)
            picture.Image = _icons.Find(emote);
    }

    private void ShowEmoji(int index)
    {
        if (_players.LocalPlayer is not { } player)
            return;

        player.RPC_DisplayEmoji(index);
        _events.SocialInteraction(SessionEvents.EMOJI);
        Publish(Topics.Multiplayer.SHOW_EMOTE, $"{index}");
        Close();
    }

    private void DoEmote(string trigger, int index)
    {
        // The player may have left the Character state since the wheel was built. Then nothing is
        // sent and the panel stays open.
        if (_players.LocalPlayer is not { State: MPPlayerState.Character } player)
            return;

        // The others get the trigger name here, not the place in the list as with emojis; the
        // index goes only into the topic.
        player.RPC_DoAnimation(trigger);
        _events.SocialInteraction(SessionEvents.DANCE);
        Publish(Topics.Multiplayer.DANCE, $"{index}");
        Close();
    }
}
