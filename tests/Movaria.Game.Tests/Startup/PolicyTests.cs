/*
 * Plays through the privacy policy and the age question by pressing controls by name. Press steps
 * the game after each click, so that the next look at the screen sees its effect, and Find
 * searches the layers of the UI.
 */
using Movaria.Game.Options;
using Movaria.Game.Startup.Policy;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Startup;

public sealed class PolicyTests
{
    [Fact]
    public void The_game_begins_once_the_policy_has_been_read_and_accepted()
    {
        using var game = new StartedGame(new PrivacyPolicyOpening());
        game.Host.StepFor(1);
        Press(game, "ReadPolicy");
        Press(game, "DenyPolicy");
        Assert.False(Find<Element>(game, "AcceptPolicy").Visible);
        // IsFirstStart turns true only with the acceptance, so a denial has neither recorded
        // anything nor started the game's states.
        Assert.False(SettingsManager.Instance.IsFirstStart() || GameStateManager.InstanceOrNull.IsAlive);

        Press(game, "ReadPolicy");
        Press(game, "AcceptPolicy");
        Assert.True(SettingsManager.Instance.IsFirstStart());
        Assert.True(game.Host.StepUntil(() => GameStateManager.InstanceOrNull.Alive?.IsGarageState == true, atMost: 60));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_age_is_told_once_it_is_confirmed()
    {
        using var game = new StartedGame(new AgeOpening());
        var ages = new List<int>();
        game.Host.Get<Messenger>().Subscribe(Topics.Policy.AGE_CONFIRMED, ages.Add);
        game.Host.StepFor(1);
        Find<Slider>(game, "AgeSlider").Set(12);
        // For a slider at 12 the label contains 13, while the message below carries the 12 itself.
        Assert.Contains("13", Find<Label>(game, "Age").Text, StringComparison.Ordinal);
        // Moving the slider alone sends nothing.
        Assert.Empty(ages);
        Press(game, "ConfirmAge");
        Assert.Equal([12], ages);
    }

    private static void Press(StartedGame game, string name)
    {
        Find<ClickControl>(game, name).Click();
        game.Host.StepFor(0.1f);
    }

    /// <summary>
    /// A layer without the element gives null, which OfType drops. First throws if no layer has it.
    /// </summary>
    private static T Find<T>(StartedGame game, string name)
        where T : Element => game.Host.Get<UiRoot>().Layers.Select(layer => layer.Content.Find<T>(name)).OfType<T>().First();
}
