/*
 * Checks the frame loop of the host: the order of its phases, background work, standing still
 * without focus, giving up after repeated failures, and the injection of services. Small frame
 * modules and components at the end of the class act as probes, writing to the diary, quitting or
 * throwing at a chosen moment. Most tests step the host by hand, while the one about focus lets it
 * run until a module quits.
 */
namespace Movaria.Engine.Tests;

public sealed class HostTests
{
    [Fact]
    public void A_frame_has_this_order()
    {
        using var game = new TestGame(configure: services => services.AddFrameModule<Subsystem>());
        game.World.Create("a").Add(new Witness { On = { ["late"] = a => a.Object.Destroy() } });
        // Creating the witness has already written its first hooks, which do not belong to the
        // frame under test.
        game.Diary.Take();
        foreach (
            var (wait, what) in new[]
            {
                (Wait.FixedStep(), "(after step)"),
                (Wait.NextFrame(), "(after frames)"),
                (Wait.EndOfFrame(), "(end of frame)"),
            }
        )
        {
            Say(wait, what).Forget();
        }

        // 0.05 s holds two fixed steps and a remainder. Each wait is awaited once, so "(after
        // step)" follows only the first of them, and the object destroyed in its late hook is
        // cleaned up before the modules finish.
        game.Frames(1, 0.05f);
        Assert.Equal(
            "begin restore a:started a:fixed physics (after step) a:fixed physics interpolate a:frame (after frames) "
                + "a:late cameras render (end of frame) a:disabled a:destroyed finish",
            game.Diary.Take()
        );

        // 0.001 s does not fill another fixed step, so restore and physics are left out while
        // interpolation still runs.
        game.Frames(1, 0.001f);
        Assert.Equal("begin interpolate cameras render finish", game.Diary.Take());

        async Task Say(Wait wait, string what)
        {
            await wait;
            game.Diary.Write(what);
        }
    }

    [Fact]
    public void In_lockstep_background_work_ends_with_the_next_frame_in_the_order_of_its_beginning()
    {
        using var game = new GameHost();
        var ended = new List<string>();
        // The condition is never true, so this work takes the full 250 ms and ends long after
        // "quick" in real time.
        Work("slow", () => SpinWait.SpinUntil(() => false, 250)).Forget();
        Work("quick", () => { }).Forget();
        var failing = game.Dispatcher.InBackground(() => throw new InvalidDataException());

        game.Step();
        Assert.Empty(ended);
        // This step has to wait for the slow work, and hands out the results in the order the work
        // was begun.
        game.Step();
        Assert.Equal(["slow", "quick"], ended);
        Assert.IsType<InvalidDataException>(failing.Exception?.InnerException);

        async Task Work(string name, Action work)
        {
            await game.Dispatcher.InBackground(work);
            ended.Add(name);
        }
    }

    [Theory]
    [InlineData("in front", true, false, false, false, true)]
    [InlineData("behind, but may run", false, true, false, false, true)]
    [InlineData("behind", false, false, false, false, false)]
    [InlineData("behind while loading", false, false, true, false, true)]
    [InlineData("behind in a session", false, false, false, true, true)]
    public void Without_focus_the_game_stands_still_if_it_is_told_to(string what, bool focus, bool background, bool busy, bool awake, bool runs)
    {
        using var game = new TestGame(configure: services => services.AddFrameModule<Window>());
        var host = game.Host;
        (host.HasFocus, host.RunInBackground, host.FrameCap) = (focus, background, 1_000);
        if (busy)
            host.Busy.Take();
        if (awake)
            host.Awake.Take();

        // Run returns once the window module quits at its fifth turn. That module is called even
        // while the game stands still, but the frame counter then stays at 0.
        host.Run();
        Assert.Equal((what, runs ? 5 : 0), (what, host.Time.Frame));
    }

    [Fact]
    public void A_module_that_fails_ten_frames_in_a_row_ends_the_game()
    {
        using var game = new TestGame(configure: services => services.AddFrameModule<Broken>());
        var host = game.Host;
        // Frames count from 1: nine fail, the tenth works and resets the count, 11 to 19 are nine
        // failures again, and the twentieth step brings the tenth in a row.
        host.Get<Broken>().Works = frame => frame == 10;

        for (int frame = 0; frame < 19; frame++)
            host.Step();
        Assert.Null(host.Failure);
        host.Step();
        Assert.Equal(("No picture", true), (host.Failure?.Message, host.IsQuitting));
        // The failures were logged as errors and must be taken, or disposing the game would fail
        // the test.
        game.TakeErrors();
    }

    [Fact]
    public void Services_are_there_before_a_component_wakes_up()
    {
        using var game = new TestGame();
        var shop = game.World.Create("shop").Add<Shop>();
        Assert.Equal((game.Diary, null), (shop.SeenWhenCreated, shop.Optional));

        // A missing service is an error for a field that is not nullable, and it reaches the
        // caller of Add; a nullable field, as in the shop, just stays null.
        var error = Assert.Throws<InvalidOperationException>(() => game.World.Create("x").Add<Greedy>());
        Assert.Contains("Greedy._window needs a Window", error.Message);
    }

    private sealed class Subsystem(Diary diary) : FrameModule
    {
        protected override void BeginFrame() => diary.Write("begin");

        protected override void BeforeFixedSteps() => diary.Write("restore");

        protected override void FixedStep(float seconds) => diary.Write("physics");

        protected override void Interpolate(float fraction) => diary.Write("interpolate");

        protected override void PlaceCameras() => diary.Write("cameras");

        protected override void Render() => diary.Write("render");

        protected override void EndFrame() => diary.Write("finish");
    }

    private sealed class Window(GameHost host) : FrameModule
    {
        private int _turns;

        protected override void BeginFrame()
        {
            if (++_turns == 5)
                host.Quit();
        }
    }

    private sealed class Broken(Clock time) : FrameModule
    {
        public Func<long, bool> Works { get; set; } = _ => true;

        protected override void Render()
        {
            if (!Works(time.Frame))
                throw new InvalidOperationException("No picture");
        }
    }

    /// <summary>
    /// The field is private to the base class, so injection has to look through the base types of a
    /// component as well.
    /// </summary>
    private class ShopBase : Component
    {
        [Inject]
        private Diary _diary;

        public Diary? SeenWhenCreated { get; private set; }

        protected override void OnCreated() => SeenWhenCreated = _diary;
    }

    private sealed class Shop : ShopBase
    {
        [Inject]
        private Window? _window;

        public object? Optional => _window;
    }

    private sealed class Greedy : Component
    {
        [Inject]
        private Window _window;

        protected override void OnCreated() => _ = _window;
    }
}
