using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Menus.News;

/// <summary>The news of this version, page by page, once.</summary>
internal sealed class WhatsNewPanel() : MenuNotice(NoticePlace.WhatsNew)
{
    private const string WHATS_NEW_KEY = "Whats_New_Shown";

    private static readonly (Symbol Sign, string Key)[] Items =
    [
        (Symbol.Gift, "WHATS_NEW_DAYS"),
        (Symbol.TreasureChest, "WHATS_NEW_CHALLENGES"),
        (Symbol.CartOutline, "WHATS_NEW_SHOP"),
    ];

    public override Popup? Create(GameHost game, MainMenuScreen menu)
    {
        var preferences = game.Get<Preferences>();
        if (preferences.Get(WHATS_NEW_KEY, 0) >= MainMenuScreen.APP_VERSION)
            return null;

        // Not before it is on the screen: while another popup is, the player may leave.
        var pages = new Element()
            .Pin(Anchor.Center)
            .After(0, _ =>
            {
                preferences.Set(WHATS_NEW_KEY, MainMenuScreen.APP_VERSION);
                preferences.Save();
            });
        var popup = new Popup(pages);
        Turn(0);
        return popup;

        void Turn(int item)
        {
            if (item == Items.Length)
            {
                game.Get<UiRoot>().Popups.Withdraw(popup);
                return;
            }

            var strings = game.Get<Strings>();
            bool isLast = item == Items.Length - 1;
            // On the first page it can't be pressed but has its place: "Next" must not lie where it comes up.
            Button back = new Button(strings.Get("WHATS_NEW_BACK")) { Enabled = item > 0 }
                    .Named("PopupNo")
                    .OnClick(() => Turn(item - 1)),
                next = new Button(strings.Get(isLast ? "OK_BUTTON" : "WHATS_NEW_NEXT"), ButtonKind.Primary)
                    .Named("PopupYes")
                    .OnClick(() => Turn(item + 1));
            var (sign, key) = Items[item];
            var dialog = new Dialog(sign, strings.Get(key), strings.Get($"{key}_NOTE"), back, next);
            dialog.Body.Add(
                new Row(Space.M)
                {
                    new PageDots(item),
                    new Label($"{item + 1}/{Items.Length}", TypeScale.Label, Palette.Signal).Named("WhatsNewPage"),
                }.Packs(Align.Center)
            );
            pages.Clear();
            pages.Add(dialog);
        }
    }

    /// <summary>One for each page; that of the page on the screen is lit.</summary>
    private sealed class PageDots : Element
    {
        private const float Radius = 4,
            Step = 16;

        private readonly int _lit;

        public PageDots(int lit) => (_lit, Width, Height) = (lit, Step * (Items.Length - 1) + 2 * Radius, 2 * Radius);

        protected override void Paint(Painter painter)
        {
            for (int i = 0; i < Items.Length; i++)
                painter.Circle(new(Radius + i * Step, Radius), Radius, i == _lit ? Palette.Signal : Palette.Paper.WithAlpha(70));
        }
    }
}
