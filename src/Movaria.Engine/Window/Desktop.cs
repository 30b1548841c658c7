using System.Collections.Concurrent;
using SDL;
using static SDL.SDL3;

namespace Movaria.Engine.Window;

/// <summary>What the game asks of the system around its window.</summary>
public static unsafe class Desktop
{
    /// <summary>Some hints ask in each frame, and SDL makes a new text for each answer. Tests run several games side by side.</summary>
    private static readonly ConcurrentDictionary<SDL_Keycode, string?> Signs = [];

    /// <summary>The memory that is built in; 0 if the system doesn't tell.</summary>
    public static int Megabytes => SDL_GetSystemRAM();

    /// <summary>Asking may take milliseconds: not on the main thread.</summary>
    public static bool RunsOnBattery() => SDL_GetPowerInfo(null, null) == SDL_PowerState.SDL_POWERSTATE_ON_BATTERY;

    /// <summary>The languages that the player has told the system, the favourite first: "de-AT", "en".</summary>
    public static IReadOnlyList<string> Locales()
    {
        int count = 0;
        var locales = SDL_GetPreferredLocales(&count);
        var names = new string[count];
        for (int i = 0; i < count; i++)
            names[i] = $"{PtrToStringUTF8(locales[i]->language)}-{PtrToStringUTF8(locales[i]->country)}".TrimEnd('-');
        SDL_free(locales);
        return names;
    }

    /// <summary>
    /// What stands on the player's own key at the place of a letter or a punctuation mark: "Z" for <see cref="Key.W"/> on a
    /// French keyboard. Main thread only. Ask anew for each hint: the layout can change, and isn't always known at the start.
    /// </summary>
    public static string SignOn(Key place)
    {
        var key = SDL_GetKeyFromScancode((SDL_Scancode)place, SDL_Keymod.SDL_KMOD_NONE, key_event: true);
        return Signs.GetOrAdd(key, SDL_GetKeyName) is { Length: > 0 } sign ? sign : place.ToString();
    }

    /// <summary>The system starts whatever an address names, programs too: check it first.</summary>
    public static bool Open(Uri address) => SDL_OpenURL(address.AbsoluteUri);
}
