namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>A challenge as the invited player sees it.</summary>
/// <param name="Timeout">Seconds in which he can answer.</param>
internal readonly record struct DragRaceInvitationPayload(DragRaceMessenger Requester, string ChallengerName, int Stake, int Timeout);
