using Movaria.Cars.Body;
using Movaria.Cars.Drawing;
using Movaria.Game.Cameras;
using Movaria.Game.Livery;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.LiveryStudio.Panels;
using SkiaSharp;

namespace Movaria.Game.Tests.LiveryStudio;

/// <summary>The controls around the car, as the player works them.</summary>
public sealed class StudioControlsTests
{
    [Fact]
    public void A_size_slider_works_for_as_long_as_it_is_held_off_its_middle()
    {
        using var game = new StudioGame();
        var layer = game.Place("Square");
        var player = new Player(game.Host, new PlayReport(TextWriter.Null), "", null);
        game.Host.StepFor(1);

        Push("LayerSize", 1);
        var grown = layer.Scale;
        Assert.InRange(grown.X, 1.4f, 3); // the size and both stretches
        Assert.Equal(grown.X, grown.Y);
        game.Host.StepFor(0.5f);
        Assert.Equal(grown, layer.Scale);

        Push("LayerWidth", 0);
        Assert.True(layer.Scale.X < grown.X && layer.Scale.Y == grown.Y);
        Push("LayerHeight", 1);
        Assert.True(layer.Scale.Y > grown.Y);

        void Push(string slider, float to)
        {
            var thumb = player.Find(slider)!;
            game.Host.Finish(player.Drag(player.PlaceIn(thumb), player.PlaceIn(thumb, to), seconds: 1));
        }
    }

    [Fact]
    public void The_size_changes_gently_at_first_and_less_while_the_thumb_comes_back()
    {
        var motion = new ScaleSliderMotion();
        float[] offsets = [1, 1, 1, 0.5f, 0, -1, 1];
        float[] changes = [0.04f, 0.08f, 0.08f, 0.04f, 0, -0.04f, 0.04f];
        foreach (var (offset, change) in offsets.Zip(changes))
            Assert.Equal(change, motion.Evaluate(offset, 0.1f), 0.0001f);
    }

    [Fact]
    public void A_row_of_the_list_moves_its_layer()
    {
        using var game = new StudioGame();
        var square = game.Buy("Square");
        game.Buy("Circle");
        game.Buy("Ring");
        game.Creator.Select(square);
        foreach (
            var (button, place) in ((string, int)[])
                [("LIVERY_TO_TOP", 2), ("LIVERY_MOVE_DOWN", 1), ("LIVERY_TO_BOTTOM", 0), ("LIVERY_MOVE_UP", 1), ("LIVERY_MOVE_UP", 2)]
        )
        {
            game.Find<LayerListItem>($"Layer{square.SortOrder}").Find<ClickControl>(button)!.Click();
            Assert.Equal((button, place), (button, game.Layers.Layers.ToList().IndexOf(square)));
        }
    }

    [Fact]
    public void A_row_tells_a_copy_from_its_source_and_shows_a_colour_that_is_tried()
    {
        using var game = new StudioGame();
        game.Creator.Select(game.Buy("Square"));
        game.Press("LayerDuplicate", "LayerConfirm");
        var rows = new[] { "Layer1", "Layer0" }.Select(game.Find<LayerListItem>).ToList();
        Assert.Equal(["Shapes (copy)", "Shapes"], rows.Select(row => row.Find<Label>("LayerName")!.Text));

        rows[0].UpdateThumbnailColor(new SKColorF(1, 0, 0));
        Assert.Equal(new SKColorF(1, 0, 0), game.Layers.Layers[1].Color);
    }

    [Fact]
    public void A_chosen_decal_can_be_placed_from_all_tabs_but_that_of_the_texts()
    {
        using var game = new StudioGame();
        game.Press("Stripe_Band");
        foreach (
            var (tab, armed) in ((string, string?)[])[("LIVERY_NUMBERS", "Stripe_Band"), ("LIVERY_SETTINGS", "Stripe_Band"), ("LIVERY_TEXT", null)]
        )
        {
            game.Press(tab);
            Assert.Equal((tab, armed), (tab, game.Creator.Decal?.Name));
        }
    }

