/*
 * Lends out the assets of a short-lived game host, which is disposed of before the caller gets the
 * result.
 */
using Movaria.Engine.Content;
using Movaria.Engine.Host;

namespace Movaria.World.Tests;

internal static class Content
{
    public static T Read<T>(Func<Assets, T> read)
    {
        using var game = new GameHost(_ => { });
        return read(game.Get<Assets>());
    }
}
