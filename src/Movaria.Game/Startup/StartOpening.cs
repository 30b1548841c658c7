using Movaria.Engine.Playing;
using Movaria.Rendering;

namespace Movaria.Game.Startup;

/// <summary>The game as a player starts it.</summary>
public sealed class StartOpening : Opening
{
    public override Task Open(GameHost game)
    {
        game.Get<Renderer>().Environment.TimeOfDay = 17.5f;
        var eye = game.World.Create("Eye");
        eye.Add(new Viewpoint());
        eye.Add(new Screen { Content = new Button("Movaria", ButtonKind.Primary, Symbol.Star).Named("Hello").Pin(Anchor.Center) });
        return Task.CompletedTask;
    }
}