    [Fact]
    public void Whoever_takes_a_text_back_goes_on_at_its_tab()
    {
        using var game = new StudioGame();
        game.Press("LIVERY_TEXT");
        game.Find<TextField>("LiveryText").Set("Go");
        game.Press("PlaceText", "LayerCancel");
        Assert.Equal("LIVERY_TEXT", game.Host.Get<UiRoot>().Focus.Current?.Name);
    }

    [Fact]
    public void A_click_brings_a_layer_to_another_side_and_moves_it_nowhere_else()
    {
        using var game = new StudioGame();
        var (layer, surface) = (game.Place("Square"), game.Creator.Surface);
        game.Press(Key.Digit2);
        game.Host.StepFor(2);
        var place = layer.UvPosition;
        game.Tap(LiveryView.Right, new(1, 0.6f, 0.9f));
        Assert.Equal(place, layer.UvPosition);

        game.Press(Key.Digit3);
        game.Host.StepFor(2);
        game.Tap(LiveryView.Top, new(0, 1, 1.5f));
        Assert.Equal(LiveryView.Top, surface.SideOf(layer.UvPosition));
    }

    [Fact]
    public void A_click_places_what_was_chosen_while_several_are_selected()
    {
        using var game = new StudioGame();
        game.Press(Key.Digit2);
        game.Host.StepFor(2);
        game.Press("MultiSelect", "Stripe_Band");
        game.Tap(LiveryView.Right, new(1, 0.6f, 0.9f));
        Assert.Equal("Stripe_Band", game.Layers.GetLastLayer()?.Sprite?.Name);

        game.Press("LayerConfirm", "MultiSelect", "LIVERY_TEXT");
        game.Find<TextField>("LiveryText").Set("Go");
        game.Tap(LiveryView.Right, new(1, 0.6f, -0.9f));
        Assert.Equal("Go", game.Layers.GetLastLayer()?.Text);
        Assert.False(game.Find<ToolButton>("MultiSelect").IsOn);
    }

    [Fact]
    public void The_settings_are_those_of_the_decals_and_of_the_camera()
    {
        using var game = new StudioGame();
        var (car, camera) = (game.Host.World.Find<LiveryTarget>()!, game.Host.Get<CameraData>());
        game.Press("LIVERY_SETTINGS");
        game.Find<Slider>("DecalMetallic").Set(0.25f);
        game.Find<Slider>("DecalSmoothness").Set(0.75f);
        Assert.Equal((0.25f, 0.75f), (car.DecalMetallic, car.DecalSmoothness));

        game.Find<Slider>("CameraDistance").Set(1);
        Assert.Equal(0, camera.TargetZoomNormalized);
        camera.Recenter();
        Assert.Equal((0.5f, 0.5f), (camera.TargetZoomNormalized, game.Find<Slider>("CameraDistance").Value));
    }

    [Fact]
    public void Another_anchor_moves_nothing_that_is_seen()
    {
        using var game = new StudioGame();
        var arrow = game.Place("Arrow");
        game.Creator.SetBrushScale(-1, 2, -1);
        game.Creator.SetBrushRotation(30);
        game.Creator.FlipVertical();
        Assert.Equal(new Vector2(2, -1), arrow.Scale);

        var (seen, anchor) = (arrow.GetVisualPosition(), arrow.UvPosition + new Vector2(0.02f, 0.01f));
        LiveryCreator.ApplyPivotAnchor(arrow, new PaintPoint(Vector3.UnitX, anchor));
        Assert.Equal(anchor, arrow.UvPosition);
        Assert.Equal(0, Vector2.Distance(seen, arrow.GetVisualPosition()), 0.0001f);
    }

    [Fact]
    public void A_decal_is_hit_only_where_it_has_colour()
    {
        using var game = new StudioGame();
        var (square, ring) = (game.Buy("Square"), game.Buy("Ring"));
        Assert.Same(ring, game.Layers.GetLastLayer());
        Assert.Same(square, game.Layers.FindTopmostLayerAtUV(ring.UvPosition));
        Assert.Null(game.Layers.FindTopmostLayerAtUV(new Vector2(-1, -1)));
    }
}
