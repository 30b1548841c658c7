namespace Movaria.Game.Driving.Controls;

/// <param name="Speed">m/s, negative backwards.</param>
internal readonly record struct PedalSituation(GearType Selector, float Speed, bool Accelerator, bool Brake);

/// <summary>
/// Lets two pedals do what players expect of an automatic. The brake at a standstill selects reverse and then
/// drives the car back; the accelerator selects drive again.
/// </summary>
internal sealed class AutomaticPedals
{
    private const float StandingSpeed = 0.25f;

    // A tap on the brake is no wish to reverse, and who has just stopped needs a moment to let go.
    private const float FreshPressDelay = 0.2f,
        HoldingOnDelay = 0.8f;

    private bool _brakedToStop;
    private float _askedFor;

    /// <summary>Whether the brake that stopped the car also reverses it, or has to be pressed anew.</summary>
    public bool HoldingOnReverses { get; set; } = true;

    /// <summary>The brake pedal drives backwards and the accelerator brakes. Not so in a reverse chosen at the selector.</summary>
    public bool AreSwapped { get; private set; }

    /// <summary>The driver has stood on the brake for a while, and it will not reverse the car.</summary>
    public bool WaitsForFreshPress => _brakedToStop && !HoldingOnReverses && _askedFor > HoldingOnDelay;

    public void Reset() => (AreSwapped, _brakedToStop, _askedFor) = (false, false, 0);

    /// <returns>Where the selector should go, if anywhere.</returns>
    public GearType? Step(in PedalSituation now, float seconds)
    {
        AreSwapped &= now.Selector == GearType.Reverse;
        var (goes, stops) = AreSwapped ? (now.Brake, now.Accelerator) : (now.Accelerator, now.Brake);
        bool stands = MathF.Abs(now.Speed) < StandingSpeed;

        _brakedToStop = stops && (_brakedToStop || !stands);
        _askedFor = stands && stops && !goes ? _askedFor + seconds : 0;

        if (now.Selector == GearType.Parking)
            return stands && goes ? GearType.Drive : null;
        if (AreSwapped)
            return _askedFor > 0 ? Turn(GearType.Drive) : null;
        if (now.Selector == GearType.Reverse || (_brakedToStop && !HoldingOnReverses))
            return null;
        return _askedFor > (_brakedToStop ? HoldingOnDelay : FreshPressDelay) ? Turn(GearType.Reverse) : null;
    }

    private GearType Turn(GearType selector)
    {
        (AreSwapped, _brakedToStop, _askedFor) = (selector == GearType.Reverse, false, 0);
        return selector;
    }
}
