namespace Movaria.Game.Looks.Customize;

/// <summary>The room that a screen leaves for the car.</summary>
/// <param name="Centre">From (0, 0) at the bottom left of the picture to (1, 1).</param>
/// <param name="Size">Shares of the picture's width and height.</param>
/// <param name="Turns">Whether the stand turns by itself while the player leaves it alone.</param>
public readonly record struct CarFraming(Vector2 Centre, Vector2 Size, bool Turns = false)
{
    /// <summary>Degrees by which the player may look down on a car, in place of the usual ones: for work on its roof.</summary>
    public float? HighestPitch { get; init; }

    public static readonly CarFraming Menu = new(new(0.6f, 0.47f), new(0.58f, 0.56f), Turns: true),
        Browsing = new(new(0.41f, 0.52f), new(0.5f, 0.4f)),
        Customizing = new(new(0.51f, 0.58f), new(0.47f, 0.44f));
}

/// <summary>A screen that wants the car elsewhere than the main menu has it.</summary>
public interface IFramesCar
{
    CarFraming Framing { get; }
}
