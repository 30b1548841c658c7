/*
 * Kills a child process that buys parts, again and again at random moments, and checks that its
 * save folder holds each purchase whole or not at all. The players run side by side, each in a
 * folder of its own, and each new child goes on from what the last kill left there. Shopper starts
 * and kills the child, and a Shop on a copy of the folder reads the result.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Saving.Storage;

namespace Movaria.Game.Tests.Saving;

public sealed class KillTests : IDisposable
{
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
        // A journal left behind shows that a kill came during a write. Without one the test would
        // pass and prove nothing.
        Assert.True(journals.Sum() > 0, "No kill has hit the middle of a write.");
    }

    private int KillAgainAndAgain(int player)
    {
        var random = new Random(player);
        string folder = _folder.CreateSubdirectory($"player-{player}").FullName;
        int journals = 0;
        int parts = 0;
        for (int kill = 1; kill <= KillsEach; kill++)
        {
            bool isWholeGame = kill % 8 == 0;
            int saved = Shopper.StartAndKill(folder, isWholeGame ? null : parts, TimeSpan.FromMilliseconds(random.Next(12)));
            journals += Directory.GetFiles(folder, RecordStore.JournalFile).Length;

            // A copy, so that the next shopper meets the folder as the kill has left it.
            string copy = _folder.CreateSubdirectory($"copy-{player}-{kill}").FullName;
            foreach (string file in Directory.GetFiles(folder))
                File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));

            using var shop = new Shop(copy);
            parts = shop.Inventory.GetTotalCarItems();
            Assert.Equal(10_000, shop.Wealth);
            // The child may die after a save but before its report: with 12 reported, 12 or 13
            // parts are right.
            Assert.InRange(parts, saved, saved + 1);
            Assert.Equal(FileCondition.Good, shop.Saves.ConditionOf<EconomyData>());
            Assert.Equal(FileCondition.Good, shop.Saves.ConditionOf<InventoryData>());
        }

        return journals;
    }
}
