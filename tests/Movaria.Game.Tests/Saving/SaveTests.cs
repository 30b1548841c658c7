/*
 * Tests what becomes of a player's records when files are damaged, newer than the game or
 * impossible to write, and when cloud copies are made and read back. Most tests open a Shop on the
 * temporary folder, change something, call EndFrame to bring it to the disk, and open another Shop
 * there after the first is disposed, which plays a restart. Earn and Start are short forms of
 * those two halves. Tests that look only at the cloud document use a Shop without a folder.
 */
using System.IO.Compression;
using System.Text;
using System.Text.Json.Nodes;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Options;
using Movaria.Game.Saving;

namespace Movaria.Game.Tests.Saving;

public sealed class SaveTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movaria-saves-").FullName;

    private string MoneyFile => Path.Combine(_folder, "EconomyData.json");

    private const string FeatureFile = "Drawings/one";

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("empty")]
    [InlineData("cut in half")]
    [InlineData("random bytes")]
    [InlineData("gone")]
    [InlineData("null")]
    [InlineData("{ }")]
    [InlineData("""{ "Version": 1, "EconomyData": { "Money": "plenty" } }""")]
    public void ADamagedRecordGivesWayToItsPreviousCopyOnce(string damage)
    {
        // Two writes: the file then holds 10,120 and its backup the 10,100 from before the second.
        Earn(100, 20);
        byte[] sound = File.ReadAllBytes(MoneyFile);
        // For "gone" the word itself is written here, and the file is deleted just below.
        File.WriteAllBytes(
            MoneyFile,
            damage switch
            {
                "empty" => [],
                "cut in half" => sound[..(sound.Length / 2)],
                "random bytes" => new Random(1).GetItems<byte>([0, 7, 123, 200, 255], 300),
                _ => System.Text.Encoding.UTF8.GetBytes(damage),
            }
        );
        if (damage == "gone")
            File.Delete(MoneyFile);

        Assert.Equal((10_100, FileCondition.Restored), Start());
        // The first start has put the copy back in place, so the second finds nothing to restore.
        Assert.Equal((10_100, FileCondition.Good), Start());
    }

    [Fact]
    public void WithoutASoundCopyTheRecordStartsAfreshAndTheDamagedFilesAreKept()
    {
        Earn(100, 20);
        File.WriteAllText(MoneyFile, "?");
        File.WriteAllText(MoneyFile + ".backup", "?");

        Assert.Equal((10_000, FileCondition.Lost), Start());
        // Both the record and its backup are kept under new names.
        Assert.Equal(2, Directory.GetFiles(_folder, "*.damaged-*").Length);
    }

    [Theory]
    [InlineData("""{ "Money": 7, "Gems": 3 }""", 7)]
    [InlineData("""{ "Money": { "Euros": 7 } }""", 10_000)]
    public void TheSavesOfANewerGameAreReadAsFarAsPossibleAndNeverWritten(string record, int money)
    {
        string newer = $$"""{ "Version": 99, "EconomyData": {{record}} }""";
        File.WriteAllText(MoneyFile, newer);
        using (var shop = new Shop(_folder))
        {
            Assert.Equal(money, shop.Economy.GetMoney());
            shop.BuyPart();
            shop.EndFrame();
        }

        // The pattern also matches backups, journals and unfinished files, so the purchase has
        // left no trace of any kind.
        Assert.Equal([MoneyFile], Directory.GetFiles(_folder, "*.json*"));
        Assert.Equal(newer, File.ReadAllText(MoneyFile));
    }

    [Fact]
    public void MembersThatAreNullKeepTheirDefaults()
    {
        File.WriteAllText(
            Path.Combine(_folder, "InventoryData.json"),
            """{ "InventoryData": { "CarParts": { "saloon": [null, "wing"] }, "SoldCars": null } }"""
        );
        using var shop = new Shop(_folder);

        Assert.Equal(1, shop.Inventory.GetTotalCarItems());
        // The tumble is the shop's starter car, and the saloon is the only car that the file
        // names.
        Assert.Equal(["saloon", "tumble"], shop.Inventory.GetCurrentInventory().ExplicitlyOwnedCars.Order());
    }

    // A folder in the place of the unfinished file makes the write fail, as a full or read-only disk does.
    [Theory]
    [InlineData("Journal.json", 0)]
    [InlineData("EconomyData.json", 1)]
    [InlineData("InventoryData.json", 1)]
    [InlineData(FeatureFile + ".json", 1)]
    public void AWriteThatFailsLeavesNoHalfPurchaseBehind(string failingFile, int partsAfterwards)
    {
        Earn(0);
        var obstacle = Directory.CreateDirectory(Path.Combine(_folder, failingFile + ".new"));
        using (var shop = new Shop(_folder))
        {
            shop.BuyPart();
            shop.Host.Get<SaveManager>().SaveFile(FeatureFile, "{}"u8.ToArray());
            shop.EndFrame();
            Assert.True(shop.Host.Get<SaveManager>().HasFailedToWrite);
        }

        // The obstacle stays until the shop is disposed, so that a last write at the end of the
        // game can't succeed either.
        obstacle.Delete();
        using var next = new Shop(_folder);
        // If the journal can't be written, nothing of the frame counts: no part and no drawing. If
        // a later file fails, the journal is already on the disk and the next start completes the
        // frame from it: one part, 9,997 in money and the drawing. The wealth is 10,000 both ways,
        // so only the count of parts tells the two outcomes apart.
        Assert.Equal((10_000, partsAfterwards), (next.Wealth, next.Inventory.GetTotalCarItems()));
        Assert.Equal(partsAfterwards, next.Host.Get<SaveManager>().FilesIn("Drawings").Count);
    }

    [Fact]
    public void AfterAFullDiskHasRoomAgainAllIsSavedByItself()
    {
        Earn(0);
        var obstacle = Directory.CreateDirectory(MoneyFile + ".new");
        using var shop = new Shop(_folder);
        shop.Economy.AddMoney(77);
        shop.EndFrame();
        Assert.True(shop.Host.Get<SaveManager>().HasFailedToWrite);

        obstacle.Delete();
        // Nothing changes in these 15 seconds, so only a repeated attempt of the game's own can
        // write the 77.
        shop.Host.StepFor(15);
        Assert.False(shop.Host.Get<SaveManager>().HasFailedToWrite);
        Assert.Contains("10077", File.ReadAllText(MoneyFile));
    }

    [Theory]
    [InlineData("Journal.json")]
    [InlineData("InventoryData.json")]
    public void WhatCouldNotBeWrittenGoesWithTheNextFlush(string failingFile)
    {
        var obstacle = Directory.CreateDirectory(Path.Combine(_folder, failingFile + ".new"));
        using (var shop = new Shop(_folder))
        {
            shop.BuyPart();
            shop.EndFrame();
            obstacle.Delete();
            // Further money gives the next frame something to write, and the purchase that failed
            // before must go along with it.
            shop.Economy.AddMoney(50);
            shop.EndFrame();
            Assert.False(shop.Host.Get<SaveManager>().HasFailedToWrite);
            Assert.Empty(Directory.GetFiles(_folder, "Journal*"));
        }

        using var next = new Shop(_folder);
        // The purchase leaves the wealth as it was and the 50 add to it: 10,047 in money and one
        // part worth 3.
        Assert.Equal((10_050, 1), (next.Wealth, next.Inventory.GetTotalCarItems()));
    }

    [Fact]
    public void MarkedRecordsWaitForAFlushOrTheEndOfTheGameAndComeBackWhole()
    {
        // Accents, a nested list and a fractional colour value show whether text and numbers
        // survive the way to the disk and back.
        var look = new TuningData("tumble-current") { PlateData = { PlateString = "ÉTÉ 7" } };
        look.CarPartCollection.GetCarParts()
            .Add(
                new()
                {
                    Id = "wing",
                    BlendshapeModifierValues = [40],
                    Config = ApplyPropertiesConfig.All,
                }
            );
        look.PaintData.CarPartsColors.Add(
            new() { AnchorName = "body", ColorProperties = [new() { PropertyName = "tint", Value = new(1, 0.5f, 0, 1) }] }
        );
        using (var shop = new Shop(_folder))
        {
            // This frame writes what the new shop has to save by itself, so that the next one has
            // only the marked records.
            shop.EndFrame();
            shop.Saves.GetDataHandler<TuningDataHandler>().SaveData(look.Id, look);
            shop.Saves.GetDataHandler<PerformanceDataHandler>().SaveData("tumble", new PerformanceData("tumble"));
            shop.EndFrame();
            Assert.Empty(Directory.GetFiles(_folder, "CarsTuningData*"));
        }

        using var next = new Shop(_folder);
        var read = next.Saves.GetData<CarsTuningData>().Data[look.Id];
        Assert.Equivalent(look, read, strict: true);
        // Assert.Equivalent compares public properties and fields. The parts come from a method,
        // so they need a comparison of their own.
        Assert.Equivalent(look.CarPartCollection.GetCarParts(), read.CarPartCollection.GetCarParts(), strict: true);
        Assert.Equal("tumble", next.Saves.GetData<CarsPerformanceData>().Data["tumble"].Id);
    }

    [Fact]
    public void AnImportReachesTheManagersBeforeItIsAnnouncedAndTheDiskWithItsFrame()
    {
        using var shop = new Shop(_folder);
        int moneyWhenTold = 0;
        // The document is taken at 9,997. The 500 that follow make 10,497, so a subscriber who
        // still saw the old state would be told that number.
        shop.BuyPart();
        string document = shop.Saves.GetCloudData();
        shop.Economy.AddMoney(500);
        shop.Host.Get<Messenger>().Subscribe(Topics.CloudSave.CLOUD_DATA_LOADED, () => moneyWhenTold = shop.Economy.GetMoney());

        shop.Saves.LoadCloudData(document);

        Assert.Equal(9_997, moneyWhenTold);
        shop.EndFrame();
        Assert.Contains("9997", File.ReadAllText(MoneyFile));
        // 31 and 139 are the two bytes that open each gzip stream: the entries are packed and
        // written as lists of numbers.
        Assert.StartsWith("""{"Data":[31,139,""", (string)JsonNode.Parse(document)!["Data"]![0]!["Value"]!);
    }

    [Fact]
    public void AnImportWithOneBadEntryChangesNothing()
    {
        using var shop = new Shop();
        var document = JsonNode.Parse(shop.Saves.GetCloudData())!;
        // Without a key the last entry is spoiled, so an import that applied entries one by one
        // would have changed the earlier ones before it failed.
        string damaged = With("""{"Data":[1,2,3]}""");
        // Twenty megabytes of blanks become a few kilobytes.
        var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionLevel.Fastest))
            zip.Write(Encoding.UTF8.GetBytes("""{"Version":1,"EconomyData":{"Money":7}}""".PadRight(20_000_000)));
        // Unpacked, this is a valid record with 7 in money, so only its size can be the reason to
        // refuse it.
        string bomb = With($$"""{"Data":[{{string.Join(',', packed.ToArray())}}]}""", "EconomyData");
        shop.Economy.AddMoney(500);

        foreach (string bad in (string[])[damaged, bomb, "{}", "no document"])
            Assert.ThrowsAny<Exception>(() => shop.Saves.LoadCloudData(bad));

        // 10,500 is the state before the imports. The document itself holds 10,000 and the packed
        // record 7, so a partial import would show.
        Assert.Equal(10_500, shop.Saves.GetData<EconomyData>().Money);

        string With(string value, string? key = null)
        {
            // Each call changes a fresh clone, so that every document has just one bad entry.
            var changed = document.DeepClone();
            var entries = changed["Data"]!.AsArray();
            entries.Last(entry => key is null || (string)entry!["Key"]! == key)!["Value"] = value;
            return changed.ToJsonString();
        }
    }

    [Fact]
    public void ACopyBringsTheLiveriesOfItsTimeAndAnEarlierOneLeavesThemAlone()
    {
        string painted;
        using (var shop = new Shop())
        {
            shop.Paint("tumble", "stripes");
            shop.Paint("saloon", "flames");
            painted = shop.Saves.GetCloudData();
        }

        using (var elsewhere = new Shop(_folder))
        {
            elsewhere.Saves.LoadCloudData(painted);
            Assert.Equal(["saloon: flames", "tumble: stripes"], elsewhere.Paintings);
            elsewhere.Paint("tumble", "dots");
            elsewhere.Paint("secret", "stars");
            var earlier = JsonNode.Parse(painted)!;
            // Without this entry the document says nothing about liveries, which is not the same
            // as saying that there are none.
            earlier["Data"]!.AsArray().RemoveAll(entry => (string)entry!["Key"]! == "Liveries");
            elsewhere.Saves.LoadCloudData(earlier.ToJsonString());
            Assert.Equal(["saloon: flames", "secret: stars", "tumble: dots"], elsewhere.Paintings);

            // With the entry, the liveries are replaced as a set: the dots give way to the
            // stripes, and the secret car, which the copy doesn't name, loses its stars.
            elsewhere.Saves.LoadCloudData(painted);
        }

        using var next = new Shop(_folder);
        Assert.Equal(["saloon: flames", "tumble: stripes"], next.Paintings);
    }

    /// <summary>Noise can't be packed, and meets the request's limit; blanks take nearly no room there, but the reader must unpack them.</summary>
    [Theory]
    [InlineData(true, 1_000_000, 600_000)]
    [InlineData(false, int.MaxValue, 7_000_000)]
    public void ProgressGoesFirstIntoACopyAndLiveriesWithoutRoomStayAsTheyAre(bool isNoise, int longest, int size)
    {
        // Four cars are painted: three with large liveries that don't all fit, and one with a tiny
        // one that does. With blanks, three large ones come to 21,000,000 characters and two to
        // 14,000,000.
        using var shop = new Shop();
        foreach (string car in (string[])["tumble", "saloon", "secret"])
            shop.Paint(car, isNoise ? new Random(1).GetString("0123456789abcdef", size) : new string(' ', size));
        shop.Paint("small", "dots");

        // WriteCloudData answers a function that makes the copy, and the test runs it at once.
        var copy = shop.Saves.WriteCloudData(longest)();
        Assert.False(copy.IsWhole);
        // The limit is measured in bytes of the document as Services.Json writes it, not in its
        // characters.
        Assert.True(Services.Json.ToBytes(copy.Document).Length <= longest);

        string[] before = shop.Paintings;
        shop.Economy.AddMoney(500);
        shop.Paint("small", "stars");
        shop.Saves.LoadCloudData(copy.Document);
        Assert.Equal(10_000, shop.Economy.GetMoney());
        // The small car returns from stars to the copied dots, while the livery that found no room
        // is left as it was and not deleted.
        Assert.Equal(before, shop.Paintings);

        using var elsewhere = new Shop();
        elsewhere.Saves.LoadCloudData(copy.Document);
        // Where there was nothing before, the livery without room is simply absent: three of four
        // arrive.
        Assert.Equal(3, elsewhere.Paintings.Length);
    }

    [Fact]
    public void DeletingAllDataMakesANewPlayerThoughAWriteIsUnderWay()
    {
        using (var shop = new Shop(_folder))
        {
            shop.BuyPart();
            shop.Saves.GetDataHandler<SettingsDataHandler>().Data.settings.Quality = 3;
            shop.Host.Step();

            Assert.True(shop.Saves.DeleteAllData());
            // The managers must show a new player's values at once, without a restart.
            Assert.Equal((10_000, 0), (shop.Economy.GetMoney(), shop.Inventory.GetTotalCarItems()));
            Assert.Equal(1, shop.Saves.GetDataHandler<SettingsDataHandler>().Data.settings.Quality);
        }

        // Missing, not Lost or Good: no file of the record is left, and disposing the shop hasn't
        // written one again.
        Assert.Equal((10_000, FileCondition.Missing), Start());
    }

    /// <summary>
    /// Each amount gets a frame and so a write of its own, on which the tests that need a previous
    /// copy depend.
    /// </summary>
    private void Earn(params int[] amounts)
    {
        using var shop = new Shop(_folder);
        foreach (int amount in amounts)
        {
            shop.Economy.AddMoney(amount);
            shop.EndFrame();
        }
    }

    /// <summary>
    /// Opening a shop may itself repair files, so two calls in a row can give different conditions.
    /// </summary>
    private (int Money, FileCondition Condition) Start()
    {
        using var shop = new Shop(_folder);
        return (shop.Economy.GetMoney(), shop.Saves.ConditionOf<EconomyData>());
    }
}
