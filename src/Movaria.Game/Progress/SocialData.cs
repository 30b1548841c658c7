using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class SocialData : IPersistentData
{
    public int InvitesSent;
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
