using Movaria.Game.Cars.Performance;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>The player with his car and his money, as a drag race needs them. Tests race without a car.</summary>
internal interface IDragRacer
{
    /// <summary>Null without a car.</summary>
    Pose? Place { get; }

    CarFigures Figures { get; }

    int MaxSpeed { get; }

    /// <summary>Seconds from green to 100 km/h; 0 if that was never reached.</summary>
    float ZeroToOneHundred { get; }

    /// <summary>Whether he has the money now. If not, he is told.</summary>
    bool CanPay(int stake);

    /// <returns>What he has put in, which is never more than he has.</returns>
    int TakeStake(int stake);

    void PayPrize(int prize);

    /// <summary>As if there had been no race.</summary>
    void GiveBack(int taken);

    void TeleportTo(in Pose place);

    /// <summary>Back to where he was before the race, or next to it.</summary>
    void GoBackTo(in Pose place);

    /// <summary>Makes the car ready for a straight run from the start, and holds it there.</summary>
    void Prepare(in Pose start);

    /// <summary>Green: lets it go.</summary>
    void SetOff();

    /// <summary>Behind the finish line: stops it, and keeps it from driving on.</summary>
    void Stop();

    /// <summary>Gives the player his car back.</summary>
    /// <param name="wasPrepared">Only then there is something to undo.</param>
    void Release(bool wasPrepared);
}
