namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>How far the player has driven.</summary>
    public static partial class Car
    {
        public static readonly Topic<float> DISTANCE_DRIVEN_CHANGED = new("carDistanceDrivenChanged");
    }
}
