using Microsoft.Extensions.DependencyInjection;
using Movaria.Session.Objects;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>A class of objects that a feature shares in sessions.</summary>
internal sealed record SharedKind(Action<ReplicaKinds> AddTo, Func<Replica> Make);

internal static class SharedKinds
{
    /// <summary>Cars and people take much memory. One may still go while the next one comes.</summary>
    private const int MostOfOnePlayer = 2;

    public static ReplicaKinds Of(IEnumerable<SharedKind> all)
    {
        var kinds = new ReplicaKinds();
        foreach (var kind in all)
            kind.AddTo(kinds);
        return kinds;
    }

    /// <summary>
    /// Lets sessions know the class. If it derives from <see cref="PlayerShare"/>, every player has one from now on.
    /// </summary>
    /// <param name="number">Part of the protocol: nobody else's, and never to be used again.</param>
    public static IServiceCollection AddShared<T>(this IServiceCollection services, byte number)
        where T : Replica, new() => services.AddSingleton(new SharedKind(kinds => kinds.Add<T>(number, MostOfOnePlayer), static () => new T()));
}

/// <summary>
/// What one feature tells all others of a player, beside his <see cref="NetworkPlayer"/>: fields, and calls between two
/// players. It is there before <see cref="NetworkPlayerSpawner.OnPlayerSpawned"/> names the player, and goes after him.
/// </summary>
internal abstract class PlayerShare : Replica;
