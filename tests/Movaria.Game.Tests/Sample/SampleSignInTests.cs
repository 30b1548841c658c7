using System.Text.Json.Nodes;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.Online.Watching;
using Movaria.Sample;
using Movaria.Sample.Friends;
using Movaria.Sample.Profile;
using Movaria.Sample.Shared;
using Movaria.Sample.Start;
using Movaria.Services.Requests;
using LoginFlow = Movaria.Sample.Login.LoginFlow;
using LoginModule = Movaria.Sample.Login.LoginModule;
using ProviderType = Movaria.Sample.Login.ProviderType;
using SelectionOption = Movaria.Game.Online.Accounts.SelectionOption;
using SignInPanel = Movaria.Sample.Shared.SignInPanel;

namespace Movaria.Game.Tests.Sample;

/// <summary>The whole sample, with the services in its own process.</summary>
public sealed class SampleSignInTests : IDisposable
{
    private readonly GameHost _game = Program.Create(new GameOptions());

    public SampleSignInTests()
    {
        _game.World.LoadScene(SampleScenes.Root).Forget();
        Assert.True(_game.StepUntil(() => _game.World.Find<UserPanel>() is not null && _game.Get<LoginModule>().IsLoginFinished));
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void WithoutAProviderThereIsNothingToLinkWith()
    {
        var login = _game.Get<LoginModule>();
        var answer = Finish(login.LinkWith(ProviderType.WebAccount));

        Assert.Equal((ResponseErrorCode.Exception, "Provider not found"), (answer.ErrorCode, answer.Error));
        Assert.Equal((true, false), (login.IsLoggedInAsAnonymous, login.LoggedInAndLinkedWith(ProviderType.WebAccount)));
        Assert.Null(_game.Get<LoginFlow>().GetProvider(ProviderType.WebAccount));
    }

    [Fact]
    public void AGuestIsAlwaysWelcome()
    {
        var panel = _game.World.Find<SignInPanel>()!;
        var choice = panel.ShowAsync(SignInPanel.SupportSettings.Default);
        var buttons = panel.View.Find<Button>("SignIn WebAccount")!;
        Assert.Equal((true, false), (panel.IsShown, buttons.Visible));

        panel.OnBack();
        Assert.Equal((ProviderType.None, false), (Finish(choice), panel.IsShown));
    }

    [Fact]
    public void GoingOverToAnotherAccountTakesAClearYes()
    {
        var (profile, dialog) = (_game.World.Find<EditUserPanel>()!, _game.World.Find<GenericDialogPanel>()!);
        foreach (var (pressed, expected) in ((int, SelectionOption)[])[(0, SelectionOption.YES), (1, SelectionOption.NO), (3, SelectionOption.NO)])
        {
            var answer = profile.PopupAccountSwitchConfirmation();
            dialog.OnButtonClicked(pressed);
            Assert.Equal(expected, Finish(answer));
        }
    }

    [Fact]
    public void AChangeOfOnesOwnOutdatesWhatIsBeingFetched()
    {
        var (login, social) = (_game.Get<LoginModule>(), _game.Get<SocialModule>());
        // A value that the user may write himself.
        string path = $"multiplayer/{login.LoginData!.UserData!.UserId}";
        List<Func<bool>> fetches = [];
        var answer = new TaskCompletionSource();
        using var list = new AnnouncedList(login, _game.Get<FriendsModule>())
        {
            Listener = () => social.GetDataListener($"{path}/onlinetime", new DefaultPath()),
            Take = _ => 0,
            Clear = () => { },
            Fetch = (_, isOutdated) =>
            {
                fetches.Add(isOutdated);
                return answer.Task;
            },
        };
        _game.Finish(list.Begin(CancellationToken.None));
        _game.Finish(social.RootDatabaseReference.Child(path).SetValue(new JsonObject { ["onlinetime"] = 5, ["roomname"] = "test" }));
        Assert.True(_game.StepUntil(() => fetches.Count == 1, atMost: 10_000));

        Assert.True(list.Learn(list.LastTimeUpdated + 1));
        Assert.Equal([true, false], fetches.Select(isOutdated => isOutdated()));
        answer.SetResult();
        _game.Step();
        Assert.True(list.Learn(list.LastTimeUpdated + 1));
        Assert.Equal(2, fetches.Count);
    }

    private T Finish<T>(Task<T> task)
    {
        _game.Finish(task);
        return task.GetAwaiter().GetResult();
    }
}
