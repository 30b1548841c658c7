namespace Movaria.Game.Online;

/// <summary>Put into a scene, it writes what the game runs on into the log, a line for each property.</summary>
public sealed class DeviceInfoLogger : Component
{
    protected override void OnStarted()
    {
        Log.Info("DeviceInfoLogger start");
        foreach (var (name, value) in DeviceInfo.Properties)
            Log.Info($"{name}: {value}");
        Log.Info("DeviceInfoLogger end");
    }
}
