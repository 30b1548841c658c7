using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Texts;

namespace Movaria.Game.Startup;

/// <summary>Names the damaged files that the game goes on without, each once.</summary>
public sealed class ContentNotices : Manager<ContentNotices>
{
    /// <summary>More would not fit, and say no more.</summary>
    private const int MostNames = 5;

    [Inject]
    private Assets _assets;

    private readonly HashSet<string> _told = [];

    protected override void OnFrame()
    {
        if (_assets.LeftOut.Count == _told.Count || LoadingScreenController.IsShowing)
            return;

        string[] names = [.. _assets.LeftOut.Keys.Where(_told.Add).Order(StringComparer.Ordinal).Select(address => $"{address}.json")];
        string more = names.Length > MostNames ? " …" : "";
        string message = Localized.Text("CONTENT_DAMAGED", string.Join(", ", names.Take(MostNames)) + more);
        UIManager.ShowPopup(PopupNames.OneButton, null, "CONTENT_DAMAGED_TITLE", message, "OK_BUTTON");
    }
}
