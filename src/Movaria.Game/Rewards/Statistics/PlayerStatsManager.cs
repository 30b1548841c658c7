/*
 * Collects driving figures frame by frame and works out the totals for the profile on request.
 * OnCreated has the progress handler pass in the saved figures; OnFrame then adds time, distance
 * and top speed while the player sits in a car and a game mode is set. Each change is followed by
 * a SaveData call for the progress. The time goes both to the favourite cars and to the
 * multiplayer favourites, whatever the mode.
 */
using System.Runtime.InteropServices;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;
using Movaria.Game.Looks;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Rewards.Statistics;

/// <summary>Watches the driven car for the figures in the player's profile. It works in every frame, so it leaves no garbage.</summary>
public sealed class PlayerStatsManager : Manager<PlayerStatsManager>
{
    /// <summary>Metres in one frame from which the car has been put elsewhere, not driven.</summary>
    private const float Jump = 10;

    [Inject]
    private PersistentDataManager _saves;

    /// <summary>
    /// Empty figures until SetData brings in those of the saved progress.
    /// </summary>
    private PlayerStats _stats = new();
    private VehicleController? _car;
    private string _currentVehicleId = "";
    private Vector3 _lastPosition;

    public void SetData(PlayerStats data) => _stats = data;

    /// <summary>With the four totals as they are now.</summary>
    public PlayerStats GetPlayerStats()
    {
        // The totals aren't kept up to date in between, so they are right only when read through
        // this method.
        _stats.TotalMissionsCompleted = GetTotalMissionsCompleted();
        _stats.TotalOwnedCars = GetTotalOwnedCars();
        _stats.TotalCharacterItems = GetTotalCharacterItems();
        _stats.TotalCarItems = GetTotalCarItems();
        return _stats;
    }

    public int GetTotalMissionsCompleted() =>
        _saves.GetDataHandler<ProgressDataHandler>().GetCurrentMissions().Values.Sum(missions => missions.Count);

    /// <summary>Without body kits.</summary>
    public int GetTotalOwnedCars() =>
        InventoryManager.Instance.GetOwnedCars().Count(car => !CarsManager.IsBodyKit(car)) + InventoryManager.Instance.GetOwnedCarInstances().Count;

    public int GetTotalCharacterItems() => InventoryManager.Instance.GetTotalCharacterItems();

    public int GetTotalCarItems() => InventoryManager.Instance.GetTotalCarItems();

    /// <summary>Of the car that has been driven longest. None before the first drive.</summary>
    public FavoriteCarStats? GetFavoriteCarData() => _stats.FavoriteCarStats.Values.Reverse().MaxBy(car => car.FavouriteCarTimeDriven);

    /// <param name="amount">What one drive has paid.</param>
    public void SetMostEarned(int amount)
    {
        // An equal amount is no new record and saves nothing.
        if (amount <= _stats.MaxMoneyMade)
            return;

        _stats.MaxMoneyMade = amount;
        _saves.SaveData<ProgressData>();
    }

    protected override void OnCreated() =>
        _saves.GetDataHandler<ProgressDataHandler>().HandTo(progress => SetData(progress.playerStats), UntilDestroyed);

    protected override void OnFrame()
    {
        // Nothing is counted while the player is on foot.
        if (LevelManager.InstanceOrNull is not { PlayerCar: { } car, Walker: null } || GameStateManager.Mode is not { } mode)
            return;

        // Taking the new car's position keeps the way between two cars out of the distance. The id
        // is looked up only here, not in every frame.
        if (car != _car)
        {
            _car = car;
            _currentVehicleId = car.Object.GetRequired<BaseCustomizableVehicle>().VehicleId;
            _lastPosition = car.Transform.Position;
        }

        bool isWithOthers = mode.ID == GameStateID.Multiplayer;
        // The garage is left out of the time, but not of the top speed below.
        if (mode.ID != GameStateID.Garage)
            CountTime(car.Speed);
        if (isWithOthers)
            CountDistance(car.Transform.Position);

        // Refers to the field itself, so the comparison and the assignment below work on the
        // record that fits the mode.
        ref float highest = ref isWithOthers ? ref _stats.MultiplayerTopSpeed : ref _stats.HighestSpeed;
        if (car.Speed <= highest)
            return;
        highest = car.Speed;
        _saves.SaveData<ProgressData>();
    }

    private void CountTime(float speed)
    {
        // The first frame in a new car only creates its entry, with no time; counting starts with
        // the next one.
        if (_stats.FavoriteCarStats.TryGetValue(_currentVehicleId, out var car))
        {
            car.FavouriteCarHighestSpeed = Math.Max(car.FavouriteCarHighestSpeed, speed);
            car.FavouriteCarTimeDriven += Time.Delta;
        }
        else
            _stats.FavoriteCarStats.Add(_currentVehicleId, new FavoriteCarStats { FavouriteCarId = _currentVehicleId });

        // One lookup both finds and creates the entry. The left side is evaluated first, so
        // isKnown is set when the right side reads it, and a new entry starts at 0.
        CollectionsMarshal.GetValueRefOrAddDefault(_stats.MultiplayerFavouriteCar, _currentVehicleId, out bool isKnown) += isKnown ? Time.Delta : 0;
        _saves.SaveData<ProgressData>();
    }

    private void CountDistance(Vector3 position)
    {
        float metres = Vector3.Distance(_lastPosition, position);
        // Moves on even after a jump, so the next frame measures from the new place.
        _lastPosition = position;
        // At 60 frames a second, 10 metres in one frame would be 600 m/s.
        if (metres >= Jump)
            return;
        _stats.MultiplayerKmDriven += metres / 1000d;
        _saves.SaveData<ProgressData>();
    }
}
