/*
 * Reads, replaces and partly changes a player's stored progress through three functions of the
 * back end. For reading and replacing, the game's own record runs through the generic types as
 * TGameStateData, so that the types of one call agree on it; UpdateGameState takes a
 * UserChangeRequestData instead. The writing calls are confirmed by a flag, the reading one by the
 * presence of the document.
 */
namespace Movaria.Services.Requests;

/// <summary>The copy of a player's progress. What is in it is up to the game, which derives its own record.</summary>
public record GameStateData;

public static class GetGameState
{
    public class ResponseData<TGameStateData> : Requests.ResponseData<TGameStateData>
        where TGameStateData : GameStateData
    {
        public TGameStateData? GameState { get; set; }

        /// <summary>
        /// An answer without a document counts as failed even with ErrorCode None. Whoever has to
        /// tell a missing save from a broken call must look at ErrorCode as well.
        /// </summary>
        public override bool HasFailed => base.HasFailed || GameState is null;
    }

    public class Request<TGameStateData, TResponseData>()
        : CallableFunctionRequest<UserRequestData, TResponseData, UserRequestDataValidator>("gameState-getGameState")
        where TGameStateData : GameStateData
        where TResponseData : ResponseData<TGameStateData>, new();

    /// <summary>
    /// GameStateData has no members, so this variant tells whether a document is there but shows
    /// nothing of its content.
    /// </summary>
    public sealed class DefaultRequest : Request<GameStateData, ResponseData<GameStateData>>;
}

/// <summary>Puts a whole new document in the place of the old one.</summary>
public static class SetGameState
{
    public record RequestData<TGameStateData> : UserRequestData
        where TGameStateData : class
    {
        public TGameStateData? Data { get; init; }
    }

    public class RequestDataValidator<TRequestData, TGameStateData> : UserRequestDataValidator<TRequestData>
        where TRequestData : RequestData<TGameStateData>
        where TGameStateData : class
    {
        /// <summary>
        /// Sealed, so that a derived validator can't leave out the checks of the user and of Data;
        /// it adds its own in ValidateData.
        /// </summary>
        public sealed override void Validate(TRequestData requestData)
        {
            base.Validate(requestData);
            if (requestData.Data is null)
                ThrowException("Data param is empty");
            ValidateData(requestData.Data);
        }

        /// <summary>
        /// To refuse the data, an override has to throw: Check in CallableFunctionRequest then
        /// reports the exception and passes it on, and nothing is sent.
        /// </summary>
        protected virtual void ValidateData(TGameStateData data) { }
    }

    public class ResponseData : Requests.ResponseData
    {
        public bool Set { get; set; }

        public override bool HasFailed => base.HasFailed || !Set;
    }

    public class Request<TRequestData, TGameStateData, TRequestDataValidator>()
        : CallableFunctionRequest<TRequestData, ResponseData, TRequestDataValidator>("gameState-setGameState")
        where TRequestData : RequestData<TGameStateData>
        where TGameStateData : class
        where TRequestDataValidator : RequestDataValidator<TRequestData, TGameStateData>, new();

    public sealed class DefaultRequest
        : Request<RequestData<GameStateData>, GameStateData, RequestDataValidator<RequestData<GameStateData>, GameStateData>>;
}

/// <summary>Changes some members of the document.</summary>
public static class UpdateGameState
{
    public record RequestData : UserChangeRequestData;

    public sealed class RequestDataValidator : UserChangeRequestDataValidator<RequestData>;

    public class ResponseData : Requests.ResponseData
    {
        public bool Updated { get; set; }

        public override bool HasFailed => base.HasFailed || !Updated;
    }

    public class Request() : CallableFunctionRequest<RequestData, ResponseData, RequestDataValidator>("gameState-updateGameState");
}
