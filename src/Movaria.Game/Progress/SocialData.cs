using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class SocialData : IPersistentData
{
    [Range(0, int.MaxValue)]
    public int InvitesSent;

    /// <summary>Sharing pays once a day.</summary>
    public DateTime LastPaidInvite;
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
