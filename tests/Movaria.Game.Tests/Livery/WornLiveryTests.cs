using Movaria.Game.Cars.Ownership;
using Movaria.Game.Garage;
using Movaria.Game.Livery;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.Tests.Looks;
using SkiaSharp;

namespace Movaria.Game.Tests.Livery;

/// <summary>The livery of the car on the stand, with its file on disk.</summary>
public sealed class WornLiveryTests : IDisposable
{
    private const string Car = "veyle";

    private readonly string _folder = Directory.CreateTempSubdirectory("movaria-").FullName;

    private static LiveryTarget Target => GarageCarSpawner.Instance.ActiveCar!.Object.GetRequired<LiveryTarget>();

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void ALiveryIsFoundAgainAndGoesWithTheAccount()
    {
        string painted;
        using (var game = new CustomizeGame(_folder))
        {
            Paint(game);
            painted = Stored(game)!;
        }

        using (var game = new CustomizeGame(_folder))
        {
            Assert.Equal(painted, Stored(game));
            var layers = game.Game.Host.Get<LayerManager>();
            Target.BeginEditing(layers);
            Target.SaveLayers("for-others");
            Assert.Equal(["for-others", Car], game.Game.Host.Get<LiveryPersistence>().GetAvailableSaves());
            layers.ClearAllLayers();
            Assert.True(Target.LoadLayers("for-others"));
            Assert.False(Target.LoadLayers("missing"));
            Target.EndEditing();
            Assert.Equal(painted, Stored(game));

            Assert.True(PersistentDataManager.Instance.DeleteAllData());
            Assert.Null(Stored(game));
        }

        Assert.False(Directory.Exists(Path.Combine(_folder, LiveryPersistence.LiveriesFolder)));
    }

    [Fact]
    public void ACarWearsWhatItsFactoryPaintedUntilItsOwnerPaintsIt()
    {
        using var game = new CustomizeGame(_folder);
        var (host, layers) = (game.Game.Host, game.Game.Host.Get<LayerManager>());
        foreach (string car in host.Get<Assets>().AddressesIn("cars/liveries").Select(Path.GetFileName).OfType<string>())
        {
            game.Show(car);
            Assert.False(Target.HasPersistentSave());
            Target.BeginEditing(layers);
            Assert.NotEqual(0, layers.GetLayerCount());
            layers.ClearAllLayers();
            Target.EndEditing();
            Target.BeginEditing(layers);
            Assert.Equal(0, layers.GetLayerCount());
            Target.EndEditing();
            Target.DeletePersistentSave();
            Assert.False(Target.HasPersistentSave());
            Assert.NotNull(Target.ReadWornProject());
        }

        Assert.Empty(game.Game.Complaints);

        Target.DeferBake = true;
        Target.QueueResolvedBake(() => Assert.Fail("It shows the stored livery all the same"));
        game.Game.Host.StepFor(0.5f);
    }

    /// <summary>They come from crashes, curious players and other people's computers.</summary>
    [Fact]
    public void ADamagedLiveryIsRefusedOrTrimmedAndNeverWrittenOver()
    {
        using var game = new CustomizeGame(_folder);
        var (files, layers) = (game.Game.Host.Get<LiveryPersistence>(), game.Game.Host.Get<LayerManager>());
        foreach (
            var (livery, complaint, layersLeft) in ((string, string, int)[])
                [
                    ("""{"v":"2.1","l":[{"s":"Square","ca":1""", "Failed to load livery", 0),
                    ($$"""{"v":"2.1","l":[{{Many(100_000)}}]}""", "is too long", 0),
                    ($$"""{"v":"2.1","l":[{{Many(2_000)}}]}""", "dropped 1000 malformed layer entries", 1_000),
                    ($$"""{"v":"2.1","l":[{"t":true,"tx":"{{new string('x', 1 << 20)}}"}]}""", "is too long", 0),
                    ($$"""{"v":"2.1","l":{{new string('[', 100_000)}}""", "Failed to load livery", 0),
                    ("""{"v":"2.1","l":[{"s":"Square","px":NaN,"sx":-Infinity,"r":1e999}]}""", "Sanitized persisted livery", 1),
                ]
        )
        {
            files.SaveJson(Car, livery);
            game.Game.Complaints.Clear();
            bool isDone = false;
            Target.QueueResolvedBake(() => isDone = true);
            game.Game.Host.StepUntil(() => isDone, atMost: 60);
            Assert.Contains(game.Game.Complaints, line => line.Message.Contains(complaint));

            Target.BeginEditing(layers);
            Assert.Equal(layersLeft, layers.GetLayerCount());
            Target.EndEditing();
            Assert.Equal(livery, Stored(game));

            Paint(game);
            Assert.NotEqual(livery, Stored(game));
            Assert.Equal(layersLeft == 0, files.TryLoadJson(Car + "-unreadable", out string? kept) && kept == livery);
        }
    }

    [Theory]
    [InlineData("../EconomyData")]
    [InlineData("a/b")]
    [InlineData("")]
    [InlineData("con")]
    public void AnIdNeverLeadsOutOfTheFolderAndACopyOfTheCarHasItsLivery(string id)
    {
        using var game = GameSetup.Create();
        var files = game.Get<LiveryPersistence>();
        Assert.False(files.TryLoadJson(id, out _));
        Assert.Throws<ArgumentException>(() => files.SaveJson(id, "{}"));

        files.SaveJson(Car, "{}");
        var copy = CustomCarInstanceImporter.Import(
            new CustomCarInstanceImportRequest { requestedInstanceId = id, requestedLiveryProjectId = id },
            new CustomCarInstanceSnapshot
            {
                baseCarId = Car,
                lockedVariationId = Car,
                sourceLiveryProjectId = Car,
            },
            new(),
            new(),
            new(),
            files.Copy
        );
        Assert.True(files.HasSave(copy.instanceData!.liveryProjectId));
        Assert.True(files.DeleteAllSaves());
        Assert.Empty(files.GetAvailableSaves());
    }

    [Fact]
    public void TheLiveryOfACarThatIsGoneIsDeleted()
    {
        using (var first = new CustomizeGame(_folder))
            Paint(first);

        using var game = new CustomizeGame(_folder);
        game.Show("pip");
        Assert.NotNull(Stored(game));

        var inventory = PersistentDataManager.Instance.GetData<InventoryData>();
        inventory.ExplicitlyOwnedCars.Remove(Car);
        inventory.CarUnlockTimes.Remove(Car);
        inventory.CarParts.Remove(Car);
        game.Game.Host.Finish(GarageCarSpawner.Instance.SpawnCar(new(Car, Car)));
        game.Game.Host.Step();

        Assert.Null(Stored(game));
    }

    private static string Many(int layers) => string.Join(',', Enumerable.Repeat("""{"s":"Square","sx":1,"sy":1}""", layers));

    private static string? Stored(CustomizeGame game) => game.Game.Host.Get<LiveryPersistence>().TryLoadJson(Car, out string? livery) ? livery : null;

    private static void Paint(CustomizeGame game)
    {
        var (target, layers, decals) = (Target, game.Game.Host.Get<LayerManager>(), game.Game.Host.Get<DecalCatalogue>());
        target.BeginEditing(layers);
        layers.ClearAllLayers();
        layers.AddLayer(decals.Find("Square"), SKColors.Red, new(0.3f, 0.8f), new(2, 1), 15);
        target.EndEditing();
        game.Game.Host.Step();
    }
}
