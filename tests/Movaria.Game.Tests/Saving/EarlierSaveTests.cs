using System.Text.Json.Nodes;
using Movaria.Game.Garage;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Saving;

/// <summary>
/// The folders in EarlierSaves were written by earlier versions of the game: OneCity before there were drivers, liveries and
/// sessions, by somebody who had passed all lessons, bought a car and a body kit, and made it his own; EightMaps by somebody
/// who had tried everything, and painted one car and bought another from a player; CountedLessons by somebody like him, when
/// a lesson was known by its place in the list of its map, and a car bought from a player had parts of its own.
/// </summary>
public sealed class EarlierSaveTests : IDisposable
{
    /// <summary>A car that was bought from a player. Its parts stood under the name of its model, and stand under its own now.</summary>
    private const string BoughtCar = "MultiplayerPurchase-pip-9692d4a7f37147ea9c929e2a2a4580cb";

    private readonly string _folder = Directory.CreateTempSubdirectory("movaria-saves-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    // A bus takes 50 stars now. In the days of one city it took 25, and that player has 30.
    [Theory]
    [InlineData("OneCity", "veyle_Bodykit_1", true)]
    [InlineData("EightMaps", "pip", false)]
    [InlineData("CountedLessons", "pip", false)]
    public void NothingOfAnEarlierSaveIsLost(string save, string car, bool hasBuses)
    {
        string earlier = Path.Combine(AppContext.BaseDirectory, "Saving/EarlierSaves", save);
        foreach (string file in Directory.GetFiles(earlier, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(_folder, Path.GetRelativePath(earlier, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }

        // The second start reads what the first one has written.
        for (int start = 1; start <= 2; start++)
        {
            using var game = new StartedGame(new StartOpening(), new GameOptions { SaveFolder = _folder });
            game.Host.StepFor(1);
            Assert.Empty(game.Complaints);
            Assert.Equal("", string.Join('\n', Lost(earlier, game.Host.Get<PersistentDataManager>())));
            Assert.Equal(hasBuses, VehicleUnlocks.IsOpen(VehicleType.Bus));
            Assert.Equal(car, GarageCarSpawner.Instance.ActiveCar?.VariationId);
        }
    }

    private static List<string> Lost(string earlier, PersistentDataManager saves)
    {
        var lost = new List<string>();
        foreach (string file in Directory.GetFiles(earlier, "*Data.json"))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            string earlierText = File.ReadAllText(file).Replace("\"pip\": [", $"\"{BoughtCar}\": [");
            Compare(name, JsonNode.Parse(earlierText)![name], JsonNode.Parse(Json.Write((object)saves.Data[name])), lost);
        }

        return lost;
    }

    private static void Compare(string path, JsonNode? was, JsonNode? now, List<string> lost)
    {
        if (was is JsonObject before)
            foreach (var (name, value) in before)
                Compare($"{path}.{name}", value, now?[name], lost);
        else if (was is JsonArray list)
            for (int i = 0; i < list.Count; i++)
                Compare($"{path}[{i}]", list[i], now is JsonArray { } array && i < array.Count ? array[i] : null, lost);
        else if (!JsonNode.DeepEquals(was, now))
            lost.Add($"{path}: {was} is {now}");
    }
}
