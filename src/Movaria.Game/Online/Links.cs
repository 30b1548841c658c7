using Movaria.Engine.Window;

namespace Movaria.Game.Online;

/// <summary>The one way to open a link. The system would also start programs, so only web addresses get through.</summary>
public sealed class Links(GameOptions options, Log log)
{
    /// <summary>A button whose address can't be opened is hidden.</summary>
    public static bool CanOpen(string? url) => WebAddress(url) is not null;

    public void Open(string? url)
    {
        if (WebAddress(url) is not { } address)
            log.Warning($"\"{url}\" is no web address and is not opened.");
        else if (options is not { Display: DisplayKind.Window, IsScripted: false })
            log.Info($"Nobody is here to read {address}.");
        else if (!Desktop.Open(address))
            log.Warning($"The system could not open {address}.");
    }

    private static Uri? WebAddress(string? url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Scheme is "https" or "http" ? address : null;
}
