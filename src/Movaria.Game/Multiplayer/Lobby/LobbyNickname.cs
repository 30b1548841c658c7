using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.Texts;
using Movaria.Services.Requests;

namespace Movaria.Game.Multiplayer.Lobby;

/// <summary>What others call the player. His first own name pays.</summary>
internal sealed class LobbyNickname(
    Preferences preferences,
    FriendsModuleRefs me,
    BadWordsFilter filter,
    Messenger messenger,
    Strings strings,
    Log log
)
{
    public const string NICKNAME_REWARD_CLAIMED = "NicknameRewardClaimed";

    private const int Reward = 500,
        NameLength = 20;

    private TextField _field = null!;
    private Label _reward = null!;
    private Icon _hand = null!;
    private string _underWay = "";

    private string Stored => preferences.Get(NetworkSessionManager.PLAYER_NICKNAME, "");

    private static bool IsRewardClaimed => GameEconomyManager.Instance.HasTakenGift(NICKNAME_REWARD_CLAIMED);

    public Element Build()
    {
        _field = new TextField(Stored, strings.Get("NICKNAME"), NameLength).Named("Nickname");
        _reward = new Label(NumberFormatter.Signed(Reward), TypeScale.Subheading, Palette.Signal) { Visible = !IsRewardClaimed }.Named(
            "NicknameReward"
        );
        // It points at the field.
        _hand = new Icon(Symbol.HandPointingUp, 26, Palette.Signal) { Turn = -90, Visible = _reward.Visible };
        var glow = new MultiColorGlowBadWords { Visible = false };
        _field.Changed += text => glow.ToggleColorState(filter.ContainsBadWords(text));
        _field.FocusChanged += isEdited =>
        {
            glow.Visible = isEdited;
            glow.ToggleColorState(filter.ContainsBadWords(_field.Text));
            if (isEdited)
                log.Info($"NickNameSelected: {_field.Text}");
            else
                NickNameChanged(_field.Text);
        };
        _field.Submitted += NickNameChanged;
        return new Row(Space.S)
        {
            new Element { _field, glow }
                .High(44)
                .Grows(),
            _hand,
            _reward,
        }.Packs(Align.Center);
    }

    /// <summary>Enter and leaving the field come for the same name, and keys lead through the field without changing it.</summary>
    private void NickNameChanged(string text)
    {
        string name = text.Trim(),
            current = _underWay == "" ? Stored : _underWay;
        // Nobody is without a name.
        if (name == "")
            _field.Set(current);
        if (name == "" || name == current)
            return;
        if (filter.ContainsBadWords(name))
        {
            _field.Set(Stored);
            UIManager.ShowPopup(PopupNames.OneButton, null, "BAD_NICKNAME", "BAD_NICKNAME_MSG", "OK_BUTTON");
            return;
        }

        HandleNicknameChanged(name).Forget();
        ClaimNicknameChangedReward();
    }

    private async Task HandleNicknameChanged(string name)
    {
        _underWay = name;
        var reply = await me.Rename(name);
        // The player has thought of a better one meanwhile.
        if (_underWay != name)
        {
            log.Info("[CHANGE-NICKNAME] Canceled");
            return;
        }

        _underWay = "";
        if (reply == Reply.Yes)
        {
            log.Info("[CHANGE-NICKNAME] Success");
            preferences.Set(NetworkSessionManager.PLAYER_NICKNAME, me.LocalUserNickname);
            preferences.Save();
            if (_field.Root is not null && _field.Text.Trim() == name)
                _field.Set(Stored);
            return;
        }

        log.Info("[CHANGE-NICKNAME] Failure");
        if (_field.Root is null)
            return;
        _field.Set(Stored);
        string title = reply == Reply.No ? "BAD_NICKNAME" : "WARNING_TITLE";
        UIManager.ShowPopup(PopupNames.OneButton, null, title, reply.Say("BAD_NICKNAME_MSG"), "OK_BUTTON");
    }

    private void ClaimNicknameChangedReward()
    {
        if (!GameEconomyManager.Instance.TakeGift(NICKNAME_REWARD_CLAIMED))
            return;
        GameEconomyManager.Instance.AddMoney(Reward);
        if (TopMasterElement.MoneyTarget is { } purse)
            messenger.Publish(Topics.UI.PLAY_MONEY, (MoneyEffectManager.CentreOf(_reward), MoneyEffectManager.CentreOf(purse)));
        _reward.Visible = _hand.Visible = false;
    }
}

/// <summary>A frame around a name that is being typed: green, or red while it holds a bad word.</summary>
internal sealed class MultiColorGlowBadWords : Element
{
    private bool _isBad;

    public MultiColorGlowBadWords() => Inert = true;

    public void ToggleColorState(bool state)
    {
        _isBad = state;
        Invalidate();
    }

    protected override void Paint(Painter painter) => painter.Outline(LocalBounds, _isBad ? Palette.Brake : Palette.Go, 3, Corner.Small);
}
