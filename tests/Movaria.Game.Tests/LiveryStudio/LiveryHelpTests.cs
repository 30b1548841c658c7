using Movaria.Game.Garage.Elements;
using Movaria.Game.Garage.Views;
using Movaria.Game.LiveryStudio;
using Movaria.Game.LiveryStudio.Panels;
using Movaria.Game.Progress;

namespace Movaria.Game.Tests.LiveryStudio;

public sealed class LiveryHelpTests
{
    [Fact]
    public void The_studio_explains_itself_once_and_whenever_it_is_asked()
    {
        using var game = new StudioGame();
        var tutorials = game.Host.Get<TutorialsManager>();
        game.Find<LiveryUIBridge>("LiveryStudio").Greet();
        var help = game.Find<TutorialOverlay>("LiveryTutorial");
        Assert.True(help.IsShowing && tutorials.IsTutorialCompleted(TutorialType.LiveryCreator));

        game.Press(Key.Escape);
        Assert.False(help.IsShowing);
        game.Find<LiveryUIBridge>("LiveryStudio").Greet();
        Assert.False(help.IsShowing);
        game.Press("LiveryHelp");
        Assert.True(help.IsShowing);
    }

    [Fact]
    public void A_new_player_closes_the_greeting_with_the_first_key_he_tries()
    {
        using var game = new StudioGame(isGreeted: true);
        Assert.Equal("LiveryHelpClose", game.Host.Get<UiRoot>().Focus.Current?.Name);
        game.Press(Key.Down);
        game.Press(Key.Enter);
        Assert.False(game.Find<TutorialOverlay>("LiveryTutorial").IsShowing);
        game.Press(Key.Down);
        Assert.NotNull(game.Host.Get<UiRoot>().Focus.Current);
    }

    [Fact]
    public void The_garage_marks_liveries_as_new_until_they_were_explained()
    {
        using var game = new StudioGame();
        var tutorials = game.Host.Get<TutorialsManager>();
        var button = new UICustomizeCarButton("Customize");
        var badge = button.Find<Badge>("LiveryIsNew")!;
        game.Host.Get<UiRoot>().Screen.Content.Add(button);
        Assert.True(badge.Visible);
        tutorials.SaveTutorialProgress(TutorialType.LiveryCreator, true);
        Assert.False(badge.Visible);
        tutorials.DeleteTutorialProgress(TutorialType.LiveryCreator);
        Assert.True(badge.Visible);
    }

    [Fact]
    public void Without_perspective_what_is_far_away_is_as_large_as_what_is_near()
    {
        using var game = new StudioGame();
        var view = GarageCameraController.Instance.Object.GetRequired<Viewpoint>();
        game.Host.StepFor(2);
        Assert.InRange(NearToFar(), 1.1f, 3);

        game.Press("LIVERY_SETTINGS");
        game.Press(Key.O);
        game.Host.StepFor(1);
        Assert.InRange(NearToFar(), 1, 1.06f);
        Assert.True(game.Find<Toggle>("FlatView").IsOn);

        game.Press("Back");
        game.Host.StepFor(2);
        Assert.InRange(NearToFar(), 1.1f, 3);

        // A metre before the middle of the car and one behind it.
        float NearToFar() => Width(-1) / Width(1);

        float Width(float behind)
        {
            var place = Vector3.UnitY + view.Transform.Forward * behind;
            return Vector2.Distance(view.ToScreen(place)!.Value, view.ToScreen(place + view.Transform.Right)!.Value);
        }
    }

    [Fact]
    public void A_panel_that_is_called_back_ends_in_its_place()
    {
        using var game = new StudioGame();
        var panel = (SlidingPanel)game.Find<Element>("LayersList").Parent!;
        game.Press("LayersPanel");
        game.Host.StepFor(0.05f);
        game.Press("LayersPanel");
        game.Host.StepFor(1);
        Assert.Equal((true, 0, 1), (panel.Visible, panel.ShiftX, panel.Opacity));
        game.Press("LayersPanel");
        game.Host.StepFor(1);
        Assert.False(panel.Visible);
    }
}
