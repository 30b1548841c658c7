using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class SocialData : IPersistentData
{
    [Range(0, int.MaxValue)]
    public int InvitesSent;

    /// <summary>The ids of all players whom he has ever asked to be friends: each counts once.</summary>
    public HashSet<string> AskedPlayers = [];

    /// <summary>Sharing pays once a day.</summary>
    public DateTime LastPaidInvite;

    /// <summary>A link that somebody else has sent pays once a day as well: friends can make as many as they like.</summary>
    public DateTime LastPaidLink;
}

public sealed class SocialDataHandler : PersistentDataHandler<SocialData>
{
    public int GetInvitesSent() => Data.InvitesSent;

    /// <returns>False for somebody whom he has asked before.</returns>
    public bool AskForFriendship(string userId)
    {
        bool isFirst = Data.AskedPlayers.Add(userId);
        SaveData();
        return isFirst;
    }

    public void SendInvite()
    {
        Data.InvitesSent++;
        SaveData();
    }
}
