using Movaria.Sound.Output;

namespace Movaria.Engine.Playing;

public sealed partial class Player
{
    /// <summary>Waits, and tells how loud the game was meanwhile.</summary>
    public Task<LevelMeter> Listen(float seconds) => Listen(Wait(seconds));

    /// <summary>How loud the game is until a part of the play has ended.</summary>
    public Task<LevelMeter> Listen(Task span) =>
        Game.Get<SoundModule>().Recorder?.Measure(span) ?? throw new PlayException("Only a scripted game records its sound.");
}
