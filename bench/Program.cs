/*
 * Runs the benchmark cases named on the command line in the order given, each with its own meter.
 * Without names, or with an unknown one, it only lists the known names.
 */
namespace Movaria.Bench;

internal static class Program
{
    private static int Main(string[] wanted)
    {
        string[] names = [.. wanted.Select(one => one.Split(':')[0])];
        var cases = Feature.FindAll<WorstCase>(typeof(Program).Assembly).ToDictionary(CommandName.Of);
        if (names.Length == 0 || !names.All(cases.ContainsKey))
        {
            Console.WriteLine(string.Join('\n', cases.Keys));
            return names.Length == 0 ? 0 : 2;
        }

        RuntimeTuning.Apply();
        foreach (var (name, one) in names.Zip(wanted))
        {
            // "name:a,b" gives the maps a and b; a bare name, or one with a second colon, gives
            // none.
            cases[name].OnlyMaps = one.Split(':') is [_, var maps] ? maps.Split(',') : [];
            cases[name].Run(new Meter(name));
        }

        return 0;
    }
}
