/*
 * Pins down when the hooks of a component run, from creation to destruction. The table pairs a
 * rule with an action and the diary text it must leave; one theory runs the action on a new game
 * and compares the whole text, so a missing, extra or misplaced hook fails. The remaining tests
 * cover failing hooks, objects built from a template callback, and a component that allows only
 * one of its kind.
 */
namespace Movaria.Engine.Tests;

public sealed class LifeTests
{
    /// <summary>
    /// The default frame of 0.02 s contains exactly one fixed step, so each hook appears once.
    /// </summary>
    private const string FirstFrame = "a:started a:fixed a:frame a:late";

    public static TheoryData<string, Action<TestRun>, string> Lives =>
        new()
        {
            { "adding wakes it inside the call", run => run.A.Add<Witness>(), "a:created a:enabled" },
            {
                "an inactive object sleeps",
                run =>
                {
                    // Even the created hook is held back while the object is inactive, and the
                    // frame does not change that.
                    run.A.Active = false;
                    run.A.Add<Witness>();
                    run.Frame();
                },
                ""
            },
            {
                "and wakes when it is activated",
                run =>
                {
                    run.A.Active = false;
                    run.A.Add<Witness>();
                    // The hooks held back so far run inside this assignment, again without a
                    // frame.
                    run.A.Active = true;
                },
                "a:created a:enabled"
            },
            {
                "an inactive parent counts too",
                run =>
                {
                    // The child is active itself; it sleeps only because of its parent.
                    run.A.Active = false;
                    run.A.AddChild("b").Add<Witness>();
                    run.Frame();
                },
                ""
            },
            {
                "a disabled one is created only",
                run =>
                {
                    // Being disabled holds back enabling, starting and the frame hooks, but not
                    // creation, because the object is active.
                    run.A.Add(new Witness { Enabled = false });
                    run.Frame();
                },
                "a:created"
            },
            {
                "it starts before its first frame",
                run =>
                {
                    run.A.Add<Witness>();
                    run.Forget();
                    run.Frame();
                },
                FirstFrame
            },
            {
                "and only once",
                run =>
                {
                    var w = run.A.Add<Witness>();
                    run.Frame();
                    // Switching off and on again writes its own hooks, which are dropped, and must
                    // not bring back the started hook.
                    w.Enabled = false;
                    w.Enabled = true;
                    run.Forget();
                    run.Frame();
                },
                "a:fixed a:frame a:late"
            },
            {
                "destroyed: no more frames, cleanup at the end",
                run =>
                {
                    run.A.Add<Witness>();
                    run.Frame();
                    run.A.Destroy();
                    // Dropping the diary after Destroy shows that the call itself wrote nothing
                    // that counts: both hooks must come from the next frame.
                    run.Forget();
                    run.Frame();
                },
                "a:disabled a:destroyed"
            },
            {
                "destroyed now: cleanup inside the call",
                run =>
                {
                    run.A.Add<Witness>();
                    // Here the diary is dropped before the call and no frame follows, so the
                    // cleanup has to happen inside DestroyNow.
                    run.Forget();
                    run.A.DestroyNow();
                },
                "a:disabled a:destroyed"
            },
            {
                "never awake, nothing to say",
                run =>
                {
                    run.A.Active = false;
                    run.A.Add<Witness>();
                    // Hooks come in pairs: without created there is no destroyed, and without
                    // enabled no disabled.
                    run.A.DestroyNow();
                },
                ""
            },
            {
                "it may end itself as it is created",
                run =>
                {
                    // Enabling is skipped after this, so no disabled hook is due, but destroyed
                    // still answers created.
                    run.A.Add(new Witness { On = { ["created"] = w => w.Destroy() } });
                    run.Frame();
                },
                "a:created a:destroyed"
            },
            {
                "it may switch itself off as it is created",
                run =>
                {
                    run.A.Add(new Witness { On = { ["created"] = w => w.Object.Active = false } });
                    run.Frame();
                },
                "a:created"
            },
            {
                "or as it is enabled",
                run =>
                {
                    // The component was enabled for a moment, so disabled follows, yet it is never
                    // started.
                    run.A.Add(new Witness { On = { ["enabled"] = w => w.Enabled = false } });
                    run.Frame();
                },
                "a:created a:enabled a:disabled"
            },
            {
                "a branch: all created, then all enabled, parents first",
                run =>
                {
                    run.A.Active = false;
                    run.A.Add<Witness>();
                    run.A.AddChild("b").Add<Witness>();
                    // Waking goes through the branch twice, so that in its enabled hook a
                    // component can rely on the whole branch having been created.
                    run.A.Active = true;
                },
                "a:created b:created a:enabled b:enabled"
            },
            {
                "a branch: all disabled, then all destroyed",
                run =>
                {
                    run.A.Add<Witness>();
                    run.A.AddChild("b").Add<Witness>();
                    run.Forget();
                    run.A.DestroyNow();
                },
                "a:disabled b:disabled a:destroyed b:destroyed"
            },
            {
                "what is made in a start is started too",
                run =>
                {
                    // With a frame of zero seconds there is no fixed step. The child is created,
                    // enabled and started before the frame hooks begin, so it takes part in all of
                    // them.
                    run.A.Add(new Witness { On = { ["started"] = w => w.Object.AddChild("b").Add<Witness>() } });
                    run.Forget();
                    run.Frame(seconds: 0);
                },
                "a:started b:created b:enabled b:started a:frame b:frame a:late b:late"
            },
            {
                "what is made in a frame joins after it",
                run =>
                {
                    run.A.Add(
                        new Witness
                        {
                            On =
                            {
                                ["frame"] = w =>
                                {
                                    // The child misses the round of frame hooks that is under way,
                                    // but it is started before the late round and joins that.
                                    if (w.Object.Children.Count == 0)
                                        w.Object.AddChild("b").Add<Witness>();
                                },
                            },
                        }
                    );
                    run.Forget();
                    run.Frame(seconds: 0);
                },
                "a:started a:frame b:created b:enabled b:started a:late b:late"
            },
        };

