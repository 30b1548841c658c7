using Movaria.Game.Cameras;
using Movaria.Game.Hud;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.Gestures;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.States;
using Movaria.Rendering;
using Movaria.Session.Objects;

namespace Movaria.Game.Multiplayer.Nameplates;

/// <summary>What floats over a player of a session, for all who are near enough: his name, and the emoji that he shows.</summary>
/// <param name="of">What floats along with it.</param>
internal abstract class FloatingUIBase(Replica of) : Component
{
    /// <summary>Metres from the camera.</summary>
    public const float MaxDisplayDistance = 60;

    /// <summary>Up to here it has its full size.</summary>
    private const float NearDistance = 20;

    /// <summary>Up to here it is quite clear.</summary>
    private const float ClearDistance = 35;

    private const float EmojiSize = 72,
        EmojiTime = 3,
        EmojiFadeOutTime = 1;

    private const float SmallestZoom = 0.7f,
        LongestName = 220;

    [Inject]
    private CameraData _cameras;

    [Inject]
    private NetworkPlayerSpawner _players;

    [Inject]
    private UiRoot _root;

    [Inject]
    private Assets _assets;

    private readonly Element _canvas = new();
    private readonly Element _emojiAnchor = new Element { Visible = false }.Named("ShownEmoji");
    private int? _emojisSeen;
    private double _emojiActivatedTimestamp;
    private readonly Label _name = new Label("", TypeScale.BodyStrong).Shrinking();
    private readonly HudPlate _namePlate = new() { Radius = Corner.Small, Visible = false };

    /// <summary>Metres to the camera; infinite while it can't be seen.</summary>
    public float Distance { get; private set; } = float.PositiveInfinity;

    /// <summary>Its place is within the picture, and not beside it.</summary>
    protected bool IsInSight { get; private set; }

    /// <summary>Null until he has arrived, and once he has left.</summary>
    public NetworkPlayer? Player => _players.Find(of.Owner);

    protected Column Plate { get; } = new Column(Space.Xs) { Floats = true }.Packs(Align.Center);

    /// <summary>Name and emojis appear over the car, or over the head, wherever the player is.</summary>
    protected abstract MPPlayerState PlayerIs { get; }

    /// <summary>Where it floats. Null while nothing is there.</summary>
    protected abstract Vector3? Place { get; }

    /// <summary>How much higher than its place the plate is shown, however far away that is.</summary>
    protected virtual float Lift => 0;

    protected override void OnCreated()
    {
        _namePlate.Holding(_name).Pad(Space.S, 5).AtMost(LongestName);
        Plate.Holding(_emojiAnchor, _namePlate);
        _canvas.Add(Plate.Pin(Anchor.TopLeft));
        _canvas.Visible = false;
        Object.Add(new Screen { Content = _canvas, Depth = ScreenDepth.Lens });
    }

    // When the cameras stand.
    protected override void OnLateFrame()
    {
        if (Player is { } player)
        {
            _name.Text = player.Nickname;
            // What he had shown before this was there is over, such as in his car before he gets out for the first time.
            if (_emojisSeen is { } seen && seen != player.Emoji.Turn && player.State == PlayerIs)
                DisplayEmoji(player.Emoji.Index);
            _emojisSeen = player.Emoji.Turn;
        }

        // Everybody knows his own name. Who stands beside his car isn't in it.
        _namePlate.Visible = !of.IsMine && Player?.State == PlayerIs;

        UpdateEmoji();
        Distance = Show();
        _canvas.Visible = float.IsFinite(Distance);
    }

    /// <summary>In place of the one before. Another player may send any number.</summary>
    private void DisplayEmoji(int index)
    {
        var emojis = _assets.Get<EmojiList>(EmojiList.Address).Emojis;
        if (index >= emojis.Length)
            return;

        _emojiAnchor.Clear();
        _emojiAnchor.Add(emojis[index].Show(EmojiSize));
        _emojiAnchor.Visible = true;
        _emojiActivatedTimestamp = Time.Now;
    }

    private void UpdateEmoji()
    {
        if (!_emojiAnchor.Visible)
            return;

        float fading = (float)(Time.Now - _emojiActivatedTimestamp) - EmojiTime;
        _emojiAnchor.Opacity = 1 - Math.Clamp(fading / EmojiFadeOutTime, 0, 1);
        _emojiAnchor.Visible = fading <= EmojiFadeOutTime;
    }

    private float Show()
    {
        if (
            SceneLoaderManager.IsLoading
            || LevelManager.Instance.UI.Alive is not { Hidden.Any: false }
            || _cameras.CurrentCamera.Alive is not { } camera
            || Place is not { } place
            || camera.ToScreen(place) is not { } pixel
        )
            return float.PositiveInfinity;

        float distance = Vector3.Distance(place, camera.Transform.Position);
        if (distance > MaxDisplayDistance)
            return float.PositiveInfinity;

        var at = _root.FromPixels(pixel.X, pixel.Y);
        IsInSight = at.X >= 0 && at.Y >= 0 && at.X <= _root.Size.Width && at.Y <= _root.Size.Height;
        Plate.Opacity = Easing.Smooth(MaxDisplayDistance, ClearDistance, distance);
        Plate.Zoom = float.Lerp(1, SmallestZoom, MathF.Max(0, distance - NearDistance) / (MaxDisplayDistance - NearDistance));
        // The nearest lies on top.
        Plate.Depth = -(int)(distance * 10);
        Plate.ShiftX = at.X - Plate.Bounds.Width / 2;
        Plate.ShiftY = at.Y - Plate.Bounds.Height - Lift;
        return distance;
    }
}
