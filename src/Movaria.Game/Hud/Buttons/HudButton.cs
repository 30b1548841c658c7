using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Hud.Buttons;

/// <summary>A button on the screen that works as one more key for its action. Its plate bears the real key.</summary>
public sealed class HudButton : HeldControl, ITicker
{
    public const float RowHeight = 48;
    private const float PulseScale = 1.2f,
        PulseDuration = 1;

    private static readonly TextStyle KeyStyle = TypeScale.Label with { Size = 10.5f, Tracking = 0.4f };

    private static readonly string ModifierName = $"{PadInput.NameOf(PadInput.Modifier)}+";

    private readonly DrivingKeys _keys = GameHost.Current.Get<DrivingKeys>();
    private readonly DrivingBinding _binding;
    private readonly string _keyName,
        _otherKeyName,
        _padName;
    private (Symbol Symbol, SKColor? Light, string? Mark) _shown;
    private string _shownKey = "";
    private bool _isHovered;
    private float _pulse;

    public HudButton(DrivingAction action, Symbol symbol)
    {
        _binding = DrivingBinding.Of(action);
        (_keyName, _otherKeyName, _padName) = (_binding.KeyName, _binding.OtherKeyName, _binding.Pad.ShortName);
        (_shown.Symbol, Name, Width, Height) = (symbol, $"{action}Button", 38, RowHeight);
    }

    /// <summary>Its tooltip, for a key that does something else just now.</summary>
    public string? TextKey { get; init; }

    /// <summary>The icon pulses, and a hand points at it.</summary>
    public bool AsksForAttention
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Root?.AddTicker(this);
        }
    }

    protected override float Overhang => 34;

    /// <param name="light">The colour of a switch that is on; null while it is off.</param>
    /// <param name="mark">A sign or two in the corner, for a switch with several steps.</param>
    public void Show(SKColor? light, string? mark = null, Symbol? symbol = null)
    {
        var wanted = (symbol ?? _shown.Symbol, light, mark);
        string key =
            !_keys.UsesPad ? (_keys.HasKey(_binding) ? _keyName : _otherKeyName)
            : !_keys.HasPad(_binding) ? ""
            : _binding.Pad.IsSecond == _keys.IsModifierDown ? _padName
            : _binding.Pad.IsSecond ? ModifierName
            : "";
        if (wanted == _shown && key == _shownKey)
            return;
        (_shown, _shownKey) = (wanted, key);
        Invalidate();
    }

    public bool Tick(float seconds)
    {
        if (AsksForAttention || _pulse > 0)
            _pulse += seconds / PulseDuration;
        // A pulse that has begun is finished, or the icon would jump.
        if (_pulse >= 1)
            _pulse = AsksForAttention ? _pulse % 1 : 0;
        Invalidate();
        return (AsksForAttention || _pulse > 0) && Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    protected override void OnGrabbed(SKPoint local) => _keys.SetOnScreen(_binding.Action, isDown: true);

    protected override void OnReleased() => _keys.SetOnScreen(_binding.Action, isDown: false);

    protected override void OnHover(bool inside)
    {
        Tooltip = Localized.Text(TextKey ?? _binding.TextKey);
        _isHovered = inside;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, HudPlate.Ground, Corner.Medium);
        if (IsHeld || _isHovered)
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha(IsHeld ? (byte)64 : (byte)28), Corner.Medium);
        painter.Outline(LocalBounds, _shown.Light?.WithAlpha(150) ?? Palette.Hairline, 1, Corner.Medium);

        float swell = 0.5f - 0.5f * MathF.Cos(_pulse * MathF.Tau);
        float size = 22 * float.Lerp(1, PulseScale, swell);
        var middle = new SKPoint(Bounds.Width / 2, Bounds.Height / 2 - (_shownKey.Length > 0 ? 6 : 0));
        var ink = _shown.Light ?? Palette.Paper;
        painter.Icon(_shown.Symbol, SKRect.Create(middle.X - size / 2, middle.Y - size / 2, size, size), ink);
        painter.TextAt(_shownKey, KeyStyle, new SKPoint(middle.X, Bounds.Height - 10), Palette.Mist);
        if (_shown.Mark is { } mark)
            painter.TextAt(mark, KeyStyle, new SKPoint(Bounds.Width - 6, 8), ink);
        if (AsksForAttention)
            PaintHand(painter, swell);
    }

    private void PaintHand(Painter painter, float swell)
    {
        bool fitsAbove = ToLayer(LocalBounds).Top > Overhang;
        float top = fitsAbove ? -30 + 5 * swell : Bounds.Height + 4 - 5 * swell;
        painter.Icon(fitsAbove ? Symbol.HandPointingDown : Symbol.HandPointingUp, SKRect.Create(Bounds.Width / 2 - 12, top, 26, 26), Palette.Signal);
    }
}
