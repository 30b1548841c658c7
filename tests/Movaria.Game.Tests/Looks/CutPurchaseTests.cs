using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Saving;

namespace Movaria.Game.Tests.Looks;

/// <summary>A game that is killed while it writes that a part was bought.</summary>
public sealed class CutPurchaseTests : IDisposable
{
    private const string Turbo = CarPerformanceManager.TURBO;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("movaria-purchase-");

    public void Dispose() => _folder.Delete(recursive: true);

    [Theory]
    [InlineData("Journal", false)]
    [InlineData("EconomyData", true)]
    [InlineData("CarsPerformanceData", true)]
    public void ThePlayerHasEitherThePartOrTheMoney(string cutAt, bool isBought)
    {
        string saves = _folder.CreateSubdirectory("saves").FullName,
            left = _folder.CreateSubdirectory("left").FullName;
        int spent;
        using (var game = new CustomizeGame(saves))
        {
            game.Press("PerformanceTab", $"{Turbo}PartUI");
            PersistentDataManager.Instance.SaveData();
            game.Game.Host.StepFor(1);

            // A folder of this name stops the write at this file: what lies there then is what a kill leaves.
            string obstacle = Path.Combine(saves, $"{cutAt}.json.new");
            Directory.CreateDirectory(obstacle);
            game.Press("PerformanceUpgrade");
            spent = game.Spent;
            game.Game.Host.StepFor(1);
            foreach (string file in Directory.GetFiles(saves, "*.json"))
                File.Copy(file, Path.Combine(left, Path.GetFileName(file)));
            Directory.Delete(obstacle);
        }

        Assert.True(spent > 0);
        Assert.Equal(isBought, File.Exists(Path.Combine(left, "Journal.json")));
        Assert.Equal(isBought ? (50_000 - spent, 1) : (50_000, 0), Open(left));
    }

    private static (int Money, int Level) Open(string folder)
    {
        using var game = new GameHost(new SavingFeature().AddServices, new GameOptions { SaveFolder = folder });
        var saves = game.Get<PersistentDataManager>();
        var engine = saves.GetData<CarsPerformanceData>().Data["veyle"].PerformanceSaveData.CarPerformanceContainer.CarSetups[0].Engines[0];
        return (saves.GetData<EconomyData>().Money, engine.EngineUpgrades.Find(part => part.UpgradeName == Turbo)!.CurrentTierIndex);
    }
}
