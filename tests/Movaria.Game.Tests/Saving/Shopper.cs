/*
 * Starts the test program a second time as a child that saves purchases until it is killed.
 * StartAndKill, in the parent, hands over the folder and the number of parts in environment
 * variables, waits for the first line and kills the child after the delay. In the child, the
 * module initialiser finds the folder and shops instead of letting any test run. A number is
 * printed only after its purchase is saved, so the folder holds at least what was last reported.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text;
using Movaria.Game.Saving.Storage;

namespace Movaria.Game.Tests.Saving;

/// <summary>This very program, started as a child that buys parts without pause and prints how many it has saved.</summary>
internal static class Shopper
{
    private const string FolderVariable = "MOVARIA_SHOPPER_FOLDER";
    private const string PartsVariable = "MOVARIA_SHOPPER_PARTS";

    private static readonly TimeSpan LongestStart = TimeSpan.FromMinutes(2);

    /// <summary>Answers the number of parts that the shopper last reported as saved.</summary>
    /// <param name="partsSoFar">Given these, it makes its records by hand, which starts much sooner than a game.</param>
    public static int StartAndKill(string folder, int? partsSoFar, TimeSpan delay)
    {
        string program = Path.Combine(AppContext.BaseDirectory, typeof(Shopper).Assembly.GetName().Name!);
        var start = new ProcessStartInfo(program) { RedirectStandardOutput = true };
        start.Environment[FolderVariable] = folder;
        // Null becomes an empty text, which the child can't parse as a number, and so it plays a
        // whole game.
        start.Environment[PartsVariable] = $"{partsSoFar}";
        start.Environment["DOTNET_EnableDiagnostics"] = "0"; // A killed process would leave its pipes behind.
        using var shopper = Process.Start(start)!;
        string first;
        try
        {
            // The first line proves that buying has begun, so the delay counts from there and not
            // from the slow start.
            first = shopper.StandardOutput.ReadLineAsync().WaitAsync(LongestStart).GetAwaiter().GetResult()
                ?? throw new InvalidOperationException("The shopper has ended by itself.");
            Assert.False(shopper.WaitForExit(delay));
        }
        finally
        {
            shopper.Kill();
        }

        shopper.WaitForExit();
        // The kill may cut the last line short, so whatever follows the last line break is
        // dropped: "13\n14\n1" gives 14. If no whole line came after the first, that one counts.
        return int.Parse(shopper.StandardOutput.ReadToEnd().Split('\n')[..^1].LastOrDefault(first));
    }

    /// <summary>
    /// Runs when the assembly is loaded, before its other code. In a normal test run the variable
    /// is missing and nothing happens.
    /// </summary>
    [ModuleInitializer]
    internal static void ShopUntilKilled()
    {
        if (Environment.GetEnvironmentVariable(FolderVariable) is not { } folder)
            return;

        var buy = int.TryParse(Environment.GetEnvironmentVariable(PartsVariable), out int parts) ? ByHand(folder, parts) : InAGame(folder);
        // The limit ends a child whose parent never came to kill it.
        for (var alive = Stopwatch.StartNew(); alive.Elapsed.TotalSeconds < 60; )
            Console.WriteLine(buy());
        Environment.Exit(1);
    }

    private static Func<int> InAGame(string folder)
    {
        var shop = new Shop(folder);
        return () =>
        {
            shop.BuyPart();
            shop.EndFrame();
            return shop.Inventory.GetTotalCarItems();
        };
    }

    private static Func<int> ByHand(string folder, int parts)
    {
        var store = new RecordStore(new PlayerFiles(new GameOptions { SaveFolder = folder }), new Log());
        return () =>
        {
            string names = string.Join(',', Enumerable.Range(0, ++parts).Select(part => $"\"part {part}\""));
            // Both records go into one Queue call and so into one write. After two parts they hold
            // 9,994 and the names "part 0" and "part 1".
            store.Queue(
                new()
                {
                    ["EconomyData"] = Encoding.UTF8.GetBytes($$"""{ "EconomyData": { "Money": {{10_000 - parts * Shop.PartPrice}} } }"""),
                    ["InventoryData"] = Encoding.UTF8.GetBytes($$"""{ "InventoryData": { "CarParts": { "tumble": [{{names}}] } } }"""),
                }
            );
            store.WriteQueued();
            return parts;
        };
    }
}
