using System.Collections.Concurrent;
using System.Diagnostics.Tracing;
using Movaria.MethodTool;

/// <summary>.NET calls this in the program that is watched, before its first line. Name and place are what .NET looks for.</summary>
internal static class StartupHook
{
    public const string FileVariable = "METHOD_LIST";

    public static void Initialize()
    {
        var compiled = new CompiledMethods();
        string file = Environment.GetEnvironmentVariable(FileVariable)!;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Console.WriteLine($"{MethodList.Add(file, [.. compiled.Handles.Keys])} methods in {file}");
    }

    /// <summary>Hears of each method that .NET has just compiled.</summary>
    private sealed class CompiledMethods : EventListener
    {
        private const EventKeywords Compiler = (EventKeywords)0x10;
        private const int MethodLoaded = 143;

        public ConcurrentDictionary<nint, byte> Handles { get; } = new();

        protected override void OnEventSourceCreated(EventSource source)
        {
            if (source.Name == "Microsoft-Windows-DotNETRuntime")
                EnableEvents(source, EventLevel.Verbose, Compiler);
        }

        protected override void OnEventWritten(EventWrittenEventArgs happened)
        {
            if (happened.EventId == MethodLoaded && happened.Payload is [ulong method, _, _, _, _, uint flags, ..] && IsFirstVersion(flags))
                Handles.TryAdd((nint)method, 0);
        }

        // Neither made at run time, nor a better version of code that was there already.
        private static bool IsFirstVersion(uint flags) => (flags & 1) == 0 && (flags >> 7 & 7) == 3;
    }
}
