namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Putting the player back on the road.</summary>
    public static class Respawn
    {
        /// <summary>The car had fallen off the map or into the water.</summary>
        public static readonly Topic CAR_RESCUED = new("CarRescued");
        public static readonly Topic RESPAWN_CAR = new("CarRespawnd");
        public static readonly Topic RESPAWN_CHARACTER = new("CharacterRespawnd");
        public static readonly Topic RESPAWN_CAR_PROXIMITY = new("CharacterRespawndProximity");
    }
}
