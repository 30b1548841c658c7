namespace Movaria.Game.States;

/// <summary>The room that the player wants to join; without a <see cref="RoomName"/> any.</summary>
public readonly record struct MultiplayerConfiguration(
    int LanguageCode,
    string? LanguageName,
    string? JoinSource,
    string? RoomName,
    string? Region,
    bool Private,
    string? Password,
    int Scene
);

/// <param name="InitialRoomConfiguration">The room to go back to when the race is over.</param>
public readonly record struct DragRaceConfiguration(int Stake, MultiplayerConfiguration InitialRoomConfiguration, string? DragRoomId, int TrackIndex);
