namespace Movaria.Engine.Tests;

public sealed class AsyncTests
{
    [Fact]
    public void Work_from_other_threads_comes_back_to_the_main_thread()
    {
        using var game = new TestGame();
        var dispatcher = game.Host.Dispatcher;
        var seen = new List<bool>();
        var task = Work();
        SpinWait.SpinUntil(
            () =>
            {
                game.Frames(1);
                return task.IsCompleted;
            },
            5_000
        );
        Assert.Equal([false, true, true], seen);

        async Task Work()
        {
            await Task.Run(() =>
            {
                seen.Add(dispatcher.IsCurrent);
                dispatcher.BeginInvoke(() => seen.Add(dispatcher.IsCurrent));
            });
            seen.Add(dispatcher.IsCurrent);
        }
    }

    [Fact]
    public void Scene_objects_refuse_other_threads()
    {
        using var game = new TestGame();
        var (world, car) = (game.World, game.World.Create("car"));
        foreach (var forbidden in new Action[] { () => world.Create("x"), () => car.Add<Witness>(), car.Destroy, () => car.AddChild("x") })
            Assert.Throws<InvalidOperationException>(() => RunElsewhere(forbidden));
    }

    [Theory]
    [InlineData("disable")]
    [InlineData("deactivate")]
    [InlineData("destroy")]
    public void Tokens_end_what_a_component_has_begun(string how)
    {
        using var game = new TestGame();
        var panel = game.World.Create("panel").Add<Panel>();
        game.Frames(1);
        switch (how)
        {
            case "disable":
                panel.Enabled = false;
                break;
            case "deactivate":
                panel.Object.Active = false;
                break;
            default:
                panel.Object.Destroy();
                break;
        }

        game.Frames(3);
        Assert.Equal((how, 0, how != "destroy"), (how, panel.Shown, panel.IsAlive));

        panel.Enabled = panel.Object.Active = true;
        game.Frames(3);
        Assert.Equal(how == "destroy" ? 0 : 1, panel.Shown);
    }

    [Fact]
    public void Failures_that_nobody_awaits_are_logged()
    {
        using var game = new TestGame();
        Fail().Forget();
        FailVoid();
        game.Frames(3);
        Assert.Equal("task\nvoid", game.TakeErrors());

        static async Task Fail()
        {
            await Wait.NextFrame();
            throw new InvalidOperationException("task");
        }

        static async void FailVoid()
        {
            await Wait.NextFrame();
            throw new InvalidOperationException("void");
        }
    }

    [Fact]
    public void A_finished_task_costs_no_frame()
    {
        using var game = new TestGame();
        var ready = new TaskCompletionSource();
        bool done = false;
        Work().Forget();
        Assert.False(done);
        ready.SetResult();
        Assert.True(done);

        async Task Work()
        {
            await Task.CompletedTask;
            await ready.Task;
            done = true;
        }
    }

    private static void RunElsewhere(Action action)
    {
        Exception? failure = null;
        var thread = new Thread(() =>
        {
            try
            {
                action();
            }
            catch (Exception exception)
            {
                failure = exception;
            }
        });
        thread.Start();
        thread.Join();
        if (failure is not null)
            throw failure;
    }

    private sealed class Panel : Component
    {
        public int Shown { get; private set; }

        protected override void OnEnabled() => Show().Forget();

        private async Task Show()
        {
            await Wait.RealSeconds(0.03f, UntilDisabled);
            Shown++;
        }
    }
}
