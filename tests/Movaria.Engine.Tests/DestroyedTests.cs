/*
 * Checks what is left of an object once it is destroyed: searches miss it at once, while
 * references held elsewhere can still be used without throwing. Cleanup hooks run later, in the
 * next frame, and can still reach relatives that are being destroyed with them. The test game also
 * fails a test on disposal if an unexpected error was logged, so the calls on stale objects must
 * be quiet too.
 */
namespace Movaria.Engine.Tests;

public sealed class DestroyedTests
{
    /// <summary>
    /// Inactive objects are included throughout, so that a null result cannot be explained by the
    /// victim merely being inactive.
    /// </summary>
    public static TheoryData<string, Func<World, object?>> Searches =>
        new()
        {
            { "by type", world => world.Find<Witness>(Include.Inactive) },
            { "by interface", world => world.Find<IComponent>(Include.Inactive) },
            { "all of a type", world => world.FindAll<Witness>(Include.Inactive).FirstOrDefault() },
            { "by name", world => world.FindObject("victim", Include.Inactive) },
            { "by tag", world => world.FindObject(Tag.Vehicle, Include.Inactive) },
            { "in children", world => world.FindObject("parent")!.GetInChildren<Witness>(Include.Inactive) },
            { "all in children", world => world.FindObject("parent")!.GetAllInChildren<Witness>(Include.Inactive).FirstOrDefault() },
            { "among the children", world => world.FindObject("parent")!.Children.FirstOrDefault() },
        };

    [Theory]
    [MemberData(nameof(Searches), DisableDiscoveryEnumeration = true)]
    public void No_search_finds_a_destroyed_object(string kind, Func<World, object?> search)
    {
        using var game = new TestGame();
        var victim = game.World.Create("parent").AddChild("victim");
        victim.Tag = Tag.Vehicle;
        victim.Add<Witness>();
        // Finding the victim first proves that the later null is due to its destruction.
        Assert.True(search(game.World) is not null, kind);

        // No frame runs before the next search, so the object must vanish within this call.
        victim.Destroy();
        Assert.True(search(game.World) is null, kind);
    }

    [Fact]
    public void A_stale_reference_is_missing_yet_callable()
    {
        using var game = new TestGame();
        var car = game.World.Create("car");
        var witness = car.AddChild("door").Add<Witness>();
        // The object serves as a key, so destruction must not change its hash code or equality.
        var byObject = new Dictionary<SceneObject, string> { [car] = "still here" };

        car.Destroy();
        Assert.False(witness.IsAlive);
        Assert.Null(witness.Alive);
        Assert.Null(((IComponent)witness).Alive);

        // The first round runs before the cleanup at the end of the frame, the second after it.
        for (int frame = 0; frame < 2; frame++)
        {
            witness.Enabled = !witness.Enabled;
            witness.Transform.Position += new System.Numerics.Vector3(1, 2, 3);
            car.Active = !car.Active;
            car.SetParent(game.World.Create("other"));
            car.KeepAcrossScenes();
            // Adding to a destroyed object returns something already destroyed instead of null, so
            // callers can go on using the result.
            Assert.True(car.AddChild("late").IsDestroyed);
            Assert.True(car.Add<Witness>().IsDestroyed);
            car.Destroy();
            witness.Destroy();
            Assert.Equal("still here", byObject[car]);
            game.Frames(1);
        }

        Assert.Null(game.World.FindObject("car", Include.Inactive));
    }

    [Fact]
    public void Last_words_still_reach_the_relatives()
    {
        using var game = new TestGame();
        var found = new List<object?>();
        var car = game.World.Create("car");
        var owner = car.Add<Witness>();
        car.AddChild("engine")
            .Add(
                new Witness
                {
                    On =
                    {
                        ["disabled"] = w => found.Add(w.Object.Parent!.GetInParents<Witness>()),
                        ["destroyed"] = w => found.Add(w.Object.Parent!.GetInChildren<Witness>()),
                    },
                }
            );

        car.Destroy();
        game.Frames(1);
        // Parents get each hook before their children, so the owner has already been disabled,
        // then destroyed, when the engine looks for it.
        Assert.Equal([owner, owner], found);
    }

    [Fact]
    public void All_children_can_be_destroyed_or_moved_in_a_loop()
    {
        using var game = new TestGame();
        var (list, other) = (game.World.Create("list"), game.World.Create("other"));
        for (int i = 0; i < 10; i++)
            list.AddChild($"{i}");

        // Both branches take the child out of the list being looped over, which must neither throw
        // nor skip a neighbour.
        foreach (var child in list.Children)
        {
            if (int.Parse(child.Name) % 2 == 0)
                child.Destroy();
            else
                child.SetParent(other);
        }

        Assert.Empty(list.Children);
        Assert.Equal("13579", string.Concat(other.Children.Select(child => child.Name)));
    }
}
