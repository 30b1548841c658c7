namespace Movaria.Session.Wire;

/// <summary>A player in a room, from 1. 0 is nobody.</summary>
public readonly record struct PlayerId(byte Number)
{
    public static readonly PlayerId None = default;

    public bool IsSomebody => Number != 0;

    public override string ToString() => $"player {Number}";
}

/// <summary>
/// An object in a room. The upper half names the player who made it, so everyone can give out ids without asking;
/// 0 there stands for the objects that belong to the map.
/// </summary>
public readonly record struct ObjectId(ushort Number)
{
    public static readonly ObjectId None = default;

    public ObjectId(PlayerId maker, byte number)
        : this((ushort)(maker.Number << 8 | number)) { }

    public PlayerId Maker => new((byte)(Number >> 8));

    public bool IsSceneObject => Number is > 0 and < 256;

    public override string ToString() => $"object {Number >> 8}.{Number & 255}";
}

/// <summary>Says what a large message is about; the game decides what the four numbers mean.</summary>
public readonly record struct DataKey(int A, int B, int C, int D);
