/*
 * Checks when reminders are planned for a player who leaves the game, and that they are withdrawn
 * on return. The service and the scheduler are built by hand around a clock the test sets and a
 * NotificationCentre whose plan can be read. Leave sets the time, passes the configuration on,
 * asks for permission and then goes to the background; without that permission nothing is planned.
 */
using System.Globalization;
using Movaria.Game.Online;
using Movaria.Game.Online.Notifications;

namespace Movaria.Game.Tests.Online;

/// <summary>The reminders of a player who has left.</summary>
public sealed class ReminderTests : IDisposable
{
    private readonly GameHost _game = new(OnlineServices.Add);
    private readonly NotificationCentre _centre = new();
    private readonly Clock _clock = new();
    private readonly PushNotificationService _service;
    private readonly PushNotificationScheduler _scheduler;

    public ReminderTests()
    {
        var links = _game.Get<RemoteLinks>();
        // The service and the scheduler share this object, so a test can withdraw the permission
        // later by changing it here.
        links.CanUseNotifications = true;
        _service = new PushNotificationService(_centre, links, _clock, _game.Log);
        _scheduler = new PushNotificationScheduler(_service, links, _game.Get<Preferences>(), _clock, _game.Log);
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The default reminders come 1, 2, 4 and 7 days after leaving. A time before 17:00 is moved up
    /// to 17:00 and 21:30 stays, but 22:30 is too late and goes to 17:00 on the following day.
    /// </summary>
    [Theory]
    [InlineData("10:00", "02 17:00", "03 17:00", "05 17:00", "08 17:00")]
    [InlineData("21:30", "02 21:30", "03 21:30", "05 21:30", "08 21:30")]
    [InlineData("22:30", "03 17:00", "04 17:00", "06 17:00", "09 17:00")]
    public void They_come_in_the_evening(string left, params string[] expected)
    {
        Assert.Equal(expected, Leave(left, new NotificationsRemoteConfig()));
        // Leaving twice plans nothing twice; coming back takes all back.
        _scheduler.EnterBackground();
        Assert.Equal(4, _centre.Scheduled.Count);
        _scheduler.EnterForeground();
        Assert.Empty(_centre.Scheduled);
    }

    [Fact]
    public void There_is_one_in_an_hour_and_what_makes_no_sense_is_left_out()
    {
        // Switches off the move to the evening, so the planned times follow from the delays alone.
        NotificationEntry Entry(double hours, params string?[] messages) =>
            new()
            {
                DelayHours = hours,
                Messages = [.. messages],
                SnapToEvening = false,
            };
        var config = new NotificationsRemoteConfig
        {
            Title = " ",
            Notifications = [Entry(5, " ", null), null, Entry(1.5, " a "), Entry(1.6, "b"), Entry(1.7, "c"), Entry(-3, "d"), Entry(double.NaN, "e")],
        };
        // The blank, null, negative and NaN entries are dropped. The rest would come at 11:30,
        // 11:36 and 11:42; one less than an hour after its predecessor moves on by whole hours, so
        // 11:36 becomes 12:36 and 11:42 becomes 13:42.
        Assert.Equal(["01 11:30", "01 12:36", "01 13:42"], Leave("10:00", config));
        // A blank title is replaced by the game's name, the text is trimmed, and ids begin at 1.
        Assert.Equal(("Movaria", "a", "inactivity:0"), (_centre.Scheduled[1].Title, _centre.Scheduled[1].Text, _centre.Scheduled[1].Data));

        int wash = _service.ScheduleIn(TimeSpan.FromHours(2), "Movaria", "The car is clean");
        Assert.Equal(_clock.Now.UtcDateTime.AddHours(2), _centre.Scheduled[wash].UtcWhen);
        _service.CancelAll();
        Assert.Empty(_centre.Scheduled);
    }

    [Fact]
    public void Without_leave_nothing_is_planned()
    {
        _scheduler.ConfigureFromRemote(new NotificationsRemoteConfig());
        // The links allow notifications here, but permission has not been requested yet, so this
        // plans nothing.
        _scheduler.EnterBackground();
        _game.Get<RemoteLinks>().CanUseNotifications = false;
        bool wasAsked = false;
        // With notifications disallowed the request ends without calling back and leaves the
        // service uninitialized.
        _game.Finish(_service.RequestPermission(_ => wasAsked = true));
        _scheduler.EnterBackground();
        Assert.False(wasAsked || _service.Initialized || _centre.Scheduled.Count > 0);
    }

    private IEnumerable<string> Leave(string time, NotificationsRemoteConfig config)
    {
        _clock.Now = DateTimeOffset.Parse($"2026-03-01T{time}Z", CultureInfo.InvariantCulture);
        _scheduler.ConfigureFromRemote(config);
        _game.Finish(_service.RequestPermission());
        _scheduler.EnterBackground();
        // The query is evaluated only when it is read, so compare the result before anything
        // changes the plan. The clock's zone is UTC, so these are also the player's local times.
        return _centre.Scheduled.Values.Select(item => item.UtcWhen.ToString("dd HH:mm", CultureInfo.InvariantCulture));
    }

    private sealed class Clock : TimeProvider
    {
        public DateTimeOffset Now { get; set; }

        /// <summary>
        /// A fixed zone keeps the evening at the same hour on every machine.
        /// </summary>
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
