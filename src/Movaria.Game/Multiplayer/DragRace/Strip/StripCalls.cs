using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

// What players ask of a strip. It answers by its fields.

internal readonly record struct RequestReservation(PlayerId CoReserver) : ICall<RequestReservation>
{
    public static ushort Number => 1;

    public static RequestReservation Read(ref WireReader reader) => new(new PlayerId(reader.Byte()));

    public void Write(WireWriter writer) => writer.Byte(CoReserver.Number);
}

internal readonly record struct ReleaseFullReservation : IPlainCall<ReleaseFullReservation>
{
    public static ushort Number => 2;
}

internal readonly record struct RequestAreaQueueJoin : IPlainCall<RequestAreaQueueJoin>
{
    public static ushort Number => 3;
}

internal readonly record struct RequestAreaQueueLeave : IPlainCall<RequestAreaQueueLeave>
{
    public static ushort Number => 4;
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

internal readonly record struct RequestAreaQueueSoloStart : IPlainCall<RequestAreaQueueSoloStart>
{
    public static ushort Number => 6;
}
