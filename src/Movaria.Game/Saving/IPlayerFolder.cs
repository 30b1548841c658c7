namespace Movaria.Game.Saving;

/// <summary>
/// A folder for files of a feature that belong to the player: they are in the copy of his progress, and go when he deletes his
/// data. It is found by being there.
/// </summary>
public interface IPlayerFolder
{
    string Name { get; }
}
