using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Players;

public enum MPPlayerState
{
    Car,
    Character,
}

/// <summary>What everybody in a session knows of a player.</summary>
internal sealed class NetworkPlayer : Replica
{
    private const int NameLength = 128;

    private readonly Field<int> _state;

    public NetworkPlayer()
    {
        Car = Reference();
        _state = Number(0, (int)MPPlayerState.Character);
        Nickname = Text(NameLength);
        SocialUID = Text(NameLength);
        AlreadyAnnounced = Flag();
    }

    /// <summary>The car that he drives, or has got out of.</summary>
    public Field<ObjectId> Car { get; }

    public MPPlayerState State
    {
        get => (MPPlayerState)_state.Value;
        set => _state.Value = (int)value;
    }

    public Field<string> Nickname { get; }

    /// <summary>What he says of himself; <see cref="UserId"/> prefers what the server says.</summary>
    public Field<string> SocialUID { get; }

    /// <summary>He was there before: whoever comes later is not told of him.</summary>
    public Field<bool> AlreadyAnnounced { get; }

    public string UserId => Session.Find(Owner) is { UserId: { Length: > 0 } known } ? known : SocialUID.Value;

    /// <summary>From 1 to the room's size, and nobody else's: for his colour on the maps.</summary>
    public int ColorCode => Session.Find(Owner)?.Seat ?? 1;
}
