using System.Globalization;
using Movaria.Game.Online;
using Movaria.Sample.Shared;
using Movaria.Services.Requests;

namespace Movaria.Sample.GameStates;

/// <summary>One value of the game state, by its name.</summary>
public sealed class GameStateSectionItem : Stack
{
    public GameStateSectionItem(string sectionName)
        : base(horizontal: true, Space.M)
    {
        (SectionName, Align) = (sectionName, Align.Center);
        InputField = new TextField(maxLength: 200).Named(sectionName);
        this.Holding(new Label(sectionName, TypeScale.BodyStrong).Wide(140), InputField.Grows());
    }

    public string SectionName { get; }

    public TextField InputField { get; }
}

/// <summary>Edits what the back end keeps for the signed-in user.</summary>
public sealed class GamePanel : PopupPanel, IDialogPanel
{
    [Inject]
    private GetGameState.Request _getGameState;

    [Inject]
    private SetGameState.Request _setGameState;

    private readonly GameStateSectionItem[] _sectionItems =
    [
        new(nameof(GameStateData.JobsDone)),
        new(nameof(GameStateData.XpPoints)),
        new(nameof(GameStateData.LevelsInfo)),
        new(nameof(GameStateData.Challenges)),
    ];
    private string _userId = "";

    public GamePanel() =>
        Fill(
            new Column(Space.M)
            {
                new Row(Space.M)
                {
                    new Label("Game state", TypeScale.Heading).Grows(),
                    new Button("", ButtonKind.Quiet, Symbol.Close).Named("CloseGame").OnClick(Hide),
                }.Packs(Align.Center),
                new Column(Space.S).Holding(_sectionItems),
                new Row(Space.M)
                {
                    new Button("Load", icon: Symbol.CloudDownload).Named("LoadGame").OnClick(() => HandleLoadClicked().Forget()).Grows(),
                    new Button("Save", ButtonKind.Primary, Symbol.CloudUpload).Named("SaveGame").OnClick(() => HandleSaveClicked().Forget()).Grows(),
                },
            }
        );

    /// <summary>As last loaded or stored.</summary>
    public GameStateData? CurrentGameState { get; private set; }

    public void Show() => Appear();

    /// <summary>False if the back end doesn't take it.</summary>
    public async Task<bool> SetGameState(GameStateData? gameState)
    {
        if (_userId == "" || gameState is null)
            return false;
        var response = await _setGameState.Call(new SetGameState.RequestData { UserId = _userId, Data = gameState }, UntilDisabled);
        if (response.HasFailed)
        {
            Shared.ErrorPanel.ShowMessage(response);
            return false;
        }

        CurrentGameState = gameState;
        return true;
    }

    protected override void OnStarted() => Begin().Forget();

    protected override void OnDestroyed()
    {
        LoginModule.OnLoggingIn -= HandleUserLoggingIn;
        LoginModule.OnAccountDeleting -= HandleAccountDeleting;
    }

    private async Task Begin()
    {
        LoginModule.OnLoggingIn += HandleUserLoggingIn;
        LoginModule.OnAccountDeleting += HandleAccountDeleting;
        await LoginModule.LoginFinishedTask;
        SetLoginData(LoginModule.LoginData);
    }

    private void HandleUserLoggingIn(EventOperationState state, LoginUser.LoginData? loginData)
    {
        if (state == EventOperationState.Finished)
            SetLoginData(loginData);
    }

    private void HandleAccountDeleting(EventOperationState state, Services.Requests.UserData? userData)
    {
        if (state == EventOperationState.Finished)
            (_userId, CurrentGameState) = ("", null);
    }

    private void SetLoginData(LoginUser.LoginData? loginData)
    {
        if (loginData is not Login.LoginUser.LoginData { UserData: { } user, GameStateData: { } part } || user.UserId == _userId)
            return;
        _userId = user.UserId;
        CurrentGameState = part.GameState;
        // A new user has none yet, and mustn't see the one before.
        FillGameStateData(CurrentGameState ?? new GameStateData());
    }

    private void FillGameStateData(GameStateData state)
    {
        foreach (var item in _sectionItems)
        {
            item.InputField.Set(
                item.SectionName switch
                {
                    nameof(GameStateData.JobsDone) => Text(state.JobsDone),
                    nameof(GameStateData.XpPoints) => Text(state.XpPoints),
                    nameof(GameStateData.LevelsInfo) => state.LevelsInfo ?? "",
                    _ => state.Challenges ?? "",
                }
            );
        }

        static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
    }

    private GameStateData ReadFields()
    {
        var texts = _sectionItems.ToDictionary(item => item.SectionName, item => item.InputField.Text);
        return new GameStateData
        {
            JobsDone = Number(nameof(GameStateData.JobsDone)),
            XpPoints = Number(nameof(GameStateData.XpPoints)),
            LevelsInfo = texts[nameof(GameStateData.LevelsInfo)],
            Challenges = texts[nameof(GameStateData.Challenges)],
        };

        int Number(string section) =>
            int.TryParse(texts[section], NumberStyles.Integer, CultureInfo.InvariantCulture, out int number)
                ? number
                : throw new FormatException($"{section} is a whole number");
    }

    /// <summary>What wasn't saved stays here, to be put right.</summary>
    private Task HandleSaveClicked() => Try(nameof(GamePanel), "SetGameState", async () =>
        {
            if (await SetGameState(ReadFields()))
                Hide();
        });

    private async Task HandleLoadClicked()
    {
        if (_userId == "")
            return;
        await Try(nameof(GamePanel), "OnLoadClicked", async () =>
        {
            var response = await _getGameState.Call(new UserRequestData { UserId = _userId }, UntilDisabled);
            if (response.HasFailed)
                Shared.ErrorPanel.ShowMessage(response);
            else
                FillGameStateData(CurrentGameState = response.GameState!);
        });
    }
}
