/*
 * Checks that coroutines and invoked actions end cleanly, with failures going to the log and not
 * to the caller.
 */
namespace Movaria.Engine.Tests;

public sealed class DispatcherTests
{
    [Fact]
    public void A_key_stops_running_however_its_routine_ends()
    {
        using var game = new TestGame();
        var dispatcher = game.Host.Dispatcher;
        Guid[] keys = [dispatcher.RunCoroutine(Work("done")), dispatcher.RunCoroutine(Work("broken")), dispatcher.RunCoroutine(Work("stopped"))];
        Assert.All(keys, key => Assert.True(dispatcher.RoutineRunning(key)));

        // Disposing an iterator runs its finally block only if it has reached the try, so the
        // routine must have run up to its first wait inside RunCoroutine.
        dispatcher.StopCoroutine(keys[2]);
        dispatcher.StopCoroutine(Guid.Empty);
        game.Frames(10);

        Assert.DoesNotContain(keys, dispatcher.RoutineRunning);
        Assert.Equal("stopped:end done:work done:end broken:end", game.Diary.Take());
        Assert.Equal("broken", game.TakeErrors());

        IEnumerator<Wait> Work(string name)
        {
            try
            {
                yield return Wait.Seconds(name == "done" ? 0.05f : 0.1f);
                // The throw comes before the call to Write, so "broken" leaves only its end line.
                game.Diary.Write(name == "broken" ? throw new InvalidOperationException(name) : $"{name}:work");
            }
            finally
            {
                game.Diary.Write($"{name}:end");
            }
        }
    }

    [Fact]
    public void A_failing_action_does_not_reach_its_caller()
    {
        using var game = new TestGame();

        game.Host.Dispatcher.BeginInvoke(() => throw new InvalidOperationException("jammed"));

        // No frame is stepped, so the action has already run when BeginInvoke returns.
        Assert.Equal("jammed", game.TakeErrors());
    }
}
