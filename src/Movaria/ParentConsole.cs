using System.Runtime.InteropServices;

namespace Movaria;

/// <summary>Windows gives a program with a window of its own no console, not even the one that it was started from.</summary>
internal static partial class ParentConsole
{
    private const int Parent = -1;

    /// <summary>Before the first word is printed. Output that goes into a file or another program still does.</summary>
    public static void Join()
    {
        if (OperatingSystem.IsWindows())
            AttachConsole(Parent);
    }

    [LibraryImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int process);
}
