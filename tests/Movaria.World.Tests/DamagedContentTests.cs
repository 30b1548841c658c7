/*
 * Writes broken JSON into a temporary content folder, starts a game host on it and checks that the
 * fault names the file and the path of the entry within it. A broken wardrobe throws when it is
 * read, while a broken car is left out of the designs and its exception is kept in LeftOut. Both
 * tests go through FaultOf, which hands back the message.
 */
using Movaria.Cars.Design;
using Movaria.Engine.Content;
using Movaria.Engine.Host;
using Movaria.People.Outfit;

namespace Movaria.World.Tests;

public sealed class DamagedContentTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public void Dispose() => _folder.Delete(recursive: true);

    /// <summary>
    /// The garment under test comes second, after a valid cap, hence index 1 in each path. A second
    /// cap is reported at its id, an unknown key at the key itself.
    /// </summary>
    [Theory]
    [InlineData("""{ "id": "cap" }""", "$[1].id")]
    [InlineData("""{ "loose": 1 }""", "$[1]")]
    [InlineData("""{ "id": "beret", "category": "Hut" }""", "$[1].category")]
    [InlineData("""{ "id": "beret", "lose": 1 }""", "$[1].lose")]
    [InlineData("""{ "id": "beret", "colours": { "Top": "red" } }""", "$[1].colours.Top")]
    public void ADamagedGarmentIsNamed(string garment, string entry) =>
        Assert.StartsWith(
            $"people/wardrobe.json, entry {entry}:",
            FaultOf("people/wardrobe", $$"""[{ "id": "cap" }, {{garment}}]""", assets =>
                Assert.Throws<InvalidDataException>(() => WardrobeFile.Read(assets))
            )
        );

    /// <summary>
    /// JSON that can't be parsed is reported at the root, "$", and a car that names itself as its
    /// base at "$.base".
    /// </summary>
    [Theory]
    [InlineData("""{ "size": { "length": "long" } }""", "$.size.length")]
    [InlineData("""{ "size": { "lenght": 4 } }""", "$.size.lenght")]
    [InlineData("""{ "size": { "length": } }""", "$")]
    [InlineData("""{ "base": "zeppelin" }""", "$.base")]
    [InlineData("""{ "base": "wreck" }""", "$.base")]
    [InlineData("""{ "colours": [{}, { "hex": "red" }] }""", "$.colours[1].hex")]
    [InlineData("""{ "kits": [{ "parts": { "spoiler": "sail" } }] }""", "$.kits[0].parts.spoiler")]
    public void ADamagedCarIsLeftOutAndNamed(string car, string entry)
    {
        string fault = FaultOf("cars/models/wreck", car, assets =>
        {
            Assert.Empty(new CarDesigns(assets).All);
            return assets.LeftOut["cars/models/wreck"];
        });
        Assert.StartsWith("cars/models/wreck.json", fault);
        Assert.Contains($"entry {entry}:", fault);
    }

    /// <summary>
    /// The address may contain folders, which have to exist before the file is written. The file
    /// must be there before the host starts, and the reading takes place while the host is alive.
    /// </summary>
    private string FaultOf(string address, string json, Func<Assets, Exception> read)
    {
        var file = new FileInfo(Path.Combine(_folder.FullName, address + ".json"));
        file.Directory!.Create();
        File.WriteAllText(file.FullName, json);
        using var game = new GameHost(_ => { }, new GameOptions { ContentFolder = _folder.FullName });
        return read(game.Get<Assets>()).Message;
    }
}
