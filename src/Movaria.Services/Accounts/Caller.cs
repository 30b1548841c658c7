namespace Movaria.Services.Accounts;

/// <summary>Somebody who is signed in.</summary>
/// <param name="Session">The hash of his token: all that the back end knows of it.</param>
/// <param name="Until">Milliseconds since 1970.</param>
public sealed record Caller(string Session, string User, long Until)
{
    internal bool Is(string userOrSession) => userOrSession == User || userOrSession == Session;
}
