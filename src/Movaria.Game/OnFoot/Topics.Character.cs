namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The player on foot.</summary>
    public static class Character
    {
        /// <summary>In kilometres, frame by frame.</summary>
        public static readonly Topic<float> DISTANCE_WALKED = new("characterDistanceWalked");
    }
}
