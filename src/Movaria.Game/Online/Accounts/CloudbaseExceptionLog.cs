using Movaria.Services;

namespace Movaria.Game.Online.Accounts;

/// <summary>Writes down why the back end has refused something that concerns an account.</summary>
public static class CloudbaseExceptionLog
{
    /// <summary>Other exceptions have no code, and no line. Being offline is no error of the game.</summary>
    public static void Log(Exception exception, Log log)
    {
        if (exception is CallFailed failed)
            log.Info($"================================================> ErrorCode: {failed.Error}");
    }
}
