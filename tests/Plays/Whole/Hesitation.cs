using Movaria.Game.Loading;
using Movaria.Game.Online;
using Movaria.Game.States;
using Movaria.Plays.Garage;
using Movaria.Plays.PhotoStudio;
using Movaria.Plays.Profile;
using Movaria.Services.Clients;
using Movaria.Services.Requests;
using Movaria.Session.Rooms;

namespace Movaria.Plays.Whole;

/// <summary>
/// The server takes seconds to check the livery, and the player presses whatever would lead him back or elsewhere
/// meanwhile. <see cref="Monkey"/> hardly ever paints a car and then wants to show it.
/// </summary>
internal sealed class Hesitation(Player player)
{
    private const float LongestAnswer = 4;

    private static readonly string[] Buttons = ["Drive", "GarageMain", "photoStudioButton", "Select", "NextMap", "Chicago", "Multiplayer"];

    private readonly Random _random = Chance.Of("hesitation");

    private ScriptedFriend _friend = null!;
    private int _number,
        _answers,
        _accepted;

    public override string ToString() => $"{_answers} late answers, {_accepted} invitations accepted";

    /// <summary>From now on the answers come late, and there is a friend who invites into rooms that have closed by then.</summary>
    public async Task SlowDown()
    {
        var online = player.Game.Get<CloudChoice>();
        var late = new LocalCloud(new(() => online.Own!), Answer);
        _friend = await ScriptedFriend.Of(player, late);
        player.Game.Get<LiveryModerationCheck.Request>().Initialize(late);
        player.ExpectInLog($"{JoinFailure.NoSuchRoom}");

        async Task<object?> Answer(Func<object?> work)
        {
            await player.Wait(_random.NextSingle() * LongestAnswer);
            _answers++;
            return work();
        }
    }

    /// <summary>From the main menu. Where it ends is left to chance.</summary>
    public async Task Waver()
    {
        // A livery that has been checked isn't asked about again.
        RacingColours.Paint(player.Game, $"{++_number}");
        await player.Click("Multiplayer");
        if (_random.Next(2) == 0)
        {
            await player.Click("Select");
            await player.UntilInGarageScreen();
            await player.Click(_random.Next(2) == 0 ? "GarageMain" : "photoStudioButton");
        }
        else
            await player.Click("Drive");

        for (int act = 0; act < 12 && GameStateManager.Instance.IsGarageState && !SceneLoaderManager.IsRunning; act++)
        {
            if (act == 1)
                await _friend.Invite("closed");
            if (player.Find("AcceptInvitation") is { } accept && _random.Next(2) == 0)
            {
                await player.Click(player.PlaceIn(accept));
                _accepted++;
            }
            else if (_random.Next(3) == 0)
                await player.Press(Key.Escape);
            else if (Buttons[_random.Next(Buttons.Length)] is var button && player.Find(button) is { } element)
                await player.Click(player.PlaceIn(element));
            await player.Wait(_random.NextSingle());
        }
    }
}
