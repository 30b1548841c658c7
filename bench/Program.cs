namespace Movaria.Bench;

internal static class Program
{
    private static int Main(string[] names)
    {
        var cases = Feature.FindAll<WorstCase>(typeof(Program).Assembly).ToDictionary(CommandName.Of);
        if (names.Length == 0 || !names.All(cases.ContainsKey))
        {
            Console.WriteLine(string.Join('\n', cases.Keys));
            return names.Length == 0 ? 0 : 2;
        }

        RuntimeTuning.Apply();
        foreach (string name in names)
            cases[name].Run(new Meter(name));
        return 0;
    }
}
