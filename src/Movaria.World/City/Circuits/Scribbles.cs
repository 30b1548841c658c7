using Movaria.City.Plan;
using Movaria.City.Surfaces;

namespace Movaria.City.Circuits;

/// <summary>What the spectators have painted on the asphalt overnight, to be read by the drivers.</summary>
internal static class Scribbles
{
    private const float Spacing = 130,
        Pixel = .55f;
    private const int Rows = 5;

    private static readonly string[] Words = ["GO", "ALLEZ", "*", "HOP", "VAI", "* *", "GAS"];

    /// <summary>From top to bottom, a bit for each place; an asterisk is a heart.</summary>
    private static readonly Dictionary<char, int[]> Letters = new()
    {
        ['A'] = [0b0110, 0b1001, 0b1111, 0b1001, 0b1001],
        ['E'] = [0b1111, 0b1000, 0b1110, 0b1000, 0b1111],
        ['G'] = [0b0111, 0b1000, 0b1011, 0b1001, 0b0111],
        ['H'] = [0b1001, 0b1001, 0b1111, 0b1001, 0b1001],
        ['I'] = [0b0100, 0b0100, 0b0100, 0b0100, 0b0100],
        ['L'] = [0b1000, 0b1000, 0b1000, 0b1000, 0b1111],
        ['O'] = [0b0110, 0b1001, 0b1001, 0b1001, 0b0110],
        ['P'] = [0b1110, 0b1001, 0b1110, 0b1000, 0b1000],
        ['S'] = [0b0111, 0b1000, 0b0110, 0b0001, 0b1110],
        ['V'] = [0b1001, 0b1001, 0b1001, 0b0110, 0b0110],
        ['Z'] = [0b1111, 0b0001, 0b0110, 0b1000, 0b1111],
        ['*'] = [0b01010, 0b11111, 0b11111, 0b01110, 0b00100],
        [' '] = [0, 0, 0, 0, 0],
    };

    public static void Build(MeshBuilder marks, RoadShape road, float from, float to)
    {
        for (var s = MathF.Ceiling(from / Spacing) * Spacing; s < to - 8; s += Spacing)
        {
            var dice = new Dice((int)s + road.Section.Number * 7);
            Write(marks, road, dice.Pick(Words), s, road.Middle + dice.Between(-.8f, .8f));
        }
    }

    private static void Write(MeshBuilder marks, RoadShape road, string word, float at, float middle)
    {
        // Letters on a road are stretched, or nobody in a car could read them.
        const float stretch = 2.4f;
        float pitch = 5 * Pixel,
            left = middle - word.Length * pitch / 2;
        for (var i = 0; i < word.Length; i++)
        {
            var rows = Letters[word[i]];
            var width = word[i] == '*' ? 5 : 4;
            for (var row = 0; row < Rows; row++)
            for (var column = 0; column < width; column++)
                if ((rows[row] >> (width - 1 - column) & 1) != 0)
                    RoadMarkings.Stripe(
                        marks,
                        road,
                        left + i * pitch + (column + .5f) * Pixel,
                        at + (Rows - 1 - row) * Pixel * stretch,
                        at + (Rows - row) * Pixel * stretch,
                        Pixel
                    );
        }
    }
}
