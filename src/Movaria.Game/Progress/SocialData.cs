using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class SocialData : IPersistentData
{
    [Range(0, int.MaxValue)]
    public int InvitesSent;

    /// <summary>Sharing pays once a day.</summary>
    public DateTime LastPaidInvite;

    /// <summary>A link that somebody else has sent pays once a day as well: friends can make as many as they like.</summary>
    public DateTime LastPaidLink;
}

public sealed class SocialDataHandler : PersistentDataHandler<SocialData>
{
    public int GetInvitesSent() => Data.InvitesSent;

    public void SendInvite()
    {
        Data.InvitesSent++;
        SaveData();
    }
}
