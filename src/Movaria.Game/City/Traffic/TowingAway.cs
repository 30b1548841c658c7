namespace Movaria.Game.City.Traffic;

/// <summary>
/// The last resort for a wreck, and for what stays stranded although it may back off. It is gone when nobody
/// looks; a player in the jam behind it can't look away, so in the end it dissolves.
/// </summary>
internal sealed class TowingAway
{
    private const float SecondsUntilTowed = 20,
        SecondsUntilTowedInSight = 30,
        SecondsToDissolve = 1;

    private float _secondsStranded;

    /// <summary>The share of it that is still seen.</summary>
    public float Left => Math.Clamp(1 - (_secondsStranded - SecondsUntilTowedInSight) / SecondsToDissolve, 0, 1);

    public void Forget() => _secondsStranded = 0;

    /// <returns>Whether it has to go now.</returns>
    public bool Step(CityMap map, Vector3 place, bool isStranded, float seconds)
    {
        _secondsStranded = isStranded || Left < 1 ? _secondsStranded + seconds : 0;
        return Left == 0 || _secondsStranded > SecondsUntilTowed && (!map.IsInSight(place) || map.IsBehindCamera(place));
    }
}
