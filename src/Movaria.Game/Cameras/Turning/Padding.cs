namespace Movaria.Game.Cameras.Turning;

/// <summary>Margins of the window. Below 1 they are a share of its width or height, from 1 on pixels.</summary>
public readonly record struct Padding(float Left, float Right, float Up, float Down)
{
    /// <param name="place">In pixels from the top left corner.</param>
    public bool Leaves(Vector2 place, Vector2 window)
    {
        var (low, high) = Within(window);
        return place == Vector2.Clamp(place, low, Vector2.Max(low, high));
    }

    /// <summary>Two corners, in pixels, of what they leave of the window.</summary>
    public (Vector2 Low, Vector2 High) Within(Vector2 window) =>
        (new(Pixels(Left, window.X), Pixels(Up, window.Y)), window - new Vector2(Pixels(Right, window.X), Pixels(Down, window.Y)));

    private static float Pixels(float margin, float whole) => margin < 1 ? margin * whole : margin;
}
