using Movaria.Cars.Design;
using Movaria.Rendering;

namespace Movaria.Game.Driving;

/// <summary>Turns a car's id into a live car, and holds one at most: a new spawn ends the car of the one before.</summary>
public sealed class CarSpawner(CarRole role)
{
    private SceneObject? _car;
    private int _turn;

    /// <summary>Calls back in a later frame, with null if there is no car.</summary>
    public void SpawnCar(string key, Action<SceneObject?>? onSpawn, SceneObject? parent = null, Template? furnish = null)
    {
        Tell().Forget();

        async Task Tell()
        {
            var car = await SpawnCar(key, parent, furnish);
            onSpawn?.Invoke(car);
        }
    }

    /// <param name="key">The id of a car or of a body kit.</param>
    /// <param name="furnish">Runs before the car wakes up.</param>
    /// <param name="parts">In place of those that it comes with.</param>
    /// <returns>Null if the car can't be made, or is no longer wanted by the time it is ready.</returns>
    public async Task<SceneObject?> SpawnCar(string key, SceneObject? parent = null, Template? furnish = null, PartChoice? parts = null)
    {
        ReleaseHandle();
        int turn = _turn;
        var game = GameHost.Current;
        var preparing = game.Get<CarFactory>().Prepare(key, parts);
        await Task.WhenAny(preparing);
        await Wait.NextFrame();
        // Browsing the garage faster than cars are made is no failure.
        if (!IsWanted())
            return null;

        if (preparing.Exception?.InnerException is { } failure)
        {
            game.Log.Error(failure, $"Failed to load car with key {key}");
            return null;
        }

        var blueprint = await preparing;
        if (role == CarRole.Other)
            await blueprint.Upload(game.Get<Renderer>());
        if (IsWanted())
            return Place(blueprint, parent, furnish);

        blueprint.Shown?.Dispose();
        return null;

        bool IsWanted() => turn == _turn && parent is not { IsDestroyed: true };
    }

    /// <summary>
    /// For a car that has been prepared ahead: it takes the place of the last one within this call. If it can't be made, the
    /// last one stays.
    /// </summary>
    public SceneObject Place(CarBlueprint blueprint, SceneObject? parent = null, Template? furnish = null)
    {
        var game = GameHost.Current;
        var made = parent is null ? game.World.Create(blueprint.VariationId, Make) : parent.AddChild(blueprint.VariationId, Make);
        ReleaseHandle();
        _car = made;
        made.Active = true;
        return made;

        void Make(SceneObject car)
        {
            car.Active = false;
            game.Get<CarFactory>().Furnish(car, blueprint, role);
            furnish?.Invoke(car);
        }
    }

    /// <summary>Destroys the car, or drops the one that is being made.</summary>
    public void ReleaseHandle()
    {
        _turn++;
        _car.Alive?.DestroyNow();
        _car = null;
    }
}
