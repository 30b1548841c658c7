using Movaria.City.Plan;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Traffic;
using Movaria.Game.Menus.Maps;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Roads.Description;

namespace Movaria.Plays.City;

/// <summary>Short cuts through the city for a play's player.</summary>
internal static class CityWords
{
    extension(CityMap map)
    {
        public RoadShape Road(string id) => map.Generated.Plan.Roads.First(road => road.Road.Id == id);
    }

    extension(Player player)
    {
        /// <summary>The names of a mode's maps, in the order of their cards.</summary>
        public string[] MapsOf(GameStateID mode) =>
            [.. MapsListsContainer.From(player.Game.Get<Assets>()).GetMapsList(mode).Select(map => map.MapName)];

        /// <summary>Sets the car down on a free piece of street, standing or rolling.</summary>
        public void PutCar(Vector3 place, Vector3 heading, float speed = 0)
        {
            TrafficManager.Instance.ClearTrafficOnArea(place, 20 + speed * 4);
            player.Car.Teleport(Pose.Facing(place, heading), speed);
        }

        /// <param name="share">Of the road's length.</param>
        public void PutCarOn(string roadId, float share, float speed = 0)
        {
            var road = CityMap.Instance.Road(roadId);
            var (here, ahead) = (road.Place(share * road.Length, 1.7f), road.Place(share * road.Length + 5, 1.7f));
            player.PutCar(here, ahead - here, speed);
        }

        /// <summary>At its own time of day. Where the camera flies free, traffic gathers there first.</summary>
        public async Task PictureOf(MapView view)
        {
            var (eye, target) = (OverGround(view.Eye), OverGround(view.To));
            LevelLightmapData.Instance.Show(Enum.Parse<DayTime>(view.Time));
            if (player.Game.World.Find<FreeCamera>() is { } camera)
            {
                camera.Transform.Position = eye;
                await player.Wait(8);
                TrafficManager.Instance.ClearTrafficOnArea(eye, 9);
            }

            await player.PictureFrom(eye, target, view.Name, view.Wide);

            static Vector3 OverGround(float[] p) => new(p[0], p[1] + CityMap.Instance.Network.Relief.At(new(p[0], p[2])), p[2]);
        }

        /// <summary>A picture from elsewhere than the car's cameras.</summary>
        public async Task PictureFrom(Vector3 eye, Vector3 target, string name, float fieldOfView = 50)
        {
            var camera = player.Game.World.Create("Onlooker", at: Pose.At(eye));
            camera.Transform.LookAt(target);
            camera.Add(new Viewpoint { Priority = 1000, FieldOfView = fieldOfView });
            await player.Picture(name);
            camera.Destroy();
        }
    }
}
