using Movaria.Game.OnFoot.Movement;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The player on foot.</summary>
    public static class Character
    {
        /// <summary>The player gets out for the first time. Whoever adds an <see cref="IWalkerController"/> now moves him.</summary>
        public static readonly Topic<(SceneObject Walker, WalkStick Stick)> WALKER_CREATED = new("characterWalkerCreated");

        /// <summary>In kilometres, frame by frame.</summary>
        public static readonly Topic<float> DISTANCE_WALKED = new("characterDistanceWalked");
    }
}
