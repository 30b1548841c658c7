using Movaria.Game.Driving.Resources;
using Movaria.Game.Startup;
using Movaria.Modelling;
using Movaria.Rendering;

namespace Movaria.Game.Tests.Driving;

public sealed class DirtTextureTests
{
    [Fact]
    public void WearShowsInThreeStepsUntilItIsSwitchedOff()
    {
        using var game = GameSetup.Create();
        var renderer = game.Get<Renderer>();
        var pictures = Enumerable.Range(0, 3).Select(_ => renderer.CreateTexture(1, 1, [1, 2, 3, 255])).ToArray();
        var mesh = new MeshBuilder();
        mesh.Box("PaintedMetal", Vector3.Zero, Vector3.One);
        var board = game.World.Create("Board");
        board.Add(new MeshView { Mesh = mesh.Mesh });
        var dirt = board.Add(new DirtTexture { DamageTextures = pictures });
        game.Step(0.02f);

        foreach (var (value, picture) in ((float, int)[])[(1, -1), (0.75f, -1), (0.5f, 0), (0.25f, 1), (0.1f, 2)])
        {
            dirt.UpdateResourceValue(value);
            Assert.Equal(picture, Array.IndexOf(pictures, dirt.Picture));
        }

        dirt.ToggleDebugEnabled();
        dirt.UpdateResourceValue(1);
        Assert.Same(pictures[2], dirt.Picture);
    }
}
