/*
 * A fixed list of shops pairs each name with the trade shown behind its windows. The sign atlas
 * walks the list to give each shop a cell, and the position in the list also picks its colours and
 * its name in other countries.
 */
namespace Movaria.City.Signs;

/// <summary>What is seen behind a shop's windows; the numbers are known to the shader.</summary>
internal enum Trade
{
    /// <summary>
    /// Counted from 0 in this order, which the shader relies on. The member's name in lower case,
    /// such as "books", is also the key by which a map lists its own shop names, so a renamed
    /// member no longer finds them.
    /// </summary>
    Books,
    Clothes,
    Cafe,
    Gallery,
    Flowers,
    Groceries,
    Lobby,
}

internal sealed record Shop(string Name, Trade Trade)
{
    /// <summary>
    /// Each name is the key of its sign in the atlas, so it must be unique here. Moving an entry
    /// changes its colours and the country's name that it gets.
    /// </summary>
    public static readonly Shop[] All =
    [
        new("BLOSSOM DINER", Trade.Cafe),
        new("Union Books", Trade.Books),
        new("5th St. Coffee", Trade.Cafe),
        new("PARKER & SONS", Trade.Clothes),
        new("Daily Grind", Trade.Cafe),
        new("MAGNOLIA", Trade.Clothes),
        new("Capitol Cleaners", Trade.Clothes),
        new("Rosie's", Trade.Flowers),
        new("The Cherry Pit", Trade.Cafe),
        new("NOODLE BAR", Trade.Cafe),
        new("Bluebird Records", Trade.Books),
        new("HARDWARE", Trade.Groceries),
        new("Lucky Penny", Trade.Gallery),
        new("Summit Optics", Trade.Gallery),
        new("TACOS EL SOL", Trade.Cafe),
        new("Juniper & Co", Trade.Clothes),
        new("Main Drug Store", Trade.Groceries),
        new("BAGELS", Trade.Cafe),
        new("Old Quay Books", Trade.Books),
        new("Sweet Tooth", Trade.Groceries),
        new("Corner Market", Trade.Groceries),
        new("PIZZA BY THE SLICE", Trade.Cafe),
        new("Atlas Travel", Trade.Gallery),
        new("Velvet", Trade.Clothes),
        new("North Star Bank", Trade.Lobby),
        new("Greenhouse", Trade.Flowers),
        new("CAMERA EXCHANGE", Trade.Gallery),
        new("Sal's Barbershop", Trade.Gallery),
        new("Paper Crane", Trade.Books),
        new("HOTEL LAFAYE", Trade.Lobby),
        new("Moonlight Jazz", Trade.Cafe),
        new("Petal & Stem", Trade.Flowers),
        new("SHOES", Trade.Clothes),
        new("Little Italy", Trade.Cafe),
        new("City Cycles", Trade.Groceries),
        new("Golden Hour", Trade.Gallery),
        new("Ramen Ya", Trade.Cafe),
        new("The Dugout", Trade.Clothes),
        new("TAILOR", Trade.Clothes),
        new("Liberty Bakery", Trade.Groceries),
        new("ORPHEUM", Trade.Lobby),
        new("Toy Box", Trade.Groceries),
        new("Oyster House", Trade.Cafe),
        new("Fifth & Oak", Trade.Clothes),
    ];
}
