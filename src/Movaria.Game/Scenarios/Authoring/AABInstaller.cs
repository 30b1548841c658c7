using System.Diagnostics;

namespace Movaria.Game.Scenarios.Authoring;

/// <summary>Lets the external bundle tool make an installable set of packages from an app bundle.</summary>
public sealed class AABInstaller(Log log)
{
    /// <summary>A tool that takes longer is ended.</summary>
    public TimeSpan TimeLimit { get; init; } = TimeSpan.FromMinutes(10);

    /// <param name="bundleToolPath">The program itself, or a Java archive.</param>
    public static bool FilePathIsValid(string aabLocation, string bundleToolPath) => File.Exists(aabLocation) && File.Exists(bundleToolPath);

    /// <returns>Whether the tool has done it.</returns>
    public async Task<bool> InstallAAB(string aabLocation, string bundleToolPath)
    {
        if (!FilePathIsValid(aabLocation, bundleToolPath))
        {
            log.Info($"[{nameof(AABInstaller)}] There is no bundle \"{aabLocation}\" or no tool \"{bundleToolPath}\"");
            return false;
        }

        string output = Path.ChangeExtension(aabLocation, ".apks");
        bool isArchive = Path.GetExtension(bundleToolPath) == ".jar";
        // As a list, arguments reach the tool whatever is in the paths.
        string[] arguments =
        [
            .. isArchive ? ["-jar", bundleToolPath] : Array.Empty<string>(),
            "build-apks",
            $"--bundle={aabLocation}",
            $"--output={output}",
        ];
        var start = new ProcessStartInfo(isArchive ? "java" : bundleToolPath, arguments) { RedirectStandardOutput = true };
        string command = $"{start.FileName} {string.Join(' ', arguments)}";
        log.Info($"============== Start Executing [{command}] ===============");
        try
        {
            using var tool = Process.Start(start)!;
            string answer;
            try
            {
                answer = await tool.StandardOutput.ReadToEndAsync().WaitAsync(TimeLimit);
                await tool.WaitForExitAsync().WaitAsync(TimeLimit);
            }
            catch (TimeoutException)
            {
                tool.Kill(entireProcessTree: true);
                log.Error($"The bundle tool was ended, since it took longer than {TimeLimit.TotalSeconds:0.#} s");
                return false;
            }

            log.Info($"Result for [{command}] is : \n{answer}");
            log.Info("============== End ===============");
            return tool.ExitCode == 0;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or IOException)
        {
            log.Error(e, "The bundle tool could not be started");
            return false;
        }
    }
}
