/*
 * A button with a moving line of paint and a badge for what is new. Ticks advance a position in a
 * ring of colours, and painting mixes the two neighbours of that position. Attaching starts the
 * ticker and subscribes to tutorial progress, which shows or hides the badge; detaching ends the
 * subscription.
 */
using Movaria.Game.Progress;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Garage.Elements;

/// <summary>
/// Leads to the customize screen. While it can be pressed, a line of paint along its edge goes through the colours. It is
/// marked as new until the player has seen how liveries are made.
/// </summary>
internal sealed class UICustomizeCarButton : Button, ITicker
{
    private const float SecondsPerColour = 2.5f;

    private static readonly SKColor[] Paints = [Palette.Signal, Palette.Go, Palette.Route, Palette.Brake, Palette.Amber];

    private readonly TutorialsManager _tutorials = GameHost.Current.Get<TutorialsManager>();
    private readonly Badge _new = new(Localized.Text("NEW_LABEL")) { Name = "LiveryIsNew" };
    /// <summary>
    /// The whole part is an index into Paints, the fraction the way to the next colour.
    /// </summary>
    private float _paint;

    public UICustomizeCarButton(string text)
        : base(text)
    {
        // Two more buttons share its row.
        Padding = new Edges(10, 0);
        Add(_new.Pin(Anchor.TopRight, top: -9, right: -6));
    }

    public bool Tick(float seconds)
    {
        // The remainder keeps the position below 5, so it is a valid index; a full round takes 5 ×
        // 2.5 = 12.5 seconds. A disabled button goes back to 0, which repaints it once to remove
        // the line and then no more.
        float paint = Enabled ? (_paint + seconds / SecondsPerColour) % Paints.Length : 0;
        if (paint != _paint)
            Invalidate();
        _paint = paint;
        return Root is not null;
    }

    protected override void OnAttached()
    {
        base.OnAttached();
        Root!.AddTicker(this);
        // The event reports only changes, so the current state is read right after subscribing.
        // That also catches up on progress made while the button was detached.
        _tutorials.TutorialProgressChanged += Refresh;
        Refresh(TutorialType.LiveryCreator, _tutorials.IsTutorialCompleted(TutorialType.LiveryCreator));
    }

    protected override void OnDetached()
    {
        // Without this the manager would keep hold of the detached button and go on calling it.
        _tutorials.TutorialProgressChanged -= Refresh;
        base.OnDetached();
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        if (!Enabled)
            return;

        // At 4.6 the colour is 60% of the way from the last paint to the first, as the index after
        // 4 wraps to 0.
        int colour = (int)_paint;
        var (from, to) = (Paints[colour], Paints[(colour + 1) % Paints.Length]);
        painter.Fill(SKRect.Create(4, Bounds.Height - 3, Bounds.Width - 12, 3), Mixed(from, to, _paint - colour), 1, Corner.Lean);
    }

    /// <summary>
    /// The event comes for other tutorials too, and these must not touch the badge.
    /// </summary>
    private void Refresh(TutorialType tutorial, bool isDone)
    {
        if (tutorial == TutorialType.LiveryCreator)
            _new.Visible = !isDone;
    }

    private static SKColor Mixed(SKColor from, SKColor to, float share) =>
        new(Between(from.Red, to.Red, share), Between(from.Green, to.Green, share), Between(from.Blue, to.Blue, share));

    /// <summary>
    /// The share lies from 0 to below 1, so the result stays between two bytes and the cast can't
    /// overflow.
    /// </summary>
    private static byte Between(byte from, byte to, float share) => (byte)float.Lerp(from, to, share);
}
