using System.ComponentModel.DataAnnotations;

namespace Movaria.Game.Progress;

/// <summary>Figures of a whole life as a driver. Speeds are metres per second.</summary>
public sealed class PlayerStats
{
    /// <summary>Sold to other players, or bought from them.</summary>
    [Range(0, int.MaxValue)]
    public int MultiplayerCarsTraded;

    [Range(0, 1e9)]
    public double MultiplayerKmDriven;

    [Range(0, 1000)]
    public float MultiplayerTopSpeed;

    /// <summary>Seconds at the wheel by car, with others or without.</summary>
    [Range(0, 1e12)]
    public Dictionary<string, double> MultiplayerFavouriteCar = [];

    // These four are counted anew whenever somebody asks.

    [Range(0, int.MaxValue)]
    public int TotalMissionsCompleted;

    [Range(0, int.MaxValue)]
    public int TotalOwnedCars;

    [Range(0, int.MaxValue)]
    public int TotalCharacterItems;

    [Range(0, int.MaxValue)]
    public int TotalCarItems;

    /// <summary>Alone.</summary>
    [Range(0, 1000)]
    public float HighestSpeed;

    /// <summary>By one drive.</summary>
    [Range(0, int.MaxValue)]
    public int MaxMoneyMade;

    public Dictionary<string, FavoriteCarStats> FavoriteCarStats = [];
}

public sealed class FavoriteCarStats
{
    public string FavouriteCarId = "";

    /// <summary>Seconds.</summary>
    [Range(0, 1e12)]
    public double FavouriteCarTimeDriven;

    [Range(0, 1000)]
    public float FavouriteCarHighestSpeed;
}
