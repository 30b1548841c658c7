using Movaria.Game.Characters;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Characters;

/// <summary>Lets the others see the player's character in his clothes, at the wheel and on foot.</summary>
internal sealed class NetworkCharacterAppearance : LookExchange<CharacterAppearance>
{
    private readonly CharacterCustomizeManager _customization;
    private readonly Dictionary<PlayerId, Task<CharacterAppearance?>> _looks = [];

    public NetworkCharacterAppearance(NetworkSessionManager sessions, CharacterCustomizeManager customization, Log log)
        : base(2, CharacterAppearance.LongestMessage, sessions, log)
    {
        _customization = customization;
        sessions.Joined += _ => _looks.Clear();
    }

    /// <summary>Asks once for each player, for as long as he is there: it takes as long as it takes. Null once he has left.</summary>
    public Task<CharacterAppearance?> Fetch(NetworkPlayer player)
    {
        if (!_looks.TryGetValue(player.Owner, out var look))
            _looks[player.Owner] = look = Ask(player, CancellationToken.None);
        return look;
    }

    protected override void OnAsked(Replica own, PlayerId asking) =>
        Log.Info($"Character Customization RPC_RequestCustomizationData called by {asking} for player {own.Owner.Number}");

    protected override void OnReceived(PlayerId sender, DataKey key, int length)
    {
        Log.Info($"NetworkCharacter OnReliableDataReceived called by {sender} for key {key} with data length {length}");
        Log.Info($"TVX Player: {sender} Runner: {Sessions.RoomName} LocalPlayer: {Sessions.Runner?.LocalPlayer}");
    }

    protected override byte[] Write()
    {
        string character = _customization.GetCurrentCharactersCustomization().CharacterName;
        return CharacterAppearance.Of(character, _customization.GetCustomizeDictionary(character)).Write();
    }

    protected override CharacterAppearance? Read(byte[] message) => CharacterAppearance.Read(message);
}
