/*
 * Checks how the game's configuration is put together from built-in values, a configuration file
 * and a server's answer, and that unusable values do no harm. Start builds a host, listens to its
 * log and runs SocialModule.ReadConfiguration to its end; Read does the same with a file of the
 * test's own. The results are then read from InitializationHandler or RemoteConfigModule. Warnings
 * and errors gather in _log, which is why the log must be subscribed to before the reading begins.
 */
using System.Net;
using System.Text;
using Movaria.Game.Online;
using Movaria.Services.Clients;

namespace Movaria.Game.Tests.Online;

public sealed class ConfigurationTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for every test case, so neither this folder nor the log below
    /// carries anything over from one case to the next.
    /// </summary>
    private readonly DirectoryInfo _content = Directory.CreateTempSubdirectory();
    private readonly List<LogEntry> _log = [];

    public void Dispose() => _content.Delete(recursive: true);

    [Fact]
    public void TheFileThatComesWithTheGameHasEveryKeyAndNothingWrong()
    {
        using var game = Start(new GameOptions());

        // Constants are static fields, hence GetValue(null). Both lists are sorted because neither
        // side promises an order, and comparing them whole catches a key missing from the file as
        // well as one the class does not know.
        var keys = typeof(RemoteConfigKeys).GetFields().Select(field => (string)field.GetValue(null)!);
        Assert.Equal(keys.Order(), game.Get<RemoteConfigModule>().GetAllKeys().Order());
        Assert.Equal(360, game.Get<RemoteConfigModule>().GetLongValue(RemoteConfigKeys.FreeRideInterstitialDelay));
        Assert.Empty(_log);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("[1, 2]")]
    [InlineData("""{ "run_in_background": tr""")]
    public void WithoutAReadableFileTheBuiltInValuesHold(string? file)
    {
        // Null writes no file at all; the other cases write an empty file, an array where an
        // object is needed, and an object cut off in the middle.
        var values = Read(file);

        Assert.True(values.IsInitialized);
        Assert.Equal((10_000, true), (values.FirstEntryRemoteConfig.StartingMoneyWithCar, values.FirstEntryRemoteConfig.ShowTutorial));
        // Exactly one warning is expected, so an unreadable file is reported once and not again
        // for every key it fails to deliver.
        Assert.Single(_log, entry => entry.Level == LogLevel.Warning);
    }

    [Fact]
    public void ADeveloperCanStartTheGameAsIfTheConfigurationHadNotCome()
    {
        using var game = new GameHost(OnlineServices.Add, new GameOptions());
        game.Log.Written += _log.Add;
        // The flag has to be set before the reading, so Start, which reads at once, cannot be used
        // here. Unlike a missing file, this failure leaves IsInitialized false and logs an error,
        // yet the built-in amounts are still there.
        game.Get<RemoteConfigModule>().DEBUG_SIMULATE_FETCH_FAILURE = true;
        game.Finish(game.Get<SocialModule>().ReadConfiguration());

        var values = game.Get<InitializationHandler>();
        Assert.Equal((false, 10_000), (values.IsInitialized, values.FirstEntryRemoteConfig.StartingMoneyWithCar));
        Assert.Contains("Simulating fetch failure", Assert.Single(_log, entry => entry.Level == LogLevel.Error).ToString());
    }

    [Fact]
    public void OneWrongValueHarmsNoOther()
    {
        var values = Read(
            """
            {
              "free_ride_interstitial_delay": "soon", "free_ride_interstitial": 7, "item_prices_json": { "ItemPrices": 3 },
              "unlockables_json": null, "run_in_background": true, "first_entry_config_json": { "StartingMoneyBuyCar": 5 }
            }
            """
        );

        Assert.Equal((360, true, true), (values.FreeRideInterstitialDelay, values.FreeRideInterstitial, values.RunInBackground));
        // An object that is only partly given changes only what it names: StartingMoneyBuyCar
        // becomes 5 while StartingMoneyWithCar keeps its 10,000.
        Assert.Equal((10_000, 5), (values.FirstEntryRemoteConfig.StartingMoneyWithCar, values.FirstEntryRemoteConfig.StartingMoneyBuyCar));
        Assert.NotNull(values.UnlockablesRemoteConfig);
        // The four are the delay "soon", the 7 given for a yes or no, the number given for a list,
        // and the null. The two good entries add none.
        Assert.Equal(4, _log.Count(entry => entry.Level == LogLevel.Warning));
    }

    [Fact]
    public void Missing_texts_and_huge_rewards_harm_nobody_who_uses_them()
    {
        var values = Read(
            """
            {
              "ads_keys_json": { "RewardKey": null, "InterstitialAdUnitId": null },
              "links_json": { "Pages": [null, { "Url": "https://example.org" }, { "Id": "videos", "Name": "Our videos" }] },
              "mission_economy_version_2_json": { "starBonuses": [1e9], "MissionsEconomyOverrides": [{ "MaxCredits": 2e9 }] }
            }
            """
        );

        Assert.Equal(("", ""), (values.AdsKeysRemoteConfig.RewardKey, values.AdsKeysRemoteConfig.InterstitialAdUnitId));
        // The null page and the one without an Id are dropped, which leaves only "videos".
        Assert.Equal("videos", Assert.Single(values.LinksRemoteConfig.Pages!).Id);
        var economy = values.MissionEconomyRemoteConfig;
        // Taken as sent, 1e9 times 2e9 would be far beyond an int, so the values must have been
        // limited on reading. The cast makes the product a double, since an int product could wrap
        // round and land in the range by chance.
        Assert.InRange((double)economy.starBonuses![0] * economy.MissionsEconomyOverrides![0].MaxCredits, 1, int.MaxValue);
    }

    [Fact]
    public void What_the_server_says_lies_over_the_file_if_it_makes_sense()
    {
        const string answer = """
            {
              "run_in_background": true, "item_prices_json": { "ItemPrices": [{ "Id": "pip", "Price": 7 }] },
              "first_entry_config_json": { "StartingMoneyWithCar": -3 },
              "free_ride_interstitial_delay": -5, "display_entry_popups": "maybe", "daily_challenges_json": null,
              "server": "https://elsewhere.example", "cheats": true
            }
            """;
        string address = $"http://127.0.0.1:{ServerProcess.FindPort()}/";
        using var server = new HttpListener { Prefixes = { address } };
        server.Start();
        (string Function, string? Token) asked = ("", "");
        // Answers a single request. What was asked is noted before the response is closed, so it
        // is there by the time the game has its answer.
        var answering = Task.Run(async () =>
        {
            var call = await server.GetContextAsync();
            asked = (call.Request.Url!.AbsolutePath, call.Request.Headers["Authorization"]);
            call.Response.ContentType = "application/json";
            call.Response.Close(Encoding.UTF8.GetBytes(answer), willBlock: true);
        });

        using var game = new GameHost(OnlineServices.Add, new GameOptions());
        game.Log.Written += _log.Add;
        game.Get<CloudChoice>().Server = address;
        var reading = game.Get<SocialModule>().ReadConfiguration();
        // The server needs real time, and the game waits for it in its own.
        while (!reading.IsCompleted)
        {
            // Each turn moves the game by a millisecond and gives the server up to a real one, so
            // the game's clock does not run far ahead of the answer.
            game.Step(0.001f);
            SpinWait.SpinUntil(() => reading.IsCompleted, 1);
        }

        var values = game.Get<InitializationHandler>();
        Assert.Equal(("/call/configuration-get", null), asked);
        // Nothing awaits the answering task, so a failure in it would otherwise go unnoticed.
        Assert.Null(answering.Exception);
        Assert.Equal(
            (true, 7, 0),
            (values.RunInBackground, values.ItemPricesRemoteConfig.ItemPrices![0].Price, values.FirstEntryRemoteConfig.StartingMoneyWithCar)
        );
        // The refused values fall back to what held before the answer: -5 gives 360 again, "maybe"
        // gives true, and the null leaves the daily challenges enabled.
        Assert.Equal((360, true, true), (values.FreeRideInterstitialDelay, values.DisplayEntryPopups, values.DailyChallengesRemoteConfig.Enabled));
        // The answer has an entry named "server", which must not be taken over as the module's own
        // server.
        Assert.Equal("", game.Get<RemoteConfigModule>().Server);
        Assert.Equal(5, _log.Count(entry => entry.Level == LogLevel.Warning));
    }

    /// <summary>
    /// Entries without a usable name are left out, and a star count below one is raised: "vans"
    /// with 0 comes out as 1, while "trucks" keeps its 40.
    /// </summary>
    [Fact]
    public void UnlockablesCountWithAName_AndForOneStarAtLeast() =>
        Assert.Equal(
            [("vans", 1), ("trucks", 40)],
            new UnlockablesRemoteConfig { Entries = [new("", 5), new(" ", 6), new("vans", 0), new("trucks", 40)] }.ToPairs()
        );

    /// <summary>
    /// Zero, a text and 1e300, which is too large for a float, all give the default of 0.5; 1.25 is
    /// kept.
    /// </summary>
    [Theory]
    [InlineData("1.25", 1.25f)]
    [InlineData("0", 0.5f)]
    [InlineData("\"NaN\"", 0.5f)]
    [InlineData("1e300", 0.5f)]
    public void TheSaleMultiplierIsAPositiveNumber(string value, float expected) =>
        Assert.Equal(expected, Read($$"""{ "min_price_multiplier": {{value}} }""").MultiplayerSaleMinPriceMultiplier);

    /// <summary>
    /// The host is already disposed when the caller gets the handler, so only values that were read
    /// into it may be looked at.
    /// </summary>
    private InitializationHandler Read(string? file)
    {
        if (file is not null)
            File.WriteAllText(Path.Combine(_content.FullName, "configuration.json"), file);
        using var game = Start(new GameOptions { ContentFolder = _content.FullName });
        return game.Get<InitializationHandler>();
    }

    /// <summary>
    /// The caller owns the returned host and must dispose of it.
    /// </summary>
    private GameHost Start(GameOptions options)
    {
        var game = new GameHost(OnlineServices.Add, options);
        game.Log.Written += _log.Add;
        game.Finish(game.Get<SocialModule>().ReadConfiguration());
        return game;
    }
}
