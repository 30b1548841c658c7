namespace Movaria.Server;

/// <summary>The server ends when it is told to, whatever it still waits for.</summary>
internal static class Ending
{
    /// <summary>Time for calls to be answered and for the other nodes to hear of it. A database that is gone would take much longer.</summary>
    private static readonly TimeSpan Longest = TimeSpan.FromSeconds(8);

    public static void Watch(WebApplication server, ServerSettings settings)
    {
        server.Lifetime.ApplicationStopping.Register(() =>
            Start(() =>
            {
                Thread.Sleep(Longest);
                server.Logger.LogWarning("Something doesn't end, so the server goes without it.");
                Environment.Exit(0);
            })
        );
        if (settings.EndsWithInput)
            Start(() =>
            {
                while (Console.In.Read() >= 0) { }
                server.Lifetime.StopApplication();
            });
    }

    private static void Start(ThreadStart work) => new Thread(work) { IsBackground = true }.Start();
}
