using Movaria.Session.Links;
using Movaria.Session.Rooms;
using Movaria.Session.Scenes;
using Movaria.Session.Tests.Street;

namespace Movaria.Session.Tests;

public class SceneTests
{
    [Fact]
    public void A_car_drives_through_the_other_players_world()
    {
        double now = 0;
        using var rooms = new RoomHost("1");
        rooms.Open(new RoomOptions { Name = "town" });
        using GameHost anna = Start("Anna"),
            ben = Start("Ben");
        Step(0.5);

        SceneObject car = anna.World.Create("My car");
        StreetCar shared = anna.Get<SessionModule>().Share(car, new StreetCar());
        shared.Model.Value = "compact";
        Step(2, () => car.Transform.Position += new Vector3(0, 0, 20 * 0.02f));

        SceneObject copy = ben.World.FindObject("compact car")!;
        Assert.True(Vector3.Distance(car.Transform.Position, copy.Transform.Position) < 0.5f);
        Assert.Null(anna.World.FindObject("compact car"));

        car.Destroy();
        Step(0.2);
        Assert.Null(ben.World.FindObject("compact car"));

        GameHost Start(string name)
        {
            var game = new GameHost(services => services.AddFrameModule<SessionModule>());
            var module = game.Get<SessionModule>();
            module.Show<StreetCar>((thing, _) => thing.Name = "compact car");
            (Link player, Link room) = LocalLink.Pair();
            rooms.Accept(room);
            module.Join(
                player,
                new SessionOptions
                {
                    PlayerName = name,
                    GameVersion = "1",
                    Room = "town",
                    Kinds = StreetKinds.All,
                }
            );
            return game;
        }

        void Step(double seconds, Action? each = null)
        {
            for (double end = now + seconds; now < end; now += 0.02)
            {
                rooms.Step(now);
                each?.Invoke();
                anna.Step(0.02f);
                ben.Step(0.02f);
            }
        }
    }
}
