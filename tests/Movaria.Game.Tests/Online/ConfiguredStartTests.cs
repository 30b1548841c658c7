/*
 * Starts the whole game with a configuration of the test's own and checks what the start makes of
 * it: prices, links, starting money, language, popups and the login. Start puts the configuration
 * among the assets and then lets the test prepare the host further. All games started through it
 * within one test share a save folder, so a second start meets the saves of the first. Several
 * results are read from static instances, so the game under test must be the one that is running.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Options;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Tests.Online;

public sealed class ConfiguredStartTests : IDisposable
{
    /// <summary>
    /// Holds awkward entries on purpose: "pip" twice, a price without an Id and a null list. The
    /// start must get through them without a complaint.
    /// </summary>
    private const string Configuration = """
        {
          "first_entry_config_json": { "StartingMoneyWithCar": 777 },
          "item_prices_json": { "ItemPrices": [{ "Id": "pip", "Price": 5 }, { "Id": "pip", "CurrencyType": 1, "Price": 6 }, { "Price": 1 }] },
          "unlockables_json": { "Entries": null },
          "community_link": "https://example.org"
        }
        """;

    private readonly DirectoryInfo _saves = Directory.CreateTempSubdirectory();

    public void Dispose() => _saves.Delete(recursive: true);

    [Fact]
    public void TheStartAppliesTheConfigurationAndGivesStartingMoneyToNewPlayersOnly()
    {
        // The first game is closed before its files are read and the second one begins, so that
        // the second finds finished saves.
        using (var first = Start())
        {
            // Of the two entries for "pip" the later one counts, so the price is 6 in hard
            // currency and not 5.
            var price = first.Host.Get<ItemPriceRepo>().GetItemPrice("pip");
            Assert.Equal((CurrencyType.Hard, 6), (price.CurrencyType, (int)price.Price));
            Assert.Equal("https://example.org", first.Host.Get<RemoteLinks>().CommunityLink);
            Assert.Empty(first.Complaints);
            GameEconomyManager.Instance.AddMoney(1);
        }

        Assert.Contains("event initialize_bootstrap", File.ReadAllText(Path.Combine(_saves.FullName, "events.log")));
        // Without its preferences the second start cannot learn from them that the player is
        // known; the saved money has to tell it.
        foreach (var file in _saves.GetFiles("preferences*", SearchOption.AllDirectories))
            file.Delete();

        using var second = Start();
        // 777 from the configuration plus the 1 added in the first game. Any other sum means the
        // starting money was given again or the save was lost.
        Assert.Equal(778, GameEconomyManager.Instance.GetMoney());
    }

    [Fact]
    public void VoicesSpeedsAndEventsFollowThePlayersChoices()
    {
        using var game = Start(host => host.Get<Preferences>().Set("Language", "de"));
        // The object is fetched once and looked at again after the locale has changed, so
        // GetCurrentSettings must hand out the live settings and not a snapshot.
        var settings = SettingsManager.Instance.GetCurrentSettings();
        Assert.Equal((int)LanguageType.GERMAN, settings.Language);
        game.Host.Get<LocalizationSelector>().ChangeLocale("es");
        Assert.Equal((int)LanguageType.SPANISH, settings.Language);

        settings.Units = (int)Units.Mph;
        // Ten metres per second are 22.3694 miles per hour.
        Assert.Equal((22.3694f, "M/H"), (SpeedConverter.ConvertSpeed(10), SpeedConverter.GetSpeedUnit()));

        var lines = new List<string>();
        game.Host.Get<LocalLog>().Written += lines.Add;
        AnalyticsEventsHandler.LogReverseModeEvent();
        AnalyticsEventsHandler.LogReverseModeEvent();
        AnalyticsEventsHandler.LogLevelEndEvent("0", "quit");
        // Reverse mode was logged twice but gives one line. The second word of a line is the
        // event's name.
        Assert.Equal(["car_in_reverse_mode", "level_end"], lines.Select(line => line.Split(' ')[1]));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyAGreetedPlayerMeetsTheFirstPopups(bool isGreeted)
    {
        // On his second start, or the first one's screens would wait for him.
        using var game = new StartedGame(new GarageOpening(), new GameOptions { GreetsPlayer = isGreeted }, host =>
        {
            host.Get<Preferences>().Set("FirstTimeEntry", 1);
            host.Get<Preferences>().Set("PolicyAccepted", 1);
        });
        // The -1 stands for a preference that was never written, so the ungreeted player's 0 must
        // really have been stored by the start.
        Assert.Equal(isGreeted ? 1 : 0, game.Host.Get<Preferences>().Get(Constants.CAN_SHOW_POPUPS_ON_FIRST_ENTRY, -1));
    }

    [Fact]
    public void AServerThatTakesCallsAndNeverAnswersHoldsUpNoStart()
    {
        // Port 0 lets the system pick a free one. The system completes connections to a listening
        // socket by itself, so the game can connect and then waits for an answer that never comes.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        using var game = Start(host => host.Get<CloudChoice>().Server = $"http://{silent.LocalEndpoint}");
        Assert.True(GameStateManager.Instance.IsGarageState);
        // A pending connection proves that the game did call the server; without this the test
        // would also pass if no call were made.
        Assert.True(game.Host.StepUntil(silent.Pending));
        var login = game.Host.Get<ILoginModule>();
        Assert.False(login.IsLoginFinished);
    }

    /// <summary>
    /// The configuration is added first and prepare runs last, so a test can still change whatever
    /// was set up before it.
    /// </summary>
    private StartedGame Start(Action<GameHost>? prepare = null) => new(new GarageOpening(), new GameOptions { SaveFolder = _saves.FullName }, host =>
        {
            host.Get<Assets>().Add(RemoteConfigModule.Address, Json.Read<Dictionary<string, JsonElement>>(Encoding.UTF8.GetBytes(Configuration)));
            prepare?.Invoke(host);
        });
}
