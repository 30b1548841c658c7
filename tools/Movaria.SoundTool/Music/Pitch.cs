namespace Movaria.SoundTool.Music;

/// <summary>Turns note names such as F#4 or Bb2 into key numbers (A4 is 69) and frequencies.</summary>
public static class Pitch
{
    public static float Hertz(int midi) => 440f * MathF.Pow(2f, (midi - 69) / 12f);

    public static int Midi(string name)
    {
        int step = name[0] switch
        {
            'C' => 0,
            'D' => 2,
            'E' => 4,
            'F' => 5,
            'G' => 7,
            'A' => 9,
            'B' => 11,
            _ => throw new FormatException($"'{name}' is not a note."),
        };
        int at = 1;
        if (name[at] == '#')
            (step, at) = (step + 1, at + 1);
        else if (name[at] == 'b')
            (step, at) = (step - 1, at + 1);
        return 12 * (int.Parse(name[at..]) + 1) + step;
    }
}
