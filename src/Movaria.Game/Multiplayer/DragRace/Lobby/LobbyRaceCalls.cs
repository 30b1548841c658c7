using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace.Lobby;

// What the racers report. Each of it counts for its sender.

internal readonly record struct SetPlayerReady(string CarId) : ICall<SetPlayerReady>
{
    public const int LongestId = 128;

    public static ushort Number => 1;

    public static SetPlayerReady Read(ref WireReader reader) => new(reader.Text(LongestId));

    public void Write(WireWriter writer) => writer.Text(CarId);
}

/// <summary>How it goes for a racer, once a second and at the finish.</summary>
/// <param name="Time">Seconds since green; 0 as long as he is on his way.</param>
internal readonly record struct PlayerFinished(float Time, int MaxSpeed, float ZeroToOneHundred) : ICall<PlayerFinished>
{
    public static ushort Number => 2;

    public static PlayerFinished Read(ref WireReader reader) => new(reader.Float(), reader.Int(0, 10_000), reader.Float());

    public void Write(WireWriter writer)
    {
        writer.Float(Time);
        writer.Int(MaxSpeed);
        writer.Float(ZeroToOneHundred);
    }
}

internal readonly record struct RaceAgain : IPlainCall<RaceAgain>
{
    public static ushort Number => 3;
}
