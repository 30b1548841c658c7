using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Saving;
using Movaria.Game.Saving.Storage;
using Movaria.Game.Texts;

namespace Movaria.Game.Startup;

/// <summary>Opens the records at the start and tells the player whatever goes wrong with them, each thing once.</summary>
public sealed class SaveNotices : Manager<SaveNotices>
{
    [Inject]
    private SaveManager _saves;

    [Inject]
    private GameHost _game;

    [Inject]
    private GameOptions _options;

    /// <summary>Keys of texts: when the records are read, the player's language isn't known yet.</summary>
    private readonly Queue<string> _untold = [];
    private readonly HashSet<string> _known = [];

    /// <summary>Reads the records beside the game. While one can't be opened, the player may try again or quit.</summary>
    public async Task OpenRecords()
    {
        while (true)
        {
            try
            {
                Review(await _game.Dispatcher.InBackground(ReadRecords));
                return;
            }
            catch (Exception exception) when (RecordStore.IsDiskTrouble(exception))
            {
                Log.Error(exception, "The saved data can't be opened");
                await AskToTryAgain(exception is FolderInUseException ? "SAVE_IN_USE" : "SAVE_UNOPENABLE");
            }
        }
    }

    protected override void OnFrame()
    {
        if (_saves.HasFailedToWrite)
            Tell("SAVE_FAILED");
        if (_saves.HasLostFile)
            Tell("SAVE_LOST");

        if (_untold.Count > 0 && !LoadingScreenController.IsShowing)
            UIManager.ShowPopup(PopupNames.OneButton, null, "SAVE_TITLE", Localized.Text(_untold.Dequeue(), _options.SaveFolder), "OK_BUTTON");
    }

    private void Tell(string key)
    {
        if (_known.Add(key))
            _untold.Enqueue(key);
    }

    private StoredRecords ReadRecords()
    {
        var records = _saves.Records;
        if (!records.IsFromNewerVersion)
            _saves.TestWriting();
        return records;
    }

    private void Review(StoredRecords records)
    {
        if (records.IsFromNewerVersion)
            Tell("SAVE_NEWER_VERSION");

        foreach (var (condition, text) in ((FileCondition, string)[])[(FileCondition.Lost, "SAVE_LOST"), (FileCondition.Restored, "SAVE_RESTORED")])
        {
            string[] names = [.. records.Conditions.Where(record => record.Value == condition).Select(record => record.Key.Name)];
            if (names.Length == 0)
                continue;

            Log.Warning($"Damaged saved data, {condition}: {string.Join(", ", names)}");
            Tell(text);
        }

        // Finishes what a crash has interrupted, and puts sound files in the place of damaged ones.
        _saves.SaveData();
    }

    // It lies on the loading screen, which hides ordinary popups. Whoever quits never comes back from here.
    private async Task AskToTryAgain(string reason)
    {
        var again = new TaskCompletionSource();
        var question = new Dialog(
            Symbol.HelpCircleOutline,
            Localized.Text("SAVE_TITLE"),
            Localized.Text(reason),
            Localized.Button("SAVE_QUIT").Named("SaveQuit").OnClick(_game.Quit),
            Localized.Button("SAVE_TRY_AGAIN", ButtonKind.Primary).Named("SaveTryAgain").OnClick(() => again.TrySetResult())
        );
        var backdrop = Plates.Ground(Palette.Ink);
        var screen = Object.Add(new Screen { Content = backdrop.Holding(question), Depth = ScreenDepth.Loading });
        await again.Task;
        screen.Destroy();
    }
}
