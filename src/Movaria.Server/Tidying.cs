using Movaria.Server.Rooms;
using Movaria.Services;

namespace Movaria.Server;

/// <summary>Removes expired data from time to time.</summary>
internal sealed class Tidying(Backend backend, ServerRooms rooms, ILogger<Tidying> log) : BackgroundService
{
    protected override async Task ExecuteAsync(CancellationToken stop)
    {
        using var minute = new PeriodicTimer(TimeSpan.FromMinutes(1));
        while (await minute.WaitForNextTickAsync(stop))
        {
            try
            {
                backend.TidyUp();
                rooms.CloseUnused();
            }
            catch (Exception e)
            {
                // The database may be away for a while; the next minute tries again.
                log.LogWarning("Tidying up has failed: {Reason}", e.Message);
            }
        }
    }
}
