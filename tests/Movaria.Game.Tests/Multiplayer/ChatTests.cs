using Movaria.Game.Multiplayer.Chat;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class ChatTests
{
    [Fact]
    public void WhoWritesFasterThanOthersListen_LosesNoLine()
    {
        using var games = new SessionGames(new());
        var (anna, ben) = (games.StartInside("Anna"), games.StartInside("Ben"));
        string[] lines = [.. Enumerable.Range(1, 12).Select(number => $"{number}")];
        var (written, read) = (anna.Get<TextChatManager>(), ben.Get<TextChatManager>());

        SessionGames.In(anna, () => Array.ForEach(lines, written.SetMessage));
        Assert.Equal(lines[^7..].Select(line => line + ' '), written.Unsent.Select(entry => entry.Message));

        Assert.True(games.Run(15, () => read.Entries.Count == lines.Length));
        Assert.Equal(lines.Select(line => line + ' '), read.Entries.Select(entry => entry.Message));
        Assert.Empty(written.Unsent);
    }
}
