using SkiaSharp;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Everybody in a room has another colour, on the maps and in all lists, and it is the same for all who see it.</summary>
internal static class PlayerColours
{
    private static readonly SKColor[] Colours =
    [
        new(0xFFFF5A5F),
        new(0xFF35C2FF),
        new(0xFFFFC233),
        new(0xFF5BE37D),
        new(0xFFC58CFF),
        new(0xFFFF8A3D),
        new(0xFF2FE0C8),
        new(0xFFFF8FCB),
    ];

    /// <param name="code">The player's seat, from 1.</param>
    public static SKColor Of(int code) => Colours[(code % Colours.Length + Colours.Length) % Colours.Length];
}
