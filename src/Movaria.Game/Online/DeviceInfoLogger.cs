namespace Movaria.Game.Online;

/// <summary>
/// Put into a scene, it writes what the game runs on into the log, a line for each property. A developer does that to hunt a
/// fault of one device.
/// </summary>
public sealed class DeviceInfoLogger : Component
{
    private static readonly string[] BuildProperties =
    [
        "Brand",
        "Manufacturer",
        "Model",
        "Device",
        "Product",
        "Hardware",
        "Fingerprint",
        "Tags",
        "Build Type",
        "Build ID",
        "Display",
    ];

    protected override void OnStarted()
    {
        Log.Info("DeviceInfoLogger start");
        foreach (string name in BuildProperties)
            Log.Info($"{name}: {(name == "Hardware" ? DeviceInfo.Hardware : DeviceInfo.Unavailable)}");
        foreach (var (name, value) in DeviceInfo.SystemProperties)
            Log.Info($"{name}: {value}");
        Log.Info("DeviceInfoLogger end");
    }
}