    [Theory]
    [MemberData(nameof(Lives), DisableDiscoveryEnumeration = true)]
    public void Hooks_come_in_this_order(string rule, Action<TestRun> act, string expected)
    {
        using var game = new TestGame();
        var run = new TestRun(game);
        act(run);
        // The rule stands on both sides, so that a failure names the case it belongs to.
        Assert.Equal($"{rule}: {expected}", $"{rule}: {game.Diary.Take()}");
    }

    [Fact]
    public void A_failing_component_is_logged_and_the_others_go_on()
    {
        using var game = new TestGame();
        foreach (string hook in new[] { "created", "enabled", "started", "fixed", "frame", "late", "disabled", "destroyed" })
        {
            // Made before the healthy component, the broken one fails first, and the loop over
            // components has to go on past it.
            var broken = game.World.Create("broken").Add(new Witness { On = { [hook] = _ => throw new InvalidOperationException(hook) } });
            game.World.Create("a").Add<Witness>();
            game.Frames(1);
            // Destroying it here brings its last two hooks in the next frame, and keeps a failing
            // frame hook from being logged a second time.
            broken.Object.Destroy();
            game.Frames(1);

            Assert.Equal(hook, game.TakeErrors());
            Assert.Contains("a:late", game.Diary.Take());
            // The name is used again in the next round, so this one must be gone by then.
            game.World.FindObject("a")!.DestroyNow();
        }
    }

    [Fact]
    public void A_template_is_complete_before_anything_on_it_wakes_up()
    {
        using var game = new TestGame();
        var parent = game.World.Create("parent");
        parent.Transform.LocalPosition = new(1, 0, 0);

        var car = parent.AddChild(
            "car",
            root =>
            {
                // The witnesses of the car and the handle make two. A failed assertion in a hook
                // is only logged, and then fails the test when the game is disposed.
                root.Add(new Witness { On = { ["created"] = w => Assert.Equal(2, w.Object.GetAllInChildren<Witness>(Include.Inactive).Count) } });
                root.AddChild("door").AddChild("handle").Add<Witness>();
                // The callback is almost done, and still nothing in the branch has woken up.
                Assert.Equal("", game.Diary.Take());
            },
            Pose.At(new(0, 0, 5))
        );

        Assert.Equal("car:created handle:created car:enabled handle:enabled", game.Diary.Take());
        // The pose is relative to the parent: (1, 0, 0) plus (0, 0, 5).
        Assert.Equal(new(1, 0, 5), car.Transform.Position);
    }

    [Fact]
    public void A_template_that_fails_leaves_nothing_behind()
    {
        using var game = new TestGame();
        // Unlike an exception in a hook, one from the callback reaches the caller, and the
        // half-built object is removed without any hook having run.
        Assert.Throws<FormatException>(() => game.World.Create("car", root =>
            {
                root.Add<Witness>();
                throw new FormatException();
            }));
        Assert.Equal((null, ""), (game.World.FindObject("car", Include.Inactive), game.Diary.Take()));
    }

    [Fact]
    public void Of_a_single_kind_the_first_one_stays()
    {
        using var game = new TestGame();
        var (first, second) = (game.World.Create("1").Add<Radio>(), game.World.Create("2").Add<Radio>());
        Assert.Equal((true, false), (first.IsAlive, second.IsAlive));
        // A destroyed radio is no longer found from this call on, so the third may stay without a
        // frame in between.
        first.Destroy();
        Assert.True(game.World.Create("3").Add<Radio>().IsAlive);
    }

    private sealed class Radio : Component
    {
        protected override void OnCreated()
        {
            // This relies on a component being findable during its own created hook: the first
            // finds itself, a later one finds the first and ends itself.
            if (World.Find<Radio>() != this)
                Destroy();
        }
    }

    /// <summary>
    /// Must be public because the public theory takes it as a parameter, while its constructor is
    /// internal as it needs the internal test game.
    /// </summary>
    public sealed class TestRun
    {
        private readonly TestGame _game;

        internal TestRun(TestGame game)
        {
            _game = game;
            // The object carries no witness yet, so the diary is empty when the action begins.
            A = game.World.Create("a");
        }

        public SceneObject A { get; }

        public void Frame(float seconds = 0.02f) => _game.Frames(1, seconds);

        public void Forget() => _game.Diary.Take();
    }
}
