using Movaria.Game.Driving.Controls;
using SkiaSharp;

namespace Movaria.Game.Hud.Gears;

/// <summary>One slot of the automatic's selector.</summary>
/// <param name="Place">Its middle, on the selector's plate.</param>
public sealed record GearBoxElement(GearType Type, string Text, SKPoint Place);
