using Movaria.Server.Rooms;
using Movaria.Services;

namespace Movaria.Server.Cluster;

/// <summary>Each room is on some node; the cluster sees to it that there is only one with its name.</summary>
internal sealed class ClusterRooms(IGrainFactory grains) : IRoomDirectory
{
    public async Task<RoomPlace> Enter(RoomWish wish, Guest guest)
    {
        try
        {
            return await grains.GetGrain<IRoomGrain>(wish.Name).Enter(wish, guest);
        }
        catch (Exception e) when (e is OrleansException or TimeoutException or OperationCanceledException)
        {
            throw new CallFailed(CallError.Unavailable, "that node doesn't answer; ask again");
        }
    }
}

public interface IRoomGrain : IGrainWithStringKey
{
    Task<RoomPlace> Enter(RoomWish wish, Guest guest);
}

/// <summary>Left to itself the cluster would put nearly all rooms on the node that was asked.</summary>
[Orleans.Placement.RandomPlacement]
internal sealed class RoomGrain(ServerRooms rooms) : Grain, IRoomGrain
{
    private IGrainTimer? _staying;

    public Task<RoomPlace> Enter(RoomWish wish, Guest guest)
    {
        RoomPlace place = rooms.Enter(wish, guest);
        // If the cluster forgot it while people play there, the next player would open a second room of the name.
        if (place.Answer == RoomAnswer.Entered)
            _staying ??= this.RegisterGrainTimer(
                Stay,
                new GrainTimerCreationOptions(TimeSpan.FromMinutes(1), TimeSpan.FromMinutes(1)) { KeepAlive = true }
            );
        return Task.FromResult(place);
    }

    private Task Stay(CancellationToken cancel)
    {
        if (!rooms.Has(this.GetPrimaryKeyString()))
        {
            _staying!.Dispose();
            _staying = null;
        }

        return Task.CompletedTask;
    }
}
