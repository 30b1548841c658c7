using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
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
