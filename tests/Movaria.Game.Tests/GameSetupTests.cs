using Movaria.Game.Startup;
using Movaria.Rendering;

namespace Movaria.Game.Tests;

public class GameSetupTests
{
    [Fact]
    public void TheWholeGameCanBeMadeWithoutWindowOrDriver()
    {
        using var game = GameSetup.Create();
        var complaints = new List<LogEntry>();
        game.Log.Written += entry => complaints.Add(entry);

        game.Get<Renderer>();
        game.StepFor(0.1f);

        Assert.DoesNotContain(complaints, entry => entry.Level > LogLevel.Info);
    }
}
