using System.Collections.Concurrent;
using SkiaSharp;

namespace Movaria.Interface.Text;

/// <summary>Text that wraps, shrinks or ends in an ellipsis, with inline marks if asked (see <see cref="RichText"/>).</summary>
public sealed class Label : Element
{
    private const float SmallestShrink = 0.62f;
    private TextLayout? _layout;
    private float _layoutWidth;
    private string _text = "";
    private string? _language;

    public Label(string text, TextStyle? style = null, SKColor? color = null)
    {
        Text = text;
        Style = style ?? TypeScale.Body;
        Color = color ?? Palette.Paper;
    }

    public string Text
    {
        get => _text;
        set
        {
            Source = null;
            Show(value);
        }
    }

    /// <summary>Gives the text now and whenever the language changes. Setting <see cref="Text"/> ends that.</summary>
    public Func<string>? Source
    {
        get;
        set
        {
            field = value;
            if (value is not null)
                Show(value());
        }
    }
    public TextStyle Style
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Changed();
            }
        }
    }
    public SKColor Color
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Invalidate();
            }
        }
    }
    public TextAlign Align
    {
        get;
        set
        {
            field = value;
            Invalidate();
        }
    }

    /// <summary>1 keeps everything on a line, 0 allows any number.</summary>
    public int Lines
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = 1;
    public bool Rich
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>Makes a single line smaller before it is cut: for buttons in long-worded languages.</summary>
    public bool Shrinks
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>Strikes the text through, as of a price that no longer holds.</summary>
    public bool Struck { get; init; }

    /// <summary>Whether some of the text is missing, or stands outside the label.</summary>
    public bool IsCut => LayOut(Bounds.Width) is var layout && (layout.IsCut || layout.Height * Shrinkage(layout) > Bounds.Height + 2);

    /// <summary>The size of the letters as they are drawn.</summary>
    public float ShownSize => Style.Size * Shrinkage(LayOut(Bounds.Width));

    /// <summary>The part of the label that the text takes.</summary>
    public SKRect TextBounds
    {
        get
        {
            var layout = LayOut(Bounds.Width);
            float width = layout.Width * Shrinkage(layout),
                height = layout.Height * Shrinkage(layout);
            var left =
                (Bounds.Width - width)
                * Align switch
                {
                    TextAlign.Center => 0.5f,
                    TextAlign.Right => 1,
                    _ => 0,
                };
            return SKRect.Create(left, (Bounds.Height - height) / 2, width, height);
        }
    }

    /// <summary>The address of the link at a point of the label, if it is <see cref="Rich"/> and has one there.</summary>
    public string? LinkAt(SKPoint local)
    {
        var layout = LayOut(Bounds.Width);
        var zoom = Shrinkage(layout);
        var top = (Bounds.Height - layout.Height * zoom) / 2;
        return layout.LinkAt(new SKPoint(local.X / zoom, (local.Y - top) / zoom), Bounds.Width / zoom, Align);
    }

    /// <summary>Slanted letters lean out of their box.</summary>
    protected override float Overhang => 1 + Style.Lean * Style.Size;

    internal void Reword()
    {
        if (_language == Root?.Language)
            return;
        _language = Root?.Language;
        if (Source is not null)
            _text = Source();
        Changed();
    }

    // The language may have changed while the label was not shown.
    protected override void OnAttached() => Reword();

    protected override SKSize MeasureContent(SKSize available)
    {
        var layout = LayOut(available.Width);
        return new SKSize(Math.Min(available.Width, MathF.Ceiling(layout.Width)), layout.Height);
    }

    protected override void Paint(Painter painter)
    {
        var layout = LayOut(Bounds.Width);
        var top = (Bounds.Height - layout.Height) / 2;
        var zoom = Shrinkage(layout);
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(0, Bounds.Height / 2 * (1 - zoom));
        canvas.Scale(zoom);
        layout.Paint(painter, Bounds.Width / zoom, Align, Color, top);
        canvas.Restore();
        if (Struck && TextBounds is var text)
            painter.Line(text.Left - 1, text.MidY, text.Right + 1, text.MidY, Color, MathF.Max(1.5f, Style.Size / 11));
    }

    private float Shrinkage(TextLayout layout) =>
        Shrinks && layout.Width > Bounds.Width + 1 ? Math.Max(SmallestShrink, Bounds.Width / layout.Width) : 1;

    private TextLayout LayOut(float width)
    {
        // A shrinking line is laid out with the room it has at its smallest size.
        var room = Shrinks ? width / SmallestShrink : width;
        if (_layout is not null && MathF.Abs(_layoutWidth - room) < 0.5f)
            return _layout;
        // Text that was not cut or wrapped looks the same in any box that holds it.
        if (_layout is { LineCount: 1, IsCut: false } && _layout.Width <= room)
            return _layout;
        _layoutWidth = room;
        IReadOnlyList<TextSpan> spans = Rich ? RichText.Parse(Text) : [new TextSpan(Text, false, null)];
        // The style's own capitals know no language.
        if (Style.Caps && _language == "tr")
            spans = [.. spans.Select(span => span with { Text = Capitals.Of(span.Text, _language) })];
        return _layout = new TextLayout(spans, Style, Rich ? BoldOf(Style) : Style, room + 0.5f, Lines == 0 ? int.MaxValue : Lines);
    }

    private void Show(string text)
    {
        if (_text == text)
            return;
        _text = text;
        Changed();
    }

    private void Changed()
    {
        _layout = null;
        Invalidate();
        InvalidateLayout();
    }

    private static readonly ConcurrentDictionary<TextStyle, TextStyle> BoldStyles = [];

    private static TextStyle BoldOf(TextStyle style)
    {
        if (!BoldStyles.TryGetValue(style, out var bold))
            BoldStyles[style] = bold = style with { Weight = Math.Max(700, style.Weight) };
        return bold;
    }
}
