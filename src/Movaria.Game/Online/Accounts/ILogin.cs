using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

public interface ILoginEvents
{
    event Action<EventOperationState, LoginUser.LoginData?>? OnLoggingIn;

    event Action<EventOperationState, UserData?>? OnLoggingOut;

    event Action<EventOperationState, UserData?>? OnAccountDeleting;
}

public interface ILoginHandler
{
    event Action? OnLoginFinished;

    bool IsLoginFinished { get; }

    /// <summary>Complete once the first sign-in has come to its end.</summary>
    Task LoginFinishedTask { get; }
}

/// <summary>Who plays, and the tasks that others have around it.</summary>
public interface ILogin : ILoginEvents, ILoginHandler
{
    bool IsLoggedInAsAnonymous { get; }

    LoginUser.LoginData? LoginData { get; }

    /// <summary>Run after each sign-in, one after the other.</summary>
    List<Func<LoginUser.LoginData, Task>> PostLoginTasks { get; }

    /// <summary>Run before a sign-out or a deletion.</summary>
    List<Func<LoginUser.LoginData?, Task>> PreLogoutTasks { get; }

    Task<LoginUser.LoginData> Login(CancellationToken cancellationToken = default);

    Task<LogoutUser.ResponseData> Logout(CancellationToken cancellationToken = default);

    Task<DeleteUser.ResponseData> DeleteAccount(CancellationToken cancellationToken = default);
}

public interface ILoginFlow : ILogin;

public interface ILoginModule : ILogin
{
    bool IsInitialized { get; }

    Task InitializedTask { get; }

    /// <summary>
    /// Who is signed in. If nobody is, since a server was away, he is signed in now; all who ask meanwhile wait for the same
    /// try. Null if that fails.
    /// </summary>
    Task<UserData?> FindUser(CancellationToken cancellationToken = default);

    /// <summary>The way to ask the back end something as that user, whose id the call gets.</summary>
    Task<T> Ask<T>(Func<string, Task<T>> call, CancellationToken cancellationToken = default)
        where T : ResponseData, new();
}

/// <summary>Where the sign-in keeps what it has to remember.</summary>
public static class LoginConstants
{
    public const string CloudbaseUserID = "cloudbase_user_id";

    /// <summary>The name that stands on the driving licence.</summary>
    public const string PlayerNickname = "PLAYER_NICKNAME";

    public static string OnlineTime(string userId) => $"users/{userId}/onlinetime";
}

public sealed class LoginSettings
{
    /// <summary>Seconds between two signs of life.</summary>
    public float UpdateOnlineStatusTimespan { get; init; } = 10;
}
