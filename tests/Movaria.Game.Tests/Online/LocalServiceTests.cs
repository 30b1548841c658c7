/*
 * Checks the services that work on the player's own machine: the local log of events, keys and
 * errors, the device report, the error monitoring, and the rules for web addresses and version
 * numbers. AnalyticsEvents and FaultlogBreadcrumbs are static and take no host, so a test creates
 * its GameHost first and then calls them. What comes out is gathered by subscribing to LocalLog or
 * to the game's own log before anything is written.
 */
using Movaria.Game.Online;

namespace Movaria.Game.Tests.Online;

public class LocalServiceTests
{
    [Fact]
    public void EventsKeysAndErrorsReachTheLocalLogAndWarningsDoNot()
    {
        using var game = new GameHost(OnlineServices.Add);
        var lines = new List<string>();
        game.Get<LocalLog>().Written += lines.Add;
        DebugFaultlogLogger.InitGO();

        AnalyticsEvents.LogEarnVirtualCurrencyEvent("finish_career_level", "soft", 1500);
        AnalyticsEvents.LogRewardedAdCompletedEvent("house", "garage", "ads_rewarded", "reward", 50);
        AnalyticsEvents.LogExplanationPopupDisplayed();
        AnalyticsEvents.LogExplanationPopupClosed(skipped: true);
        FaultlogBreadcrumbs.SetScene("Garage");
        game.Log.Warning("put right");
        game.Log.Error("lost");

        // Texts stand in quotes and numbers do not. The ad's "garage" fills both the unit's id and
        // its name, and the warning leaves no line.
        Assert.Equal(
            [
                "event earn_virtual_currency source_definition=\"finish_career_level\" virtual_currency_name=\"soft\" value=1500",
                "event rewarded_ad_completed ad_platform=\"movaria\" ad_source=\"house\" ad_unit_id=\"garage\" ad_unit_name=\"garage\" "
                    + "ad_format=\"ads_rewarded\" reward_type=\"reward\" reward_value=50",
                "event explanation_popup",
                "event explanation_popup_closed state=\"skipped\"",
                "key scene=Garage",
                "log lost",
            ],
            lines
        );
    }

    [Fact]
    public void The_logger_in_a_scene_writes_a_line_for_each_property_of_the_machine()
    {
        using var game = new GameHost(OnlineServices.Add);
        var lines = new List<string>();
        game.Log.Written += entry => lines.Add(entry.Message);
        // The logger writes when the game steps, not when it is added.
        game.World.Create("Info").Add(new DeviceInfoLogger());
        game.Step();

        Assert.Equal(["DeviceInfoLogger start", "Brand: Unavailable", "Manufacturer: Unavailable"], lines[..3]);
        // Index 14 also fixes how many lines come before the device type, so a property added
        // above it moves this line.
        Assert.Equal(("DevType: Desktop", "DeviceInfoLogger end"), (lines[14], lines[^1]));
    }

    [Fact]
    public void AMissingOrBrokenLogHarmsNoCaller()
    {
        // This host has no online services, so the event has nowhere to go and the call must
        // simply return.
        using (new GameHost())
            AnalyticsEvents.LogOnEnterGarageEvent();

        using var game = new GameHost(OnlineServices.Add);
        var errors = new List<LogEntry>();
        game.Log.Written += errors.Add;
        game.Get<LocalLog>().Written += _ => throw new IOException("disk gone");
        DebugFaultlogLogger.InitGO();

        AnalyticsEvents.LogOnEnterGarageEvent();

        // The failed write is reported in the game's log and does not reach the caller. One entry
        // only: reporting the failure must not lead to another failing write that is reported in
        // turn.
        Assert.Equal("disk gone", Assert.Single(errors).Exception?.Message);
    }

    [Fact]
    public void WithoutAHandlerTheLatestErrorsAreKept()
    {
        using var game = new GameHost(OnlineServices.Add);
        var monitor = game.Get<ErrorMonitoring>();
        var reports = new Reports();
        // One more error than is kept: of these 101 the first is dropped, and 2 to 101 wait for a
        // handler.
        for (int i = 1; i <= 101; i++)
            game.Log.Error($"{i}");
        game.Log.Warning("no report");

        // Setting the handler delivers the kept errors, oldest first. Error 102 then goes to it
        // directly, so 101 reports arrive, from 2 to 102.
        monitor.SetErrorHandler(reports);
        game.Log.Error("102");

        Assert.Equal(Enumerable.Range(2, 101).Select(i => $"Error: {i}"), reports.Select(report => report.Split('\n')[0]));
        // The errors were logged without an exception, so the stack trace must come from the place
        // of logging.
        Assert.All(reports, report => Assert.Contains("StackTrace:    at ", report));
    }

    /// <summary>
    /// Only absolute http and https addresses pass, in upper or lower case. File paths and network
    /// shares are refused because opening them could run a program.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/join?a=1", true)]
    [InlineData("HTTP://example.org", true)]
    [InlineData("file:///bin/sh", false)]
    [InlineData("/bin/sh", false)]
    [InlineData(@"\\server\share\run.exe", false)]
    [InlineData("example.org", false)]
    [InlineData("", false)]
    [InlineData(null, false)]
    public void OnlyWebAddressesAreOpened(string? url, bool opens) => Assert.Equal(opens, Links.CanOpen(url));

    /// <summary>
    /// Parts are compared as numbers where they are numbers, so 9 comes before 10; other parts go
    /// by their text. The first difference decides, and with none the shorter version is the older.
    /// </summary>
    [Theory]
    [InlineData("1.9", "1.10")]
    [InlineData("1.0", "1.0.0")]
    [InlineData("1.a", "1.b")]
    [InlineData("1.5.1", "2")]
    public void VersionsSortPartByPart(string older, string newer) => Assert.True(new VersionComparer().Compare(older, newer) < 0);

    private sealed class Reports : List<string>, IErrorHandler
    {
        public void HandleError(string message) => Add(message);

        /// <summary>
        /// Only logged messages are of interest here; an exception passed this way would leave no
        /// trace in the list.
        /// </summary>
        public void HandleException(Exception exception) { }
    }
}
