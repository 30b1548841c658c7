using Movaria.Game.Audio;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What is heard, and from where.</summary>
    public static class Audio
    {
        public static readonly Topic<(Guid Id, AudioElementID Element)> PLAY_RAIN = new("PlayRain");
    }
}
