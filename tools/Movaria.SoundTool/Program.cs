/*
 * Renders the catalogue sounds and voice lines that the given folder lacks, prints their paths and
 * returns 0, or 2 without an existing folder.
 */
using Movaria.SoundTool;
using Movaria.SoundTool.Rendering;

if (args is not [var folder] || !Directory.Exists(folder))
{
    Console.Error.WriteLine("Renders the sounds that have no file yet: dotnet run --project tools/Movaria.SoundTool -- content/sounds");
    return 2;
}

IReadOnlyList<string> rendered = [.. SoundBuilder.Build(folder), .. VoiceLines.Build(folder)];
foreach (string file in rendered)
    Console.WriteLine(file);
Console.WriteLine($"{rendered.Count} rendered");
return 0;
