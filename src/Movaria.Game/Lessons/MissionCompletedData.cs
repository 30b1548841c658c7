namespace Movaria.Game.Lessons;

/// <summary>What one run of a lesson has earned.</summary>
public sealed class MissionCompletedData
{
    public int DisplayStars { get; set; }

    /// <summary>The stars that the bonus goes by.</summary>
    public int MathStars { get; set; }

    /// <summary>The credits before any bonus.</summary>
    public int RouteIncome { get; set; }

    /// <summary>What praise and mistakes have changed; it is part of <see cref="RouteIncome"/>.</summary>
    public int OnTheWay { get; set; }

    /// <summary>The bonus for the stars. The first pass of an exam has a prize in its place.</summary>
    public int DrivingSkill { get; set; }

    public int WeatherBonus { get; set; }

    public int Coins { get; set; }

    /// <summary>All money paid.</summary>
    public int Profit { get; set; }
}

/// <summary>Credits won, or if negative lost by a mistake, and the key of the text that says why.</summary>
public readonly record struct Score(string Reason, int Amount, Vector3 Place)
{
    /// <summary>What praise has added to the lesson's pay: less than its amount, or nothing, where that has reached its maximum.</summary>
    public int Paid { get; init; }
}

/// <summary>Lies below the gameplay container, and is shown when a passed lesson has been paid and saved.</summary>
public interface IMissionCompleteScreen : IComponent
{
    void Show();
}
