namespace Movaria.Game.Saving;

/// <summary>
/// A record that is kept from one run to the next, found by being there. Its class name is the name of its file,
/// its public fields are what is stored, and a new object is what a new player has.
/// </summary>
public interface IPersistentData;

/// <summary>A record that belongs to this machine and stays out of the cloud document.</summary>
public interface ILocalData : IPersistentData;
