using Movaria.Game.City.Props;
using Movaria.Game.City.Traffic;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Gives a restart fresh streets: new traffic around the new car, and all props back in their places.</summary>
internal sealed class ClearTrafficStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        DynamicLoadrixManager.InstanceOrNull?.PutEverythingBack();
        if (TrafficManager.InstanceOrNull is { IsInitialized: true } traffic)
        {
            traffic.ClearTrafficOnArea(Vector3.Zero, 10000);
            traffic.Refill();
            traffic.UpdateVehicleLights(LightingResolver.LastDayTime.NeedsLights);
        }

        return Task.CompletedTask;
    }
}
