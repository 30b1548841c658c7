using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Accounts;

/// <summary>
/// The sign-in of a game that has nothing of its own to tell. This game has more to tell, in its <see cref="LoginFlow"/>.
/// </summary>
public class DefaultLoginFlow(
    LoginUser.DefaultRequest loginRequest,
    DeleteUser.Request deleteUser,
    IEnumerable<ISignInHandler> signInHandlers,
    InternetTime internetTime,
    LoginSettings settings,
    Preferences preferences,
    Log log
) : LoginFlow<UserRequestData, LoginUser.LoginData>(loginRequest, deleteUser, signInHandlers, internetTime, settings, preferences, log);
