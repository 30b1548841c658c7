using System.Diagnostics;
using System.Runtime.CompilerServices;
using Movaria.Game.Economy;

namespace Movaria.Game.Tests.Saving;

/// <summary>Starts this very program as a shopper who saves without pause, and kills it.</summary>
public sealed class KillTests : IDisposable
{
    private const string FolderVariable = "MOVARIA_SHOP_UNTIL_KILLED";
    private const int Players = 8;
    private const int KillsEach = 25;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("movaria-kills-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public async Task KilledWhileSavingAPlayerHasTheOldOrTheNewRecordsAndNeverHalfAPurchase()
    {
        int[] journals = await Task.WhenAll(
            Enumerable.Range(0, Players).Select(player => Task.Factory.StartNew(() => KillAgainAndAgain(player), TaskCreationOptions.LongRunning))
        );
        Assert.True(journals.Sum() > 0, "No kill has hit the middle of a write.");
    }

    [ModuleInitializer]
    internal static void ShopUntilKilled()
    {
        if (Environment.GetEnvironmentVariable(FolderVariable) is not { } folder)
            return;

        var shop = new Shop(folder);
        for (var alive = Stopwatch.StartNew(); alive.Elapsed.TotalSeconds < 30; )
        {
            shop.BuyPart();
            shop.Host.Step();
            SpinWait.SpinUntil(() => !shop.Host.Dispatcher.HasBackgroundWork);
            Console.WriteLine(shop.Inventory.GetTotalCarItems());
        }

        Environment.Exit(1);
    }

    /// <summary>Answers the number of parts that the shopper last reported as saved.</summary>
    private static int ShopAndKill(string folder, TimeSpan delay)
    {
        string program = Path.Combine(AppContext.BaseDirectory, typeof(KillTests).Assembly.GetName().Name!);
        var start = new ProcessStartInfo(program) { RedirectStandardOutput = true };
        start.Environment[FolderVariable] = folder;
        start.Environment["DOTNET_EnableDiagnostics"] = "0"; // A killed process would leave its pipes behind.
        start.Environment["DOTNET_EnableWriteXorExecute"] = "0"; // Compiling is most of a shopper's life; this makes it quicker.
        using var shopper = Process.Start(start)!;
        string first = shopper.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The shopper has ended by itself.");
        Assert.False(shopper.WaitForExit(delay));
        shopper.Kill();
        shopper.WaitForExit();
        return int.Parse(shopper.StandardOutput.ReadToEnd().Split('\n')[..^1].LastOrDefault(first));
    }

    private int KillAgainAndAgain(int player)
    {
        var random = new Random(player);
        string folder = _folder.CreateSubdirectory($"player-{player}").FullName;
        int journals = 0;
        for (int kill = 0; kill < KillsEach; kill++)
        {
            int saved = ShopAndKill(folder, TimeSpan.FromMilliseconds(random.Next(12)));
            journals += Directory.GetFiles(folder, "Journal.json").Length;

            // A copy, so that the next shopper meets the folder as the kill has left it.
            string copy = _folder.CreateSubdirectory($"copy-{player}-{kill}").FullName;
            foreach (string file in Directory.GetFiles(folder))
                File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));

            using var shop = new Shop(copy);
            Assert.Equal(10_000, shop.Wealth);
            Assert.InRange(shop.Inventory.GetTotalCarItems(), saved, saved + 1);
            Assert.Equal(FileCondition.Good, shop.Saves.ConditionOf<EconomyData>());
            Assert.Equal(FileCondition.Good, shop.Saves.ConditionOf<InventoryData>());
        }

        return journals;
    }
}
