using System.Text.Json.Nodes;
using Movaria.Game.Cars;
using Movaria.Game.Garage;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Saving;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Saving;

/// <summary>
/// The folder EarlierSave was written by the game when it had one city, before there were drivers, liveries and sessions.
/// Somebody had passed all lessons there, bought a car and a body kit, and made it his own.
/// </summary>
public sealed class EarlierSaveTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movaria-saves-").FullName;

    private static string Earlier => Path.Combine(AppContext.BaseDirectory, "Saving/EarlierSave");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void NothingOfAnEarlierSaveIsLost()
    {
        foreach (string file in Directory.GetFiles(Earlier))
            File.Copy(file, Path.Combine(_folder, Path.GetFileName(file)));

        // The second start reads what the first one has written.
        for (int start = 1; start <= 2; start++)
        {
            using var game = new StartedGame(new StartOpening(), new GameOptions { SaveFolder = _folder });
            game.Host.StepFor(1);
            Assert.Empty(game.Complaints);
            Assert.Equal([], Lost(game.Host.Get<PersistentDataManager>()));
            // A bus takes 50 stars now; then it took 25, and the player has 30.
            Assert.True(VehicleUnlocks.IsOpen(VehicleType.Bus));
            Assert.Equal("veyle_Bodykit_1", GarageCarSpawner.Instance.ActiveCar?.VariationId);
        }
    }

    private static List<string> Lost(PersistentDataManager saves)
    {
        var lost = new List<string>();
        foreach (string file in Directory.GetFiles(Earlier, "*Data.json"))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            Compare(name, JsonNode.Parse(File.ReadAllText(file))![name], JsonNode.Parse(Json.Write((object)saves.Data[name])), lost);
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
