namespace Movaria.Engine.Threading;

public static class TaskExtensions
{
    /// <summary>
    /// Lets work go on without waiting for it: <c>LoadPicture().Forget();</c> A failure is logged, a cancellation is not.
    /// </summary>
    public static async void Forget(this Task task)
    {
        // On other threads an exception thrown here would end the process. Left in its task, it reaches the log too.
        if (SynchronizationContext.Current is not Dispatcher)
            return;

        try
        {
            await task;
        }
        catch (OperationCanceledException)
        {
            // The owner is gone or has changed its mind.
        }
    }
}
