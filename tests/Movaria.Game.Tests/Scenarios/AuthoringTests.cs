/*
 * Checks three authoring aids: moving a parent's scale and position into its children, reading a
 * prop's place and turn back from a matrix, and running an external bundle tool. A GameHost
 * supplies the world and the log, and a temporary folder holds the bundle and the scripts that
 * play the tool. Finish steps the game until the tool's task is done.
 */
using System.Diagnostics;
using Movaria.Game.Scenarios.Authoring;

namespace Movaria.Game.Tests.Scenarios;

public sealed class AuthoringTests : IDisposable
{
    private static readonly TimeSpan LongestTool = TimeSpan.FromMinutes(1);

    private readonly GameHost _game = new();
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("movaria-");

    public void Dispose()
    {
        _game.Dispose();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void AParentHandsItsPlaceAndSizeOn()
    {
        // The parent is moved, turned and scaled, so the children stay in place only if each of
        // these is handed on properly. With the scale passed down, the child's local (0.5, 0, 1.5)
        // becomes (1, 0, 3).
        var parent = _game.World.Create("Parent", at: Pose.At(new Vector3(5, 0, 0), new Vector3(0, 90, 0)));
        parent.Transform.LocalScale = new Vector3(2, 1, 2);
        var child = parent.AddChild("Child", at: Pose.At(new Vector3(0.5f, 0, 1.5f)));
        var grandchild = child.AddChild("Grandchild", at: Pose.At(new Vector3(1, 0, 0)));
        // World positions, taken before any change. The grandchild shows whether the scale also
        // reaches the level below.
        var (before, grandchildBefore) = (child.Transform.Position, grandchild.Transform.Position);

        NormalizeTransform.NormalizeScale(parent);
        Assert.Equal(Vector3.One, parent.Transform.LocalScale);
        CheckPlaces();
        NormalizeTransform.NormalizePosition(parent);
        Assert.Equal(Vector3.Zero, parent.Transform.LocalPosition);
        CheckPlaces();

        void CheckPlaces()
        {
            Assert.Equal(0, Vector3.Distance(before, child.Transform.Position), 1e-4f);
            Assert.Equal(0, Vector3.Distance(grandchildBefore, grandchild.Transform.Position), 1e-4f);
        }
    }

    [Fact]
    public void APropComesBackFromItsFileWhereItStood()
    {
        var (place, turn) = (new Vector3(-412.3456f, 1.5f, 88), Quaternion.CreateFromYawPitchRoll(2, 0.3f, 0));
        // System.Numerics applies the left matrix first: scale, then turn, then move. In another
        // order the place would be scaled or turned as well.
        var saved = PosRotAndScale.Of(Matrix4x4.CreateScale(2) * Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(place));
        Assert.Equal(0, Vector3.Distance(place, saved.Position.AsVector3()), 1e-3f);
        // A quaternion and its negative are the same turn, so the dot product may be 1 or -1.
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(turn, saved.Rotation.AsQuaternion())), 1e-3f);
    }

    [Fact]
    public void TheBundleToolGetsEachPathWhole()
    {
        // The tool's stand-in is a shell script.
        if (OperatingSystem.IsWindows())
            return;
        // The blanks and the semicolon would break the path apart if it went through a shell or an
        // unquoted command line.
        string bundle = Path.Combine(_folder.FullName, "my game; rm.aab"),
            tool = Path.Combine(_folder.FullName, "bundle tool");
        File.WriteAllText(bundle, "");
        // The script prints the number of its arguments, the first and the third. A path split at
        // a blank would raise the count above 3.
        WriteProgram(tool, "#!/bin/sh\necho \"$#|$1|$3\"\n");
        List<string> said = [];
        _game.Log.Written += entry => said.Add(entry.Message);

        Assert.True(Finish(new AABInstaller(_game.Log).InstallAAB(bundle, tool)));
        Assert.Contains(said, line => line.EndsWith($"3|build-apks|--output={Path.Combine(_folder.FullName, "my game; rm.apks")}\n"));
        // An empty tool path must end in false, not in an exception.
        Assert.False(Finish(new AABInstaller(_game.Log).InstallAAB(bundle, "")));

        // With exec the sleep takes the place of the shell, so ending the process leaves no
        // sleeping child behind.
        WriteProgram(tool, "#!/bin/sh\nexec sleep 600\n");
        Assert.False(Finish(new AABInstaller(_game.Log) { TimeLimit = TimeSpan.FromSeconds(0.1) }.InstallAAB(bundle, tool)));
        Assert.Contains(said, line => line.Contains("was ended"));
    }

    // Another process writes it. While a test beside this one starts a program, that has a copy of all files that are open
    // here, and Linux runs no file that somebody may still write to.
    private static void WriteProgram(string path, string script)
    {
        File.WriteAllText(path + ".txt", script);
        // install copies the script and makes it executable in one go, and the wait makes sure
        // that the program is complete before it is used.
        Process.Start("install", ["-m", "700", path + ".txt", path]).WaitForExit();
    }

    // The tool runs on the real clock, which the game's is far ahead of.
    private bool Finish(Task<bool> work)
    {
        for (var time = Stopwatch.StartNew(); !work.IsCompleted && time.Elapsed < LongestTool; Thread.Yield())
            _game.Step();
        // Fails here if the time ran out, so the GetResult below can't block. It also rethrows the
        // task's own exception, if there is one.
        Assert.True(work.IsCompleted);
        return work.GetAwaiter().GetResult();
    }
}
