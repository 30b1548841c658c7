using SkiaSharp;

namespace Movaria.Interface.Core;

/// <summary>
/// The whole interface of one window: four layers (screen, panels, popups, overlay), input, focus and time.
/// Screens are designed for at least 1280 x 720 units; every other window size only adds room on one axis.
/// </summary>
public sealed class UiRoot
{
    private const float DesignWidth = 1280,
        DesignHeight = 720;
    private readonly List<ITicker?> _tickers = [];

    public UiRoot()
    {
        Screen = new UiLayer(this);
        Panels = new UiLayer(this);
        PopupLayer = new UiLayer(this);
        Overlay = new UiLayer(this);
        Layers = [Screen, Panels, PopupLayer, Overlay];
        Pointers = new PointerRouter(this);
        Focus = new FocusNavigator(this);
        Popups = new PopupQueue(this);
        Tooltips = new TooltipWatcher(this);
    }

    public UiLayer Screen { get; }

    /// <summary>A layer of their own, so that their glass frosts the screen too.</summary>
    public UiLayer Panels { get; }
    public UiLayer PopupLayer { get; }
    public UiLayer Overlay { get; }
    public IReadOnlyList<UiLayer> Layers { get; }
    public PointerRouter Pointers { get; }
    public FocusNavigator Focus { get; }
    public PopupQueue Popups { get; }
    public TooltipWatcher Tooltips { get; }

    public ITextInputHost? TextInput { get; set; }

    /// <summary>The system's where there is a window; else one of our own.</summary>
    public IClipboard Clipboard { get; set; } = new OwnClipboard();

    /// <summary>Raised when "back" was pressed and no popup wanted it.</summary>
    public event Action? BackRequested;

    /// <summary>
    /// Asked before Enter presses the control with the focus. A handler that has something to confirm for the whole screen
    /// does so and answers true. Space still presses the control.
    /// </summary>
    public event Func<bool>? EnterPressed;

    /// <summary>Tells the game what to play for a click, a hover or a refusal.</summary>
    public event Action<UiCue>? Cued;

    /// <summary>Keeps pointers, keys and gamepad from everything but a <see cref="Cover"/>: for the time of a transition.</summary>
    public bool IsBlocked { get; set; }

    /// <summary>What hides all the rest and takes all input, such as a loading screen.</summary>
    public Element? Cover => Overlay.Content.ChildList.FindLast(static child => child is { Covers: true, Visible: true });

    /// <summary>Whether screens and popups hear the player now.</summary>
    public bool TakesInput => !IsBlocked && Cover is null;

    /// <summary>The code of the language that is shown. After a change all labels ask their <see cref="Label.Source"/> again.</summary>
    public string Language
    {
        get;
        set
        {
            field = value;
            foreach (var layer in Layers)
                Reword(layer.Content);
        }
    } = "en";

    public SKSizeI PixelSize { get; private set; }
    public float Scale { get; private set; } = 1;
    public SKSize Size { get; private set; }

    public void Resize(int width, int height)
    {
        PixelSize = new SKSizeI(width, height);
        Scale = Math.Min(width / DesignWidth, height / DesignHeight);
        Size = new SKSize(width / Scale, height / Scale);
        foreach (var layer in Layers)
            layer.Resize(Size);
    }

    /// <summary>Real seconds since the last frame, whether or not the game is paused.</summary>
    public void Update(float seconds)
    {
        seconds = Math.Min(seconds, 0.1f);
        RunTickers(seconds);
        for (var i = 0; i < Layers.Count; i++)
            Layers[i].RunLayout();
    }

    public void AddTicker(ITicker ticker)
    {
        if (!_tickers.Contains(ticker))
            _tickers.Add(ticker);
    }

    private void RunTickers(float seconds)
    {
        // Tickers may start others, also one that has just ended; those wait behind "count" for the next frame.
        for (int i = 0, count = _tickers.Count; i < count; i++)
            if (_tickers[i]?.Tick(seconds) == false)
                _tickers[i] = null;
        _tickers.RemoveAll(static ticker => ticker is null);
    }

    public void Play(UiCue cue) => Cued?.Invoke(cue);

    public SKPoint FromPixels(float x, float y) => new(x / Scale, y / Scale);

    public void GoBack()
    {
        if (!TakesInput)
            return;
        if (Menu is { } menu)
            menu.Close();
        else if (!Popups.CloseCurrent())
            BackRequested?.Invoke();
    }

    internal bool TakesEnter() => EnterPressed?.Invoke() == true;

    public void Text(string text) => Focus.Listener?.OnText(text);

    /// <summary>Unfinished words of an input method; empty when they were accepted or dropped.</summary>
    public void TextEditing(string text, int caret) => Focus.Listener?.OnTextEditing(text, caret);

    /// <summary>Keys and pad stay inside the topmost open menu, popup or modal panel.</summary>
    public Element InputScope => Foreground ?? Screen.Content;

    /// <summary>What has come over the screen and takes all input; null for nothing.</summary>
    internal Element? Foreground => Cover ?? Menu ?? Popups.Scope ?? Modal;

    private FloatingMenu? Menu => (FloatingMenu?)Overlay.Content.ChildList.FindLast(static e => e is FloatingMenu);

    private Element? Modal => ModalOn(Panels) ?? ModalOn(Screen);

    private static Element? ModalOn(UiLayer layer) => layer.Content.ChildList.FindLast(static e => e is { IsModal: true, Visible: true });

    /// <summary>The topmost element that would take a press there.</summary>
    public Element? HitTest(SKPoint position, bool disabledToo = false)
    {
        if (!TakesInput)
            return Cover?.HitTest(position);
        for (var i = Layers.Count - 1; i >= 0; i--)
        {
            // A panel that is still coming in takes no press, and lets none through.
            if (Layers[i] == Panels && Modal is { Inert: true } coming)
                return coming;
            if (Layers[i].Content.HitTest(position, disabledToo) is { } hit)
                return hit;
        }
        return null;
    }

    /// <summary>Whether an area covers nothing that the player now reads or presses.</summary>
    public bool IsFree(SKRect area) => !Uses(InputScope, area);

    private bool Uses(Element element, SKRect area)
    {
        if (!element.Visible)
            return false;
        var own =
            element is Label { Text.Length: > 0 } label ? label.TextBounds
            // What fills the window, as a map does, can spare a corner.
            : element.Focusable && element.Bounds.Size != Size ? element.LocalBounds
            : SKRect.Empty;
        return !own.IsEmpty && element.ToLayer(own).IntersectsWith(area) || element.ChildList.Exists(child => Uses(child, area));
    }

    internal bool Reaches(Element element) => Cover is { } cover ? element.IsInside(cover) : !IsBlocked;

    private static void Reword(Element element)
    {
        (element as Label)?.Reword();
        foreach (var child in element.ChildList)
            Reword(child);
    }

    internal void Forget(Element gone)
    {
        Pointers.Forget(gone);
        if (Focus.Current?.IsInside(gone) == true)
            Focus.Set(null, Focus.RingVisible);
    }

    private sealed class OwnClipboard : IClipboard
    {
        public string Text { get; set; } = "";
    }
}
