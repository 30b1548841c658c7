/*
 * Starts the given program with this assembly as its .NET startup hook, so the watched process
 * itself collects its methods and writes the list as it exits. The program's exit code is passed
 * on; 2 means wrong arguments.
 */
using System.Diagnostics;
using Movaria.MethodTool;

if (args is not [var file, var program, .. var words])
{
    Console.Error.WriteLine(
        """
        Adds the generic methods that a program compiles while it runs to a list. The build compiles those beforehand.
        dotnet run --project tools/Movaria.MethodTool -- src/Movaria/Precompiled.mibc artifacts/bin/Movaria/release/Movaria --play whole-game --offscreen
        """
    );
    return 2;
}

using var run = Process.Start(
    new ProcessStartInfo(program, words)
    {
        Environment = { ["DOTNET_STARTUP_HOOKS"] = typeof(MethodList).Assembly.Location, [StartupHook.FileVariable] = Path.GetFullPath(file) },
    }
)!;
run.WaitForExit();
return run.ExitCode;
