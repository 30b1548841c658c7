using System.Text.Json.Nodes;
using Movaria.Sample.Features;
using Movaria.Sample.Login;
using Movaria.Sample.Profile;
using Movaria.Sample.Shared;
using Movaria.Sample.Start;
using UserData = Movaria.Sample.UserData;

namespace Movaria.Game.Tests.Sample;

public sealed class SampleTests
{
    [Fact]
    public void EachQuestionGetsItsOwnAnswer()
    {
        using var game = new GameHost(services =>
        {
            services.AddSubsystems();
            FrameworkInstaller.InstallBindings(services);
        });
        var dialog = game.World.Create("Shared panels").Add(new GenericUIWrapper()).GenericDialogPanel;

        var replaced = Ask("Delete?");
        var answered = Ask("Join?");
        Assert.Equal(SelectionOption.CANCEL, Answer(replaced));
        dialog.OnButtonClicked((int)SelectionOption.YES);
        // Asked while the first answer is still on its way.
        var later = Ask("Delete?");
        Assert.Equal((SelectionOption.YES, false), (Answer(answered), later.IsCompleted));
        dialog.OnButtonClicked((int)SelectionOption.OK);
        Assert.Equal(SelectionOption.CANCEL, Answer(later));

        var notice = dialog.ShowAsync("Done", "Your name is saved.");
        dialog.OnButtonClicked((int)SelectionOption.OK);
        Assert.Equal(SelectionOption.OK, Answer(notice));

        SelectionOption? heard = null;
        dialog.OnOptionSelected += option => heard = option;
        dialog.Show("", "Really?", ButtonOptions.YesNoClose, showBackground: true);
        Assert.Equal(SelectionOption.CANCEL, heard);

        var lost = Ask("Delete?");
        dialog.Object.Active = false;
        Assert.Equal(SelectionOption.CANCEL, Answer(lost));
        Assert.Equal(SelectionOption.CANCEL, Answer(Ask("")));

        Task<SelectionOption> Ask(string title) => dialog.ShowAsync(title, "Really", ButtonOptions.YesNoClose, showBackground: false);

        SelectionOption Answer(Task<SelectionOption> question)
        {
            game.Finish(question);
            return question.GetAwaiter().GetResult();
        }
    }

    [Theory]
    [InlineData("""{ "avatarid": 7 }""", 7)]
    [InlineData("""{ "avatarid": 7.0 }""", 0)]
    [InlineData("""{ "avatarid": "7" }""", 0)]
    [InlineData("{ }", -1)]
    public void AnAvatarIsAWholeNumber(string record, int expected)
    {
        var user = new UserData(new Movaria.Services.Requests.UserData((JsonObject)JsonNode.Parse(record)!));
        Assert.Equal(expected, user.AvatarId);
        (user.AvatarId, user.Nickname) = (3, "Anna");
        Assert.Equal((3, "Anna"), (new UserData(user).AvatarId, new UserData(user).Nickname));
    }

    [Fact]
    public void FeaturesShareTheirRules()
    {
        Assert.Equal(["1d1h1m1s", "1h", "", ""], ((long[])[90_061_000, 3_600_000, 999, -5]).Select(EventUtils.FormatTimeLeft));
        Assert.Equal((-170, 10), (EventUtils.GetFastAngle(190), EventUtils.GetFastAngle(370)));
        Assert.Equal((GarageCategory.TIRE, GarageCategory.UNKNOWN), (GarageUtils.Convert("car_tire"), GarageUtils.Convert("Car")));
        var message = new MessageItem(new AvatarSettings());
        message.Initialize(new Movaria.Services.Requests.UserData(), "Hello");
        message.Initialize(null, "nobody's");
        Assert.Equal("Hello", message.Message);
        var icons = new IconTable(("money", Symbol.Cash), ("money", Symbol.Star));
        Assert.Equal((Symbol.Cash, null), (icons["money"], icons["gems"]));
        var wheel = new EventPanelSettings(EventTypes.SPIN_WHEEL_TYPE, Symbol.Star, null);
        var panels = new EventPanels(wheel, wheel with { BadgeSprite = Symbol.Cash });
        Assert.Equal((wheel, default), (panels["spin_wheel"], panels[EventTypes.LOOT_BOX_TYPE]));
    }
}
