/*
 * Runs 300 seeded games in which components create, toggle, move and destroy scene objects at
 * random, both between frames and from inside their own hooks. Chaos holds the world, the random
 * source and the list of lives. A Life enters itself there in OnCreated, and its hooks call back
 * into ActAtRandom, so changes nest within changes. Life checks the order of its hooks against
 * three flags and stores a breach instead of throwing; the test reads these faults after each
 * frame.
 */
namespace Movaria.Engine.Tests;

/// <summary>Components that change the world at random from within their own hooks, and must still live an orderly life.</summary>
public sealed class LifeUnderFireTests
{
    [Fact]
    public void Whatever_happens_within_hooks_each_life_keeps_its_order()
    {
        for (int seed = 0; seed < 300; seed++)
        {
            using var game = new TestGame();
            // The same seed gives the same random numbers, which is why the failure messages name
            // it.
            var chaos = new Chaos(game.World, new Random(seed));
            for (int frame = 0; frame < 30; frame++)
            {
                chaos.ActAtRandom(likelihood: 1);
                game.Frames(1);
                chaos.CheckAll(seed);
            }

            // Disposed here so that the lives have ended before the check. The using disposes the
            // game a second time, which must do no harm.
            game.Dispose();
            Assert.All(chaos.Lives, life => Assert.True(life.IsOver, $"seed {seed}: {life.Story}"));
        }
    }

    private sealed class Chaos(World world, Random random)
    {
        public List<Life> Lives { get; } = [];

        public void ActAtRandom(double likelihood)
        {
            // NextDouble stays below 1, so a likelihood of 1 acts whenever the cap allows. The cap
            // also bounds the recursion, since a new life's hooks come back to this method.
            if (random.NextDouble() > likelihood || Lives.Count > 400)
                return;

            var (one, other) = (AnyObject(), AnyObject());
            switch (random.Next(12))
            {
                case 0:
                    world.Create("root").Add(new Life { Chaos = this });
                    break;
                case 1 or 2:
                    one.AddChild("child", root =>
                    {
                        root.Add(new Life { Chaos = this });
                        root.AddChild("leaf").Add(new Life { Chaos = this });
                    });
                    break;
                case 3:
                    one.Add(new Life { Chaos = this, Enabled = random.Next(3) > 0 });
                    break;
                case 4:
                    one.Active = !one.Active;
                    break;
                case 5:
                    one.Destroy();
                    break;
                case 6:
                    one.DestroyNow();
                    break;
                case 7:
                    AnyLife()?.Destroy();
                    break;
                // If there is no life yet, the pattern fails and the draw changes nothing.
                case 8 or 9 when AnyLife() is { } life:
                    life.Enabled = !life.Enabled;
                    break;
                // Hanging an object beneath itself or its own descendant would close a loop, so
                // such a draw does nothing.
                case 10 when !IsAbove(one, other):
                    one.SetParent(other);
                    break;
                case 11:
                    one.KeepAcrossScenes();
                    break;
            }
        }

        public void CheckAll(int seed)
        {
            foreach (var life in Lives)
                Assert.True(life.Fault is null, $"seed {seed}: {life.Fault} after {life.Story}");

            // Inactive ones are included, so a life may be missing from the result just when it is
            // destroyed.
            var found = world.FindAll<Life>(Include.Inactive).ToHashSet();
            Assert.All(Lives, life => Assert.Equal(!life.IsDestroyed, found.Contains(life)));
        }

        // Destroyed ones too: stale references must be harmless.
        private Life? AnyLife() => Lives.Count == 0 ? null : Lives[random.Next(Lives.Count)];

        private SceneObject AnyObject() => AnyLife()?.Object ?? world.Create("first");

        private static bool IsAbove(SceneObject one, SceneObject? other)
        {
            // Starts at the other object itself, so an object counts as being above itself.
            for (; other is not null; other = other.Parent)
            {
                if (other == one)
                    return true;
            }

            return false;
        }
    }

    private sealed class Life : Component
    {
        private bool _isCreated,
            _isOn,
            _isStarted;

        public required Chaos Chaos { get; init; }

        public string? Fault { get; private set; }

        public string Story { get; private set; } = "";

        public bool IsOver { get; private set; }

        protected override void OnCreated()
        {
            Chaos.Lives.Add(this);
            Expect(!_isCreated && Object.ActiveInHierarchy, "created");
            // Set before acting, because the act may disable or destroy this very life, and the
            // hooks that then run check the flag.
            _isCreated = true;
            Chaos.ActAtRandom(0.2);
        }

        protected override void OnEnabled()
        {
            Expect(_isCreated && !_isOn && ActiveAndEnabled, "enabled");
            _isOn = true;
            Chaos.ActAtRandom(0.2);
        }

        protected override void OnStarted()
        {
            Expect(_isOn && !_isStarted && ActiveAndEnabled, "started");
            _isStarted = true;
            Chaos.ActAtRandom(0.2);
        }

        protected override void OnFixedStep() => Run("fixed");

        protected override void OnFrame() => Run("frame");

        protected override void OnLateFrame() => Run("late");

        protected override void OnDisabled()
        {
            Expect(_isOn && !ActiveAndEnabled, "disabled");
            _isOn = false;
            Chaos.ActAtRandom(0.2);
        }

        protected override void OnDestroyed()
        {
            // Requires OnDisabled to have come first if the life was ever on.
            Expect(_isCreated && !_isOn && IsDestroyed, "destroyed");
            IsOver = true;
            Chaos.ActAtRandom(0.2);
        }

        private void Run(string hook)
        {
            Expect(_isOn && _isStarted && ActiveAndEnabled, hook);
            Chaos.ActAtRandom(0.05);
        }

        private void Expect(bool isInOrder, string hook)
        {
            Story += hook + " ";
            // IsOver is set after the check in OnDestroyed, so the first such call passes and any
            // later hook is a fault. The first fault is kept.
            if (!isInOrder || IsOver)
                Fault ??= hook;
        }
    }
}
