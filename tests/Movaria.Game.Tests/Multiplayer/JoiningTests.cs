using Movaria.Game.Loading;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.States;
using Movaria.Session.Rooms;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class JoiningTests
{
    private static readonly SessionConfiguration InEnglish = new() { SceneIndex = 11, LanguageCode = 0 };

    [Fact]
    public void PlayersMeetByMapAndLanguage_AndStayOutOfFullAndPrivateRooms()
    {
        var room = new RoomInfo("evening drive", InEnglish.GetProperties(), Players: 2, MaxPlayers: 8, HasPassword: false);

        Assert.True(InEnglish.IsMetBy(room));
        Assert.False((InEnglish with { LanguageCode = 3 }).IsMetBy(room));
        Assert.False((InEnglish with { SceneIndex = 0 }).IsMetBy(room));
        Assert.False(InEnglish.IsMetBy(room with { Players = 8 }));
        Assert.False(InEnglish.IsMetBy(room with { HasPassword = true }));
        var closed = InEnglish with { Private = true, Password = "secret" };
        Assert.False(InEnglish.IsMetBy(room with { Properties = closed.GetProperties() }));
        Assert.False(closed.IsMetBy(room));
        Assert.DoesNotContain("secret", closed.GetProperties().Values);
        Assert.True((InEnglish with { SessionName = room.Name, LanguageCode = 3 }).IsMetBy(room));
    }

    [Fact]
    public void ARoomThatIsGoneLeadsToTheGarage_AndThePlayerIsTold()
    {
        using var game = StartedGame.InGarage();
        var configuration = LevelManager.Instance.GameStateConfiguration;
        configuration.Multiplayer = configuration.Multiplayer with { RoomName = "Room_gone" };

        GameStateManager.Instance.Enter<MultiplayerGameState>();
        game.Host.Finish(SceneLoaderManager.Settled());

        Assert.True(GameStateManager.Instance.IsGarageState);
        Assert.NotNull(game.Host.Get<UiRoot>().Popups.Current);
        Assert.Contains(game.Complaints, entry => entry.Exception is LoadException { TextKey: "SESSION_GONE" });
    }
}
