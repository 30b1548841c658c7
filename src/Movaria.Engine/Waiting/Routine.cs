namespace Movaria.Engine.Waiting;

/// <summary>Steps that run over several frames. Made by <see cref="Component.StartRoutine"/>.</summary>
public sealed class Routine
{
    private readonly IEnumerator<Wait> _steps;
    private readonly WaitQueue _waits;
    private readonly Log _log;
    private readonly Action _step;
    private bool _isInStep;

    internal Routine(IEnumerator<Wait> steps, WaitQueue waits, Log log)
    {
        _steps = steps;
        _waits = waits;
        _log = log;
        _step = Step;
    }

    /// <summary>False as soon as it has finished, failed or been stopped.</summary>
    public bool IsRunning { get; private set; } = true;

    /// <summary>Ends the routine. Its <c>finally</c> blocks run, so what it has taken is given back.</summary>
    public void Stop()
    {
        if (!IsRunning)
            return;

        IsRunning = false;
        if (!_isInStep)
            CleanUp();
    }

    internal void Step()
    {
        if (!IsRunning)
            return;

        _isInStep = true;
        try
        {
            if (_steps.MoveNext() && IsRunning)
            {
                _waits.Add(_steps.Current, _step, this);
                return;
            }

            IsRunning = false;
        }
        catch (Exception exception)
        {
            IsRunning = false;
            _log.Error(exception);
        }
        finally
        {
            _isInStep = false;
        }

        CleanUp();
    }

    private void CleanUp()
    {
        try
        {
            _steps.Dispose();
        }
        catch (Exception exception)
        {
            _log.Error(exception);
        }
    }
}
