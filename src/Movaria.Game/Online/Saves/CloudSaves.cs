using Movaria.Services.Requests;

namespace Movaria.Game.Online.Saves;

/// <summary>The copy of a player's progress.</summary>
/// <param name="EconomyInfo">The whole document of the saved records, as one text.</param>
public sealed record CloudSaveData(string? EconomyInfo) : GameStateData;

public sealed class CloudSaveAnswer : GetGameState.ResponseData<CloudSaveData>;

public sealed class LoadCloudSaveRequest : GetGameState.Request<CloudSaveData, CloudSaveAnswer>;

public sealed class StoreCloudSaveRequest
    : SetGameState.Request<
        SetGameState.RequestData<CloudSaveData>,
        CloudSaveData,
        SetGameState.RequestDataValidator<SetGameState.RequestData<CloudSaveData>, CloudSaveData>
    >;
