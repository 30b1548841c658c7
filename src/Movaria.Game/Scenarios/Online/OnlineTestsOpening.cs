using Movaria.Engine.Playing;
using Movaria.Game.Menus;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Startup;

namespace Movaria.Game.Scenarios.Online;

/// <summary>The database's four calls, and how far the game's clock is from the server's.</summary>
public sealed class OnlineTestsOpening : Opening
{
    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        game.World.Create("Online tests").Add(new OnlineTests()).Open();
        await Wait.RealSeconds(Tempo.Panel.Seconds);
    }
}

internal sealed class OnlineTests : BasePanel
{
    [Inject]
    private ILoginModule _login;

    private readonly Label _answer = new Label("", TypeScale.Body, Palette.Signal).Wraps().Named("OnlineAnswer");
    private DatabaseTestSample _database = null!;
    private TimeFetchComparator _times = null!;

    /// <summary>What friends see of a shared session: a value that a user may write, and that nobody misses.</summary>
    private string Path => $"multiplayer/{_login.LoginData?.UserData?.UserId}";

    protected override void OnCreated()
    {
        base.OnCreated();
        _database = Object.Add(new DatabaseTestSample());
        _times = Object.Add(new TimeFetchComparator { RunOnStart = false, Iterations = 3 });
    }

    protected override Element Build() =>
        Overlay(
            new Panel(PanelLook.Solid)
                .Holding(
                    new Column(Space.S)
                    {
                        new Label("Online tests", TypeScale.Title),
                        Do("Create", () => _database.CreateData(Path, new { onlinetime = 1, roomname = "test" })),
                        Do("Read", async () => $"{await _database.GetData<long>($"{Path}/onlinetime")}"),
                        Do("Update", () => _database.UpdateData(Path, new { onlinetime = 2, roomname = "other" })),
                        Do("Delete", () => _database.DeleteData(Path)),
                        Do("Compare clocks", _times.RunComparisonAsync),
                        _answer,
                    }
                )
                .Pad(Space.L)
                .Wide(560)
                .Pin(Anchor.Center)
        );

    private Button Do<T>(string caption, Func<Task<T>> call) => new Button(caption).Named(caption).OnClick(() => Tell(caption, call).Forget());

    private async Task Tell<T>(string caption, Func<Task<T>> call)
    {
        _answer.Text = "…";
        try
        {
            _answer.Text = $"{caption}: {await call()}";
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            _answer.Text = $"{caption}: {e.Message}";
        }
    }
}
