/*
 * Writes 50 lines through a LogFile limited to 200 bytes, then expects a current and a previous
 * file, the last line in the current one.
 */
namespace Movaria.Engine.Tests;

public sealed class LogFileTests
{
    [Fact]
    public void A_full_log_rolls_over_and_keeps_the_latest_lines()
    {
        var folder = Directory.CreateTempSubdirectory();
        using (var log = new LogFile(folder.FullName, "small", mostBytes: 200))
        {
            for (int i = 1; i <= 50; i++)
                log.WriteNow(new LogEntry(LogLevel.Info, $"line {i}", null, default));
        }

        // A file of 250 bytes or more would drop out of the list.
        Assert.Equal(["small.log", "small.previous.log"], folder.GetFiles().Where(file => file.Length < 250).Select(file => file.Name).Order());
        Assert.EndsWith("line 50\n", File.ReadAllText(Path.Combine(folder.FullName, "small.log")));
        folder.Delete(recursive: true);
    }
}
