using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace.Lobby;

// What the racers report, beside their finishes and their votes for a rematch. Each of it counts for its sender.

/// <param name="Stake">Both must be there for the same one.</param>
internal readonly record struct SetPlayerReady(string CarId, int Stake) : ICall<SetPlayerReady>
{
    public const int LongestId = 128;

    public static ushort Number => 1;

    public static SetPlayerReady Read(ref WireReader reader) => new(reader.Text(LongestId), reader.Int());

    public void Write(WireWriter writer)
    {
        writer.Text(CarId);
        writer.Int(Stake);
    }
}

/// <param name="IsPaid">False if the racer doesn't have the money any more.</param>
internal readonly record struct TellStake(bool IsPaid) : ICall<TellStake>
{
    public static ushort Number => 4;

    public static TellStake Read(ref WireReader reader) => new(reader.Bool());

    public void Write(WireWriter writer) => writer.Bool(IsPaid);
}
