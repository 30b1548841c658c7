using Movaria.Game.Multiplayer.Nameplates;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>On the nameplate of another player's car: challenges him to a drag race.</summary>
internal sealed class ChallengeAction() : NameplateAction(NameplatePlace.Challenge, Symbol.FlagCheckered)
{
    private const float CHALLENGE_COOLDOWN = 30;
    private const string INITATION_SOURCE = "player_car";

    [Inject]
    private DragRaces _races;

    private string _text = "";
    private double _restsUntil;

    public override string Text => _text;

    public override bool IsOffered => Time.Now >= _restsUntil && Nameplate.Player is { } player && _races.CanChallenge(player);

    public override void Press()
    {
        if (Nameplate.Player is not { } player)
            return;

        _restsUntil = Time.Now + CHALLENGE_COOLDOWN;
        Publish(Topics.DragRace.SELECT_STAKE, (player, INITATION_SOURCE));
    }

    protected override void OnCreated()
    {
        Name();
        Listen(Strings.LocaleChanged, Name);
    }

    private void Name() => _text = Localized.Text("DRAG_CHALLENGE");
}
