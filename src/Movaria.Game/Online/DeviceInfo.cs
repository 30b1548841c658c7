using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Movaria.Engine.Window;
using Silk.NET.OpenGL;

namespace Movaria.Game.Online;

/// <summary>What the game runs on, for the log.</summary>
public static class DeviceInfo
{
    /// <summary>What a desktop system doesn't tell, such as the machine's brand.</summary>
    public const string Unavailable = "Unavailable";

    /// <summary>The game's own.</summary>
    public static string Version => $"{typeof(DeviceInfo).Assembly.GetName().Version}";

    public static string Hardware => $"{RuntimeInformation.OSArchitecture}";

    public const string GraphicsType = "OpenGL";

    public static string GraphicsVendor => AskDriver(StringName.Vendor);

    public static string GraphicsName => AskDriver(StringName.Renderer);

    /// <summary>On every system the same names in the same order, so that logs can be searched for them.</summary>
    public static IEnumerable<(string Name, string Value)> Properties =>
        [
            ("Brand", Unavailable),
            ("Mfr", Unavailable),
            ("Model", Unavailable),
            ("Device", Unavailable),
            ("Product", Unavailable),
            ("HW", Hardware),
            .. SystemProperties,
            ("FP", Unavailable),
            ("Display", Unavailable),
            ("BuildType", Unavailable),
            ("BuildID", Unavailable),
        ];

    public static IEnumerable<(string Name, string Value)> SystemProperties =>
        [
            ("OS", RuntimeInformation.OSDescription),
            ("DevModel", Unavailable),
            ("DevType", "Desktop"),
            // People name their machines after themselves.
            ("DevName", Unavailable),
            ("GPUName", GraphicsName),
            ("GPUVer", AskDriver(StringName.Version)),
            ("GPUType", GraphicsType),
            ("GPUVendor", GraphicsVendor),
            ("GPDeviceId", Unavailable),
            ("GPUVendorID", Unavailable),
            ("MultiThreaded", "False"),
            ("ShaderLevel", AskDriver(StringName.ShadingLanguageVersion)),
        ];

    /// <summary>Drawn by lot at the first start: it says nothing about the machine or its owner.</summary>
    public static string GetDeviceId(Preferences preferences)
    {
        const string key = "DeviceId";
        string id = preferences.Get(key, "");
        if (id != "")
            return id;
        id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
        preferences.Set(key, id);
        preferences.Save();
        return id;
    }

    public static string Summary() => $"[DeviceInfo] {string.Join(", ", Properties.Select(property => $"{property.Name}:{property.Value}"))}";

    private static string AskDriver(StringName name) =>
        GameHost.Find<Display>() is { Kind: not DisplayKind.None } display ? display.Gl.GetStringS(name) : Unavailable;
}
