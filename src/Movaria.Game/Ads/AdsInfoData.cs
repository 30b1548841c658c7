using Movaria.Game.Economy;
using Movaria.Game.Saving;

namespace Movaria.Game.Ads;

/// <summary>The two places in the menus where a commercial pays.</summary>
public enum AdLocation
{
    MainScreen,
    TopBar,
}

/// <param name="Minutes">How long the place stays closed after it has paid.</param>
public sealed record AdsInfo(int Reward, CurrencyType CurrencyType, int Minutes);

public sealed record AdsInfoData(AdsInfo MainScreenAd, AdsInfo TopBarAd)
{
    public const string Address = "rewards/commercials";
}

public sealed class AdsData : IPersistentData
{
    /// <summary>From then on a commercial pays again. It holds for both places.</summary>
    public DateTime MainScreenAdTime;

    /// <summary>Before then the main menu doesn't offer one again, even if the player has refused.</summary>
    public DateTime NextOffer;
}

public sealed class AdsDataHandler : PersistentDataHandler<AdsData>
{
    public void SetNextOffer(DateTime time)
    {
        Data.NextOffer = time;
        SaveAndFlush();
    }

    public void SetMainScreenAdTime(DateTime time)
    {
        Data.MainScreenAdTime = time;
        SaveData();
    }
}
