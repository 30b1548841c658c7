using System.Text.Json.Nodes;
using Movaria.Server;

namespace Movaria.Services.Tests;

/// <summary>What the server's owner says about the games of his players.</summary>
public sealed class GameConfigurationTests : IDisposable
{
    private readonly string _file = Path.GetTempFileName();
    private DateTime _written = DateTime.UtcNow;

    public void Dispose() => File.Delete(_file);

    [Fact]
    public async Task Whoever_asks_hears_what_was_written_last()
    {
        Write(
            """
            {
              // As in the game's own file.
              "show_special_offers": false,
            }
            """
        );
        await using var place = new Place(Where.Server, $"--Game={_file}");
        Assert.Equal("""{"show_special_offers":false}""", await Ask());
        Write("""{ "show_special_offers": true }""");
        Assert.Equal("""{"show_special_offers":true}""", await Ask());
        // The owner is still writing it.
        Write("""{ "show_spe""");
        Assert.Equal("""{"show_special_offers":true}""", await Ask());

        async Task<string> Ask() => (await place.Open().Ask<JsonObject>("configuration-get", new { })).ToJsonString();
    }

    [Fact]
    public async Task A_server_says_at_its_start_that_the_file_is_wrong()
    {
        foreach (string wrong in (string[])["", "[]", """{ "a": 1, "a": 2 }""", $$"""{ "a": "{{new string('x', 100_000)}}" }"""])
        {
            Write(wrong);
            Assert.Contains(_file, Assert.Throws<BadSettingException>(() => new Place(Where.Server, $"--Game={_file}")).Message);
        }

        Assert.Throws<BadSettingException>(() => new Place(Where.Server, $"--Game={_file}.missing"));
        await using var place = new Place(Where.Server);
        Assert.Empty(await place.Open().Ask<JsonObject>("configuration-get", new { }));
    }

    /// <summary>Each time a second later: a fast test writes twice within what the disk can tell apart.</summary>
    private void Write(string text)
    {
        File.WriteAllText(_file, text);
        File.SetLastWriteTimeUtc(_file, _written += TimeSpan.FromSeconds(1));
    }
}
