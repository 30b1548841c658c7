namespace Movaria.Game.City.Weather;

public static class LevelWeather
{
    /// <summary>May be called again for each restart: there is never more than one rain, and the next lesson may be dry.</summary>
    public static void Set(bool isRaining)
    {
        if (isRaining)
        {
            RainManager.MakeItRain();
            PuddleWaterEffectObjectPool.MakeItSplash();
        }
        else
        {
            RainManager.InstanceOrNull?.DestroyRain();
            PuddleWaterEffectObjectPool.InstanceOrNull?.Object.Destroy();
        }
    }
}
