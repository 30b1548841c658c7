namespace Movaria.Sample.GameStates;

/// <summary>What the sample keeps for each user.</summary>
public sealed record GameStateData : Services.Requests.GameStateData
{
    public int JobsDone { get; init; }

    public int XpPoints { get; init; }

    public string? LevelsInfo { get; init; }

    public string? Challenges { get; init; }
}

public static class GetGameState
{
    public sealed class ResponseData : Services.Requests.GetGameState.ResponseData<GameStateData>;

    public sealed class Request : Services.Requests.GetGameState.Request<GameStateData, ResponseData>;
}

public static class SetGameState
{
    public sealed record RequestData : Services.Requests.SetGameState.RequestData<GameStateData>;

    public sealed class RequestDataValidator : Services.Requests.SetGameState.RequestDataValidator<RequestData, GameStateData>
    {
        protected override void ValidateData(GameStateData data)
        {
            if (data.XpPoints < 0)
                ThrowException("Data.XpPoints param has a negative value");
        }
    }

    public sealed class Request : Services.Requests.SetGameState.Request<RequestData, GameStateData, RequestDataValidator>;
}
