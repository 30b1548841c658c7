/*
 * Holds the calls around an account: signing in, deleting it, changing a user's details and
 * migrating his data. LoginUser is open to a game's own types, while the others fix theirs;
 * LogoutUser has a response but no request. Success has to show in the content too: a login needs
 * UserData, and deleting, changing and migrating need their flag to be true.
 */
namespace Movaria.Services.Requests;

public static class LoginUser
{
    /// <summary>
    /// Adds no members. It gives the login a type of its own, so that a caller can ask for a login
    /// and not just for some request with the same data types. Request fulfils it with the Call
    /// inherited from CallableFunctionRequest.
    /// </summary>
    public interface IRequest<in TRequestData, TResponseData> : Requests.IRequest<TRequestData, TResponseData>;

    public class LoginData : ResponseData
    {
        public UserData? UserData { get; set; }

        public override bool HasFailed => base.HasFailed || UserData is null;
    }

    public class Request<TRequestData, TResponseData, TRequestDataValidator>()
        : CallableFunctionRequest<TRequestData, TResponseData, TRequestDataValidator>("login-loginUser"),
            IRequest<TRequestData, TResponseData>
        where TRequestData : UserRequestData
        where TResponseData : LoginData, new()
        where TRequestDataValidator : IRequestDataValidator<TRequestData>, new();

    public sealed class DefaultRequest : Request<UserRequestData, LoginData, UserRequestDataValidator>;
}

/// <summary>The answer to a sign-out. The back end has no function for it: ending the session is enough.</summary>
public static class LogoutUser
{
    public class ResponseData : Requests.ResponseData;
}

public static class DeleteUser
{
    public class ResponseData : Requests.ResponseData
    {
        public bool Deleted { get; set; }

        public override bool HasFailed => base.HasFailed || !Deleted;
    }

    public class Request() : CallableFunctionRequest<UserRequestData, ResponseData, UserRequestDataValidator>("login-deleteUser");
}

public static class ChangeUserInfo
{
    public record RequestData : UserChangeRequestData;

    public sealed class RequestDataValidator : UserChangeRequestDataValidator<RequestData>;

    public class ResponseData : Requests.ResponseData
    {
        public bool Changed { get; set; }

        /// <summary>As others see it: the back end leaves out what can't be seen.</summary>
        public string Nickname { get; set; } = "";

        /// <summary>
        /// Nickname has no part in this: an answer with Changed true and an empty Nickname is a
        /// success, so whoever shows the name must be ready for an empty one.
        /// </summary>
        public override bool HasFailed => base.HasFailed || !Changed;
    }

    public class Request() : CallableFunctionRequest<RequestData, ResponseData, RequestDataValidator>("login-changeUserInfo");
}

public static class MigrateUserData
{
    public class ResponseData : Requests.ResponseData
    {
        public bool Migrated { get; set; }

        public override bool HasFailed => base.HasFailed || !Migrated;
    }

    public class Request() : CallableFunctionRequest<UserRequestData, ResponseData, UserRequestDataValidator>("login-migrateUserData");
}
