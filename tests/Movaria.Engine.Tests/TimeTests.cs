/*
 * Checks how many fixed steps the frames bring and how pauses hold game time back. Frames are run
 * by hand with a given length, so the speed of the machine plays no part. A pause ends when it is
 * disposed or when the token it was given is cancelled, and time goes on only after the last one.
 */
namespace Movaria.Engine.Tests;

public sealed class TimeTests
{
    /// <summary>
    /// A step is 0.02 s. At half speed one second holds 0.5 / 0.02 = 25 steps, and a single frame
    /// of 3 s is cut to five steps.
    /// </summary>
    [Theory]
    [InlineData("60 Hz", 1 / 60f, 60, 1f, 50)]
    [InlineData("50 Hz", 0.02f, 50, 1f, 50)]
    [InlineData("144 Hz", 1 / 144f, 144, 1f, 50)]
    [InlineData("a slow machine", 0.1f, 10, 1f, 50)]
    [InlineData("slow motion", 0.02f, 50, 0.5f, 25)]
    [InlineData("a hitch is cut short", 3f, 1, 1f, 5)]
    public void One_second_has_fifty_steps_at_any_frame_rate(string what, float frame, int frames, float scale, int steps)
    {
        using var game = new TestGame();
        int counted = 0;
        game.World.Create("a").Add(new Witness { On = { ["fixed"] = _ => counted++ } });
        game.Host.Time.Scale = scale;
        game.Frames(frames, frame);
        // Frames as long as a step must match exactly; other lengths may leave a remainder and be
        // one step off.
        Assert.True(Math.Abs(steps - counted) <= (frame == 0.02f ? 0 : 1), $"{what}: {counted}");
    }

    [Fact]
    public void Time_goes_on_when_the_last_pause_is_over()
    {
        using var game = new TestGame();
        var time = game.Host.Time;
        var first = time.Pause(default);
        var second = time.Pause(default);
        var panel = game.World.Create("panel").Add<PausingPanel>();

        Assert.Equal(0, Advance());
        first.Dispose();
        // A second Dispose must not count as the end of the other pause.
        first.Dispose();
        Assert.Equal(0, Advance());
        second.Dispose();
        Assert.Equal(0, Advance());
        panel.Object.Active = false;
        Assert.Equal(0.02, Advance(), 4);
        // OnEnabled runs again and starts a new pause.
        panel.Object.Active = true;
        Assert.Equal(0, Advance());
        panel.Object.Destroy();
        Assert.Equal(0.02, Advance(), 4);

        double Advance()
        {
            double before = time.Now;
            game.Frames(1);
            return time.Now - before;
        }
    }

    [Fact]
    public void A_pause_within_a_step_holds_back_the_steps_after_it()
    {
        using var game = new TestGame();
        int steps = 0;
        game.World.Create("a")
            .Add(
                new Witness
                {
                    On =
                    {
                        ["fixed"] = _ =>
                        {
                            steps++;
                            game.Host.Time.Pause(default);
                        },
                    },
                }
            );
        // A frame of 0.1 s has room for five steps, but the pause in the first holds back the
        // other four and those of the next two frames.
        game.Frames(3, 0.1f);
        Assert.Equal(1, steps);
    }

    private sealed class PausingPanel : Component
    {
        protected override void OnEnabled() => Time.Pause(UntilDisabled);
    }
}
