namespace Movaria.Game.Looks.Customize;

/// <summary>Where the car stands that is being changed.</summary>
public interface ICarStand : IComponent
{
    /// <summary>Another car is on its way.</summary>
    bool IsBusy { get; }

    /// <summary>Puts the selected car there, made anew.</summary>
    Task Renew();
}
