namespace Movaria.Sound.Synthesis;

internal static class Dying
{
    /// <summary>One step of a level that dies away. It never arrives among the denormal numbers, with which processors are very slow.</summary>
    public static float Fall(float level, float factor) => level * factor + 1e-18f;
}
