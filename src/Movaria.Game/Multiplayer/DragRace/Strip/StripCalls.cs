using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

// What players ask of a strip. It answers by its fields.

internal readonly record struct RequestReservation(PlayerId CoReserver) : ICall<RequestReservation>
{
    public static ushort Number => 1;

    public static RequestReservation Read(ref WireReader reader) => new(new PlayerId(reader.Byte()));

    public void Write(WireWriter writer) => writer.Byte(CoReserver.Number);
}

internal readonly record struct ReleaseFullReservation : ICall<ReleaseFullReservation>
{
    public static ushort Number => 2;

    public static ReleaseFullReservation Read(ref WireReader reader) => default;

    public void Write(WireWriter writer) { }
}

internal readonly record struct RequestAreaQueueJoin : ICall<RequestAreaQueueJoin>
{
    public static ushort Number => 3;

    public static RequestAreaQueueJoin Read(ref WireReader reader) => default;

    public void Write(WireWriter writer) { }
}

internal readonly record struct RequestAreaQueueLeave : ICall<RequestAreaQueueLeave>
{
    public static ushort Number => 4;

    public static RequestAreaQueueLeave Read(ref WireReader reader) => default;

    public void Write(WireWriter writer) { }
}

/// <summary>One of the two can't race: both are to queue anew.</summary>
internal readonly record struct RequestAreaQueueRaceAbort(PlayerId Host, PlayerId Guest) : ICall<RequestAreaQueueRaceAbort>
{
    public static ushort Number => 5;

    public static RequestAreaQueueRaceAbort Read(ref WireReader reader) => new(new PlayerId(reader.Byte()), new PlayerId(reader.Byte()));

    public void Write(WireWriter writer)
    {
        writer.Byte(Host.Number);
        writer.Byte(Guest.Number);
    }
}

internal readonly record struct RequestAreaQueueSoloStart : ICall<RequestAreaQueueSoloStart>
{
    public static ushort Number => 6;

    public static RequestAreaQueueSoloStart Read(ref WireReader reader) => default;

    public void Write(WireWriter writer) { }
}
