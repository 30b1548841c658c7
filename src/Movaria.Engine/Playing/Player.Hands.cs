/*
 * Turns what a script wants into input events, and finds the elements they are aimed at. Events
 * are handed to Input.Later instead of being raised on the spot. Hold, Release and Move return at
 * once, while the methods that give a task also wait, so a script that awaits them leaves the game
 * time between two events. A click by name first watches the element through Find and a hit test,
 * then goes the way of a click by pixels.
 */
namespace Movaria.Engine.Playing;

public sealed partial class Player
{
    private const float PressSeconds = 0.05f;

    private InputModule Input => field ??= game.Get<InputModule>();

    private UiRoot Root => field ??= game.Get<UiRoot>();

    public void Hold(Key key) => Input.Later(() => Input.KeyDown(key));

    public void Release(Key key) => Input.Later(() => Input.KeyUp(key));

    public void Hold(PadButton button) => Input.Later(() => Input.PadDown(button));

    public void Release(PadButton button) => Input.Later(() => Input.PadUp(button));

    public void Move(PadAxis axis, float value) => Input.Later(() => Input.PadMoved(axis, value));

    public async Task Press(Key key, float seconds = PressSeconds)
    {
        Hold(key);
        await Wait(seconds);
        Release(key);
        await Wait(PressSeconds);
    }

    public async Task Press(PadButton button, float seconds = PressSeconds)
    {
        Hold(button);
        await Wait(seconds);
        Release(button);
        await Wait(PressSeconds);
    }

    public Task Type(string text) => Do(() => Input.Text(text));

    public Task TurnWheel(float notches) => Do(() => Input.WheelTurned(new Vector2(0, notches)));

    public Task PointAt(Vector2 pixels) => Do(() => Input.MouseMoved(pixels));

    /// <summary>
    /// Each of the three steps waits 0.05 s, so a click takes about 0.15 s, and pointing, pressing
    /// and releasing don't fall together.
    /// </summary>
    public async Task Click(Vector2 pixels, PointerButton button = PointerButton.Primary, int clicks = 1)
    {
        await PointAt(pixels);
        await Do(() => Input.MouseDown(button, clicks));
        await Do(() => Input.MouseUp(button));
    }

    /// <summary>Waits until the element of that name stands still where a pointer can reach it, and clicks it.</summary>
    public async Task Click(string name)
    {
        Vector2? place = null;
        int stillFor = 0;
        if (!await Waiting.Wait.Until(HasSettled, atMost: 10))
            throw new PlayException(Sees(name) ? $"\"{name}\" can't be clicked: it is off, covered or moving" : $"there is no \"{name}\" to click");
        await Click(place!.Value);

        // The first sighting has nothing to compare with and counts 0, so it takes three looks in
        // a row, each less than half a pixel from the last. Losing sight of the element starts the
        // count anew. When this returns true, place is set.
        bool HasSettled()
        {
            var now = Find(name) is { } element ? ReachableMiddleOf(element) : null;
            stillFor = now is { } here && place is { } before && Vector2.Distance(here, before) < 0.5f ? stillFor + 1 : 0;
            place = now;
            return stillFor >= 2;
        }
    }

    public async Task Drag(Vector2 from, Vector2 to, float seconds = 0.3f, PointerButton button = PointerButton.Primary)
    {
        await PointAt(from);
        await Do(() => Input.MouseDown(button));
        // By default 0.3 s at 1/60 s makes about 18 moves. Even a drag of no length gets one, and
        // the last move has the factor 1, so it ends exactly at the target.
        for (int frame = 1, frames = Math.Max(1, (int)(seconds / FrameSeconds)); frame <= frames; frame++)
        {
            var place = Vector2.Lerp(from, to, frame / (float)frames);
            Input.Later(() => Input.MouseMoved(place));
            await Waiting.Wait.NextFrame();
        }

        await Do(() => Input.MouseUp(button));
    }

    public bool Sees(string name) => Find(name) is not null;

    /// <summary>The topmost element of that name that is shown.</summary>
    public Element? Find(string name) => Shown().LastOrDefault(element => element.Name == name);

    /// <summary>All elements that are shown, from the bottom up.</summary>
    public IEnumerable<Element> Shown() => Root.Layers.SelectMany(layer => ShownIn(layer.Content));

    /// <summary>A point of an element in pixels; (0, 0) is its top left corner, (1, 1) the opposite one.</summary>
    public Vector2 PlaceIn(Element element, float x = 0.5f, float y = 0.5f)
    {
        // Worked out in the layer's units, then scaled to pixels: left 100, width 40 and x 0.5
        // give 120, which is 240 pixels at a scale of 2.
        var area = element.ToLayer(element.LocalBounds);
        return new Vector2(area.Left + area.Width * x, area.Top + area.Height * y) * Root.Scale;
    }

    /// <summary>
    /// A hidden element takes its whole subtree with it. Parents come before their children, which
    /// is why Find takes the last match as the topmost.
    /// </summary>
    private static IEnumerable<Element> ShownIn(Element element) =>
        element is { Visible: true, Opacity: > 0.01f } ? element.Children.SelectMany(ShownIn).Prepend(element) : [];

    private Vector2? ReachableMiddleOf(Element element)
    {
        var middle = PlaceIn(element);
        // Where the hit test finds nothing, or something not inside the element, the answer is
        // null, and a click by name keeps waiting.
        return Root.HitTest(Root.FromPixels(middle.X, middle.Y))?.IsInside(element) == true ? middle : null;
    }

    private Task Do(Action report)
    {
        Input.Later(report);
        return Wait(PressSeconds);
    }
}
