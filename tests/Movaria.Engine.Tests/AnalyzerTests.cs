using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;
using Movaria.Engine.Analyzers;

namespace Movaria.Engine.Tests;

public sealed class AnalyzerTests
{
    private static readonly MetadataReference[] References =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(Path.PathSeparator)
            .Select(path => MetadataReference.CreateFromFile(path)),
    ];

    [Theory]
    [InlineData("_car?.Honk();", true)]
    [InlineData("if (_car == null) return;", true)]
    [InlineData("if (null != _car) return;", true)]
    [InlineData("if (_car is null) return;", true)]
    [InlineData("if (_car is { } car) car.Honk();", true)]
    [InlineData("if (_byInterface is Car car) car.Honk();", true)]
    [InlineData("if (Property is not null) return;", true)]
    [InlineData("var car = _car ?? Get<Car>();", true)]
    [InlineData("_car ??= Get<Car>();", true)]
    [InlineData("_car.Alive?.Honk();", false)]
    [InlineData("if (_car.IsAlive) _car.Honk();", false)]
    [InlineData("if (_byInterface.Alive is Car car) car.Honk();", false)]
    [InlineData("Get<Car>()?.Honk();", false)]
    [InlineData("if (Object.Parent is { } parent) parent.Destroy();", false)]
    [InlineData("if (_text == null) _car = null;", false)]
    public async Task Null_tests_on_stored_objects_are_refused(string statement, bool isRefused) =>
        Assert.Equal(isRefused ? ["MOV001"] : [], await Check(statement));

    [Theory]
    [InlineData("System.Threading.Thread.Sleep(5);", true)]
    [InlineData("System.Threading.Tasks.Task.Delay(5).Forget();", true)]
    [InlineData("_ = System.Threading.Tasks.Task.Run(() => 5).Result;", true)]
    [InlineData("System.Threading.Tasks.Task.Run(() => 5).Forget();", false)]
    public async Task Waits_that_ignore_the_game_are_refused(string statement, bool isRefused) =>
        Assert.Equal(isRefused ? ["MOV002"] : [], await Check(statement));

    [Theory]
    [InlineData("Saving", "_ = Game.Hud.Part.Shown;", "MOV003")]
    [InlineData("Saving", "_ = new Game.Races.Race();", "MOV003")]
    [InlineData("Lessons", "_ = new Game.Races.Race();", "MOV003")]
    [InlineData("Hud", "_ = Game.Topics.Races.STARTED;", "MOV003")]
    [InlineData("Races", "_ = new Game.Races.Race(); _ = Game.Hud.Part.Shown; _ = Game.Topics.Races.STARTED;")]
    [InlineData("Saving", "_ = new Game.Lessons.Exam();")]
    [InlineData("Hud", "", "MOV004")]
    public async Task Folders_name_only_those_before_them(string folder, string statement, params string[] expected)
    {
        (string Path, string Code)[] files =
        [
            ("Hud/Part.cs", "namespace Game.Hud { public class Part { public static bool Shown; } }"),
            ("Lessons/Exam.cs", "namespace Game.Lessons { public class Exam; }"),
            ("Races/Race.cs", "namespace Game.Races { public class Race; }"),
            ("Races/Topics.cs", "namespace Game { public static partial class Topics { public static class Races { public static int STARTED; } } }"),
            ("Topics.cs", "namespace Game { public static partial class Topics; }"),
            ($"{folder}/Code.cs", $"class Code {{ void Run() {{ {statement} }} }}"),
        ];
        // Every case but the last uses the exception, so that only the last hears that it is spare.
        if (expected is not ["MOV004"])
            files = [.. files, ("Saving/Excused.cs", "class Excused { Game.Lessons.Exam? _exam; }")];
        var compilation = CSharpCompilation.Create(
            "snippet",
            files.Select(file => CSharpSyntaxTree.ParseText(file.Code, path: Path.Combine("/game", file.Path))),
            References,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable)
        );
        var options = new AnalyzerOptions([new FolderList("/game/folders.txt", "Saving\nHud # the instruments\n\nSaving > Lessons")]);
        var found = await compilation.WithAnalyzers([new FolderOrderAnalyzer()], options).GetAnalyzerDiagnosticsAsync();
        Assert.Equal(expected, found.Select(diagnostic => diagnostic.Id).Distinct());
    }

    private sealed class FolderList(string path, string text) : AdditionalText
    {
        public override string Path => path;

        public override SourceText GetText(CancellationToken cancel = default) => SourceText.From(text);
    }

    private static async Task<IEnumerable<string>> Check(string statement)
    {
        string code = $$"""
            #nullable enable
            using Movaria.Engine.Scenes;
            using Movaria.Engine.Threading;
            using Movaria.Engine.Waiting;
            interface IVehicle : IComponent { }
            class Car : Component, IVehicle
            {
                Car? _car; IVehicle? _byInterface; string? _text; Car? Property { get; set; }
                public void Honk() { {{statement}} }
            }
            """;
        var compilation = CSharpCompilation.Create(
            "snippet",
            [CSharpSyntaxTree.ParseText(code)],
            References,
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary)
        );
        Assert.DoesNotContain(compilation.GetDiagnostics(), found => found.Severity == DiagnosticSeverity.Error);

        var found = await compilation.WithAnalyzers([new StaleReferenceAnalyzer(), new ForeignWaitAnalyzer()]).GetAnalyzerDiagnosticsAsync();
        return found.Select(diagnostic => diagnostic.Id);
    }
}
