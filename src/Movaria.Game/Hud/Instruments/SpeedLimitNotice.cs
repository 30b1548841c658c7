namespace Movaria.Game.Hud.Instruments;

/// <summary>The limit on the player's screen: a higher one is shown at once, a lower one after a moment.</summary>
internal sealed class SpeedLimitNotice
{
    public const int DEFAULT_SPEED = 50;

    private const float SpeedChangeDelay = 2;

    private float _countdown;
    private int _limit = DEFAULT_SPEED;

    /// <summary>In km/h.</summary>
    public int Shown { get; private set; } = DEFAULT_SPEED;

    public void Step(int limit, float seconds)
    {
        if (limit != _limit)
            (_countdown, _limit) = (limit > _limit ? -1 : SpeedChangeDelay, limit);
        if (_countdown <= 0)
            Shown = _limit;
        _countdown -= seconds;
    }
}
