using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movaria.Services.Requests;

/// <summary>One user as everybody may see him; which keys there are is up to the game.</summary>
public class UserData : Dictionary<string, JsonNode?>
{
    private string _userId = "";
    private long _onlineTime;

    public UserData() { }

    public UserData(IEnumerable<KeyValuePair<string, JsonNode?>> entries)
        : base(entries.DistinctBy(entry => entry.Key)) { }

    public string UserId => _userId != "" ? _userId : _userId = TryGetValue("userId", out JsonNode? id) ? id?.ToString() ?? "" : "";

    /// <summary>Milliseconds since 1970 of the last sign of life; 0 if there is none.</summary>
    public long OnlineTime
    {
        get
        {
            if (_onlineTime == 0 && TryGetValue("onlinetime", out JsonNode? time) && time?.GetValueKind() == JsonValueKind.Number)
                time.AsValue().TryGetValue(out _onlineTime);
            return _onlineTime;
        }
    }
}
