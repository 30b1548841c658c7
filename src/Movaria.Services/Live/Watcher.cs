using System.Text.Json.Nodes;
using Movaria.Services.Accounts;

namespace Movaria.Services.Live;

/// <summary>Who hears of a value, and until when.</summary>
internal sealed class Watcher(LiveValues home, string path, Caller caller, Action<JsonNode?> changed, Action? ended) : IDisposable
{
    private readonly Lock _lock = new();
    private List<(JsonNode? Value, long Version)>? _early = [];
    private long _newest;
    private bool _hasEnded;

    public string Path => path;

    public Caller Caller => caller;

    /// <summary>The caller has proved to be allowed to watch. Until then he is told nothing; now he first gets the present value.</summary>
    public void Admit(JsonNode? present, long version)
    {
        lock (_lock)
        {
            var early = _early ?? [];
            _early = null;
            if (present is not null)
                Tell(present, version);
            early.ForEach(news => Tell(news.Value, news.Version));
        }
    }

    public void Tell(JsonNode? value, long version)
    {
        lock (_lock)
        {
            if (_early is not null)
            {
                _early.Add((value, version));
                return;
            }

            if (_hasEnded || (version != 0 && version <= _newest))
                return;
            _newest = Math.Max(_newest, version);
            // As over a network, where a number can be read as any kind of number.
            changed(Json.Parse(value?.ToJsonString()));
        }
    }

    /// <summary>The watcher may not go on, whether he wants or not.</summary>
    public void End()
    {
        Dispose();
        ended?.Invoke();
    }

    public void Dispose()
    {
        lock (_lock)
            _hasEnded = true;
        home.Remove(this);
    }
}
