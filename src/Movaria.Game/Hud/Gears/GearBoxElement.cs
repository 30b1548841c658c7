using SkiaSharp;

namespace Movaria.Game.Hud.Gears;

public enum GearType
{
    Reverse,
    Parking,
    Drive,
    Manual,
}

/// <summary>One slot of the automatic's selector.</summary>
/// <param name="Place">Its middle, on the selector's plate.</param>
public sealed record GearBoxElement(GearType Type, string Text, SKPoint Place)
{
    public bool IsInReverse() => Type == GearType.Reverse;

    public bool IsInDrive() => Type == GearType.Drive;

    public bool IsInManual() => Type == GearType.Manual;
}
