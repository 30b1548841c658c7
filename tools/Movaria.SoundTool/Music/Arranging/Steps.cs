namespace Movaria.SoundTool.Music.Arranging;

/// <summary>Rhythms as text, one character per sixteenth: '-' rests, '_' holds the note before, blanks are ignored.</summary>
internal static class Steps
{
    public readonly record struct Step(double Beat, double Beats, char Sign);

    /// <summary>As <see cref="Fill"/>, but a long note over a change of chords is played again there.</summary>
    public static IEnumerable<Step> FillChords(Passage passage, string pattern)
    {
        foreach (var step in Fill(passage, pattern))
        {
            double end = step.Beat + step.Beats,
                beat = step.Beat;
            foreach (var span in passage.Chords.Where(span => span.Beat > step.Beat + 0.01 && span.Beat < end - 0.01))
            {
                yield return new Step(beat, span.Beat - beat, step.Sign);
                beat = span.Beat;
            }
            yield return new Step(beat, end - beat, step.Sign);
        }
    }

    /// <summary>Repeats the pattern until the passage is full.</summary>
    public static IEnumerable<Step> Fill(Passage passage, string pattern)
    {
        string steps = pattern.Replace(" ", "");
        int count = passage.Bars * passage.StepsPerBar;
        if (steps.Length == 0 || steps.Length % passage.StepsPerBar != 0)
            throw new FormatException($"'{pattern}' has {steps.Length} steps, a bar has {passage.StepsPerBar}.");
        for (int i = 0; i < count; i++)
        {
            char sign = steps[i % steps.Length];
            if (sign is '-' or '_')
                continue;
            int length = 1;
            while (i + length < count && steps[(i + length) % steps.Length] == '_')
                length++;
            yield return new Step(passage.Start + i * 0.25, length * 0.25, sign);
        }
    }

    /// <summary>X accent, x normal, o soft, g ghost.</summary>
    public static float Velocity(char sign) =>
        sign switch
        {
            'X' => 1f,
            'x' => 0.78f,
            'o' => 0.5f,
            'g' => 0.26f,
            _ => 0f,
        };
}
