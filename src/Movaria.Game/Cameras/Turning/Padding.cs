namespace Movaria.Game.Cameras.Turning;

/// <summary>Margins of the window. Below 1 they are a share of its width or height, from 1 on pixels.</summary>
public readonly record struct Padding(float Left, float Right, float Up, float Down)
{
    /// <param name="place">In pixels from the top left corner.</param>
    public bool Leaves(Vector2 place, Vector2 window)
    {
        Vector2 low = new(Pixels(Left, window.X), Pixels(Up, window.Y)),
            high = window - new Vector2(Pixels(Right, window.X), Pixels(Down, window.Y));
        return place == Vector2.Clamp(place, low, Vector2.Max(low, high));
    }

    private static float Pixels(float margin, float whole) => margin < 1 ? margin * whole : margin;
}
