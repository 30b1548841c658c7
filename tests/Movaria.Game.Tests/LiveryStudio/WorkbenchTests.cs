using Movaria.Game.Livery;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.LiveryStudio.Panels;
using Movaria.Game.LiveryStudio.Workbench;
using Movaria.Rendering;
using SkiaSharp;

namespace Movaria.Game.Tests.LiveryStudio;

public sealed class WorkbenchTests
{
    [Fact]
    public void Stamped_decals_are_one_picture_that_can_be_taken_back_step_by_step()
    {
        using var game = new StudioGame();
        var car = game.Host.World.Find<LiveryTarget>()!;
        using var texture = game.Host.Get<Renderer>().CreateTexture(256);
        using var stamped = new StampedLivery(car.Map, texture);
        var layer = game.Buy("Square");
        var brush = new LiveryBrush();
        brush.SetBrushScale(0.5f, -1, -1);

        stamped.BakeLayersToTexture(game.Layers);
        Assert.Equal(SKColors.White, Middle());
        stamped.Paste(game.Host.Get<DecalCatalogue>().Find("Square")!, new SKColorF(1, 0, 0), brush, layer.UvPosition);
        Assert.Equal(SKColors.Red, Middle());

        Assert.True(stamped.Undo());
        Assert.Equal(SKColors.White, Middle());
        Assert.True(stamped.Undo());
        Assert.Equal(0, Middle().Alpha);
        Assert.False(stamped.Undo());

        SKColor Middle() => stamped.Picture.GetPixel((int)(layer.UvPosition.X * 256), (int)((1 - layer.UvPosition.Y) * 256));
    }

    [Fact]
    public void The_plain_controls_follow_the_editor()
    {
        using var game = new StudioGame();
        var car = game.Host.World.Find<LiveryTarget>()!;
        var controls = new LiveryUIConnector(game.Creator, car);
        game.Host.Get<UiRoot>().Screen.Content.Add(controls);
        Press("TapModeToggle");
        Assert.Equal(TapMode.Select, game.Creator.TapMode);
        Assert.Equal(game.Host.Get<Strings>().Get("LIVERY_TAP_SELECT"), controls.Find<ToolButton>("TapModeToggle")!.Tooltip);

        game.Place("Circle");
        Press("Scale");
        Assert.Equal(LiveryEditMode.Scale, game.Creator.ActiveEditMode);
        game.Creator.SetEditMode(LiveryEditMode.Rotate);
        Assert.Equal((false, true), (controls.Find<ToolButton>("Scale")!.IsOn, controls.Find<ToolButton>("Rotate")!.IsOn));
        Press("Confirm");
        Press("Save");
        Assert.Equal((0, 1), (game.Spent, game.Layers.GetLayerCount()));
        game.Layers.Layers[0].Color = new SKColorF(1, 0, 0);
        Press("Load");
        Assert.Equal(new SKColorF(1, 1, 1), Assert.Single(game.Layers.Layers).Color);

        void Press(string name) => controls.Find<ClickControl>(name)!.Click();
    }

    [Fact]
    public void After_the_last_background_comes_the_first()
    {
        using var game = new GameHost();
        SceneObject[] backgrounds = [.. Enumerable.Range(1, 3).Select(number => game.World.Create($"Background {number}"))];
        var changer = game.World.Create("Switch").Add(new SwitchObject { Objects = backgrounds });
        List<int> shown = [];
        for (int i = 0; i < 4; i++)
        {
            shown.Add(Array.FindIndex(backgrounds, background => background.Active));
            Assert.Single(backgrounds, background => background.Active);
            changer.Switch();
        }

        Assert.Equal([0, 1, 2, 0], shown);
    }
}
