namespace Movaria.Game.City.Respawn;

/// <summary>Somebody on foot who can be put elsewhere.</summary>
public interface IWalker
{
    /// <summary>Puts him on the ground at or a little under a place, and turns him. What isn't given stays as it is.</summary>
    void Teleport(Vector3? place = null, Quaternion? rotation = null);
}
