/*
 * Assembles a map's scene from data made in the background. Build waits for the MapData and its
 * models, uploads the drawn city in slices while the traffic world is built on another thread, and
 * then creates the scene's objects one after the other. Both the generated map and the lighting
 * are looked up by the scene's name. Nothing is added to the scene until the upload and the
 * traffic world are done.
 */
using Movaria.City.Drawing;
using Movaria.Game.City.Ambient;
using Movaria.Game.City.Effects;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Props;
using Movaria.Game.City.Rails;
using Movaria.Game.City.Sounds;
using Movaria.Game.City.Terrain;
using Movaria.Game.City.Traffic;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Rendering;
using Movaria.Traffic;

namespace Movaria.Game.City;

/// <summary>Builds the scene of a map, which has the map's name.</summary>
internal static class MapScene
{
    public static async Task Build(Scene scene, CancellationToken cancel)
    {
        var game = GameHost.Current;
        var making = game.Get<MapMaker>().Get(scene.Name);
        var renderer = game.Get<Renderer>();
        // Cancelling ends only this wait; the map goes on being made in MapMaker.
        var data = await making.WaitAsync(cancel);
        // Also true when there is no mode at all. The looks are started here and not awaited, so
        // they don't hold up the scene.
        if (GameStateManager.Mode is not { HasTraffic: false })
            game.Get<WalkerLooks>().Make().Forget();

        var models = await game.Get<MapMaker>().ModelsOf(data).WaitAsync(cancel);
        var drawn = new CityScene(renderer, data.City, models) { ParkedCarShare = LevelDetail.Current.ParkedCars };
        var options = new TrafficOptions
        {
            Seed = Chance.Of("traffic").Next(),
            Types = models.Fleet.Types,
            VehicleCount = 0,
            MostPerKilometre = data.City.Plan.Map.Traffic,
            WalkerCount = 0,
        };
        // Started before the upload so that the two overlap; the result is awaited when the
        // CityMap is made. The seed was already drawn above, outside the background work.
        var traffic = game.Dispatcher.InBackground(() => new TrafficWorld(data.City.Plan.Network, options));
        // The objects of a load that is given up never wake, so none of them would free this.
        cancel.Register(drawn.Dispose);
        await Wait.Spread(drawn.Upload(), cancel);

        var map = new CityMap
        {
            Generated = data.City,
            Scene = drawn,
            Fleet = models.Fleet,
            Traffic = await traffic,
        };
        // Comes first because others, such as DynamicLoadrixManager, fetch CityMap.Instance when
        // they are created.
        scene.Create("City").Add(map);
        // The layer matters beyond driving: PositionFinder looks for ground on Layers.Roads only,
        // so on another layer the herds would find no places.
        scene.Create("Ground", ground => (ground.Layer, ground.Tag) = (Layers.Roads, Tag.Road)).Add(new SolidMesh { Definition = data.Ground });
        if (data.Houses.Triangles.Any())
            scene.Create("Houses").Add(new SolidMesh { Definition = data.Houses });
        // On Layers.Props an overhang also stops PositionFinder's ray from above, which keeps
        // animals from being placed under a low one.
        if (data.Overhangs.Triangles.Any())
            scene.Create("Overhangs", overhangs => overhangs.Layer = Layers.Props).Add(new SolidMesh { Definition = data.Overhangs });
        scene.Create("Land").Add(new StreamedLand());
        scene.Create("Props").Add(new DynamicLoadrixManager());
        scene.Create("Speed signs").Add(new MeshSwitchUnits());
        scene.Create("TrafficHolder", AddTraffic);
        scene.Create("Sounds", root => MapSounds.Furnish(root, data.City));
        scene.Create("Lighting").Add(new LevelLightmapData { Map = scene.Name });
        // The parts were prepared along with the map; here each only furnishes the object that
        // bears its name. The herds come this way.
        foreach (var part in data.Parts)
            scene.Create(part.Name, part.Furnish);
        scene.Create("Railways").Add(new Railways());
        scene.Create("Ambient life", AddAmbientLife);
        scene.Create("Spawn points", root => SpawnPlaces.Furnish(root, data.City));
    }

    private static void AddTraffic(SceneObject holder)
    {
        holder.Add(new TrafficManager());
        holder.Add(new Depot());
        holder.Add(new TrafficCars());
        holder.Add(new LeavingCars());
        holder.Add(new Crowd());
    }

    private static void AddAmbientLife(SceneObject root)
    {
        root.Add(new StreetKnocks());
        root.AddChild("Debris").Add(new PropDebris());
        root.Add(new Boats());
        root.Add(new ElevatedTrains());
        root.Add(new BirdEngineStart());
        // Needs an object of its own: DestroyOnDeviceRange destroys the whole object it is on, and
        // on the root that would take the boats, trains and birds too.
        var helicopter = root.AddChild("Helicopter");
        helicopter.Add(new HelicopterBehaviour());
        helicopter.Add(new DestroyOnDeviceRange());
    }
}
