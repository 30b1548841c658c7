/*
 * Checks when each kind of Wait ends, how it is cancelled, and how a routine ends along with its
 * owner. Waits are used in both ways, yielded from a routine and awaited in an async method.
 * Starter opens StartRoutine to the tests and calls First in frame 1, so that a wait begins at a
 * known time. The tests run the frames by hand and read the outcome from locals that the routines
 * capture.
 */
namespace Movaria.Engine.Tests;

public sealed class WaitTests
{
    // Frames of 0.02 s; the wait begins in OnFrame of frame 1.
    public static TheoryData<string, Func<Wait>, float, int> Waits =>
        new()
        {
            { "next frame", () => Wait.NextFrame(), 1, 2 },
            { "end of frame", () => Wait.EndOfFrame(), 1, 1 },
            { "fixed step", () => Wait.FixedStep(), 1, 2 },
            { "game seconds", () => Wait.Seconds(0.1f), 1, 6 },
            { "game seconds in slow motion", () => Wait.Seconds(0.1f), 0.5f, 11 },
            { "game seconds in a pause", () => Wait.Seconds(0.1f), 0, -1 },
            { "real seconds in a pause", () => Wait.RealSeconds(0.1f), 0, 6 },
            { "what already holds takes a frame too", () => Wait.Until(() => true, Wait.Forever), 1, 2 },
            { "a condition is given up", () => Wait.Until(() => false, atMost: 0.1f), 0, 6 },
            { "no time at all still takes a frame", () => Wait.Seconds(0), 1, 2 },
        };

    /// <summary>
    /// The expected number is the frame in which the wait ends, or -1 if that does not happen. 0.1
    /// s is five frames, so a wait begun in frame 1 ends in 6. At half speed it takes ten and ends
    /// in 11. At scale 0 game seconds stand still, while real seconds still end in 6.
    /// </summary>
    [Theory]
    [MemberData(nameof(Waits), DisableDiscoveryEnumeration = true)]
    public void Routines_and_async_methods_go_on_in_the_same_frame(string what, Func<Wait> wait, float scale, int expected)
    {
        using var game = new TestGame();
        var time = game.Host.Time;
        long routineAt = -1,
            asyncAt = -1;
        var starter = game
            .World.Create("a")
            .Add(
                new Starter
                {
                    First = s =>
                    {
                        // Both start in the same hook call, so their frame numbers can be
                        // compared.
                        s.Run(Routine());
                        Async().Forget();
                    },
                }
            );
        time.Scale = scale;
        game.Frames(20);
        // The name of the case is in the tuple so that a failure shows it.
        Assert.Equal((what, expected, expected), (what, routineAt, asyncAt));

        IEnumerator<Wait> Routine()
        {
            yield return wait();
            routineAt = time.Frame;
        }

        async Task Async()
        {
            await wait();
            asyncAt = time.Frame;
        }
    }

    [Fact]
    public void Every_wait_can_be_cancelled_even_in_a_pause()
    {
        using var game = new TestGame();
        using var cancel = new CancellationTokenSource();
        // Game time stands still, so the waits for game seconds and for a fixed step cannot end by
        // themselves.
        game.Host.Time.Pause(default);
        // An async method runs at once up to its first unfinished await, so all six are waiting
        // before the cancellation.
        var waiting = new[]
        {
            Waiting(Wait.NextFrame(cancel.Token)),
            Waiting(Wait.FixedStep(cancel.Token)),
            Waiting(Wait.EndOfFrame(cancel.Token)),
            Waiting(Wait.Seconds(1, cancel.Token)),
            Waiting(Wait.RealSeconds(1, cancel.Token)),
            Waiting(Wait.Until(() => false, Wait.Forever, cancel.Token)),
        };
        cancel.Cancel();
        game.Frames(1);
        // The next-frame wait would have been due in this frame too, but must end as cancelled.
        Assert.All(waiting, task => Assert.True(task.IsCanceled));

        static async Task Waiting(Wait wait) => await wait;
    }

    /// <summary>
    /// Only disabling the component lets its routine go on; the other four endings stop it.
    /// </summary>
    [Theory]
    [InlineData("component disabled", true)]
    [InlineData("object deactivated", false)]
    [InlineData("component destroyed", false)]
    [InlineData("object destroyed", false)]
    [InlineData("stopped", false)]
    public void A_routine_ends_with_its_owner_and_cleans_up(string what, bool goesOn)
    {
        using var game = new TestGame();
        string log = "";
        var owner = game.World.Create("a").Add<Starter>();
        var routine = owner.Run(Steps());
        // Run carries the routine to its first yield before it returns.
        Assert.Equal("first ", log);

        switch (what)
        {
            case "component disabled":
                owner.Enabled = false;
                break;
            case "object deactivated":
                owner.Object.Active = false;
                break;
            case "component destroyed":
                owner.Destroy();
                break;
            case "object destroyed":
                owner.Object.Destroy();
                break;
            default:
                routine.Stop();
                break;
        }

        Assert.Equal((what, goesOn), (what, routine.IsRunning));
        // Waking the object again must not revive a routine that has ended. In the destroyed case
        // this sets a property of a destroyed object, which must not throw.
        owner.Object.Active = true;
        game.Frames(2);
        // "cleaned" comes from the finally block, so a routine that is ended halfway must be
        // disposed, and just once.
        Assert.Equal(goesOn ? "first second cleaned" : "first cleaned", log);

        IEnumerator<Wait> Steps()
        {
            try
            {
                log += "first ";
                yield return Wait.NextFrame();
                log += "second ";
            }
            finally
            {
                log += "cleaned";
            }
        }
    }

    [Fact]
    public void A_routine_can_stop_itself_or_fail_and_others_can_wait_for_it()
    {
        using var game = new TestGame();
        var owner = game.World.Create("a").Add<Starter>();
        var failing = owner.Run(Fail());
        int ended = 0;
        owner.Run(WaitFor());
        game.Frames(4);
        // The failed routine counts as ended, which lets the waiting one go on to its first
        // increment. The second is never reached.
        Assert.Equal((false, 1), (failing.IsRunning, ended));
        Assert.Equal("as expected", game.TakeErrors());

        IEnumerator<Wait> Fail()
        {
            yield return Wait.NextFrame();
            throw new InvalidOperationException("as expected");
        }

        IEnumerator<Wait> WaitFor()
        {
            yield return Wait.Until(() => !failing.IsRunning, Wait.Forever);
            ended++;
            // Ends the routine from within its own step, so the yield below must not be resumed.
            owner.Object.Active = false;
            yield return Wait.NextFrame();
            ended++;
        }
    }

    private sealed class Starter : Component
    {
        public Action<Starter>? First { get; init; }

        public Routine Run(IEnumerator<Wait> steps) => StartRoutine(steps);

        protected override void OnFrame()
        {
            if (Time.Frame == 1)
                First?.Invoke(this);
        }
    }
}
