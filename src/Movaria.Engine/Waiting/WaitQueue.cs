namespace Movaria.Engine.Waiting;

/// <summary>Resumes routines and async methods when their wait is over.</summary>
internal sealed class WaitQueue(Clock time, Log log)
{
    // Frame times don't add up exactly: better a tenth of a millisecond early than a whole frame late.
    private const double Tolerance = 1e-4;

    private readonly List<Waiting> _frame = [];
    private readonly List<Waiting> _fixedStep = [];
    private readonly List<Waiting> _endOfFrame = [];

    public void Add(in Wait wait, Action goOn, Routine? routine = null)
    {
        double due = wait.Kind switch
        {
            WaitKind.GameSeconds => time.Now + wait.Duration - Tolerance,
            WaitKind.RealSeconds or WaitKind.Condition => time.RealNow + wait.Duration - Tolerance,
            _ => 0,
        };
        var list = wait.Kind switch
        {
            WaitKind.FixedStep => _fixedStep,
            WaitKind.EndOfFrame => _endOfFrame,
            _ => _frame,
        };
        list.Add(new Waiting(wait, due, time.Frame, goOn, routine));
    }

    public void AfterFixedStep() => GoOn(_fixedStep);

    public void AfterFrame()
    {
        GoOn(_frame);
        GoOn(_fixedStep, onlyCancelled: true); // In a pause no step comes that could end them.
    }

    public void AtEndOfFrame() => GoOn(_endOfFrame);

    // Only those that wait already: what they wait for next has its turn next time.
    private void GoOn(List<Waiting> list, bool onlyCancelled = false)
    {
        int count = list.Count;
        int kept = 0;
        for (int i = 0; i < count; i++)
        {
            var waiting = list[i];
            if (waiting.Routine is { IsRunning: false })
                continue;

            if (!waiting.Wait.Cancel.IsCancellationRequested && (onlyCancelled || !IsOver(waiting)))
            {
                list[kept++] = waiting;
                continue;
            }

            try
            {
                waiting.GoOn();
            }
            catch (Exception exception)
            {
                log.Error(exception);
            }
        }

        list.RemoveRange(kept, count - kept);
    }

    private bool IsOver(in Waiting waiting) =>
        waiting.Wait.Kind switch
        {
            WaitKind.FixedStep or WaitKind.EndOfFrame => true,
            _ when time.Frame == waiting.Since => false,
            WaitKind.GameSeconds => time.Now >= waiting.Due,
            WaitKind.RealSeconds => time.RealNow >= waiting.Due,
            WaitKind.Condition => time.RealNow >= waiting.Due || Holds(waiting),
            _ => true,
        };

    private bool Holds(in Waiting waiting)
    {
        try
        {
            return waiting.Wait.Condition!();
        }
        catch (Exception exception)
        {
            if (waiting.Routine is not { } routine)
                return true; // The async method asks again as it goes on, and meets the exception itself.

            log.Error(exception);
            routine.Stop();
            return false;
        }
    }

    private readonly record struct Waiting(Wait Wait, double Due, long Since, Action GoOn, Routine? Routine);
}
