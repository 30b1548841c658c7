/*
 * Tests how things in a scene move, load and last when a session is involved. Each test builds its
 * own bare GameHost and steps it by hand; the first also takes a replica from a RaceDay to make
 * its thing somebody else's.
 */
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.SceneObjects;
using Movaria.Game.Multiplayer.TestLobby;
using Movaria.Game.Tests.Multiplayer.DragRace;
using Movaria.Session.Scenes;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class SceneObjectTests
{
    /// <summary>
    /// A turn of 90 degrees about the upright axis, read back below as Angles.Y.
    /// </summary>
    private static readonly Quaternion HalfTurned = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);

    [Fact]
    public void AThingGlidesToItsPlace_OrJumpsThereFromFarAway()
    {
        using var game = new GameHost();
        var thing = game.World.Create("Thing").Add(new NetworkCustomLerp());
        thing.Target = new Pose(new Vector3(10, 0, 0), HalfTurned);
        game.Step(0.02f);
        // A step of 0.02 seconds covers a tenth of the way: 1 of 10.
        Assert.Equal(1, thing.Transform.Position.X, 0.01);
        game.StepFor(2);
        Assert.Equal(10, thing.Transform.Position.X, 0.01);
        Assert.Equal(90, thing.Transform.Angles.Y, 0.1);

        thing.Target = new Pose(new Vector3(40, 0, 0), Quaternion.Identity);
        game.Step(0.02f);
        // This time the target is 30 away and is reached exactly in a single step, where 10 was
        // glided.
        Assert.Equal(new Vector3(40, 0, 0), thing.Transform.Position);

        using var day = new RaceDay();
        thing.Object.Add(new SharedObject { Replica = day.Join("Anna").Messenger });
        thing.Target = new Pose(Vector3.Zero, Quaternion.Identity);
        game.StepFor(1);
        Assert.Equal(new Vector3(40, 0, 0), thing.Transform.Position); // only its owner moves it
    }

    [Fact]
    public void WhatOnlyCompanyNeedsIsBroughtOnce()
    {
        int made = 0;
        using var game = new GameHost();
        game.Get<Assets>().Add<Template>("together/flag", _ => made++);
        var loader = game.World.Create("Loader").Add(new MPPrefabsLoader { Prefabs = ["together/flag", "together/flag"] });
        game.Step();
        Assert.Equal(0, made); // this is no session
        loader.TryLoad();
        loader.TryLoad();
        // Both entries of the list are made although they name the same thing, and the second call
        // adds none: 2, not 1 or 4.
        Assert.Equal(2, made);
    }

    [Fact]
    public void SharedThingsBelowTheirRootOutliveTheScene()
    {
        using var game = new GameHost();
        game.Get<Assets>().Add<SceneBuilder>("scenes/next", (_, _) => Task.CompletedTask);
        var root = game.World.Create("Shared", shared =>
        {
            shared.Add(new BootstrapMultiplayerManager());
            // The shared object sits on a child, so the root can only be kept if those below it
            // are searched.
            shared.AddChild("Number").Add(new SharedObject { Replica = new DragNetworkObject() });
        });
        game.Step();
        Assert.Equal("Number", Assert.Single(root.GetRequired<BootstrapMultiplayerManager>().GetNetworkObjects()).Object.Name);
        game.Finish(game.World.LoadScene("scenes/next"));
        Assert.False(root.IsDestroyed);
        // The bare name and the full path match, a mere part of the path doesn't.
        Assert.Equal(
            [true, true, false],
            new[] { "next", "scenes/next", "scenes" }.Select(name => NetworkSceneManager.IsScenePathOrNameEqual(game.World.ActiveScene, name))
        );
    }
}
