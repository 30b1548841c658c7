namespace Movaria.Traffic.Rules;

/// <summary>
/// One reason to drive slower or stop. All rules are asked for each car in each step, and the strictest answer wins.
/// Everybody decides on the same picture of the street, so a rule reads what it likes and changes nothing.
/// </summary>
internal interface IDriverRule
{
    void Advise(Vehicle vehicle, TrafficState state, ref Advice advice);
}
