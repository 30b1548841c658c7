/*
 * Warns about calls and property reads that wait by thread or wall clock. Check gets each
 * invocation and property reference, builds "Type.Member" from the symbol, and looks it up in a
 * fixed set. It keeps no state between calls, so the callbacks can run in parallel.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Movaria.Engine.Analyzers;

/// <summary>Finds waits that block the main thread, or that ignore the game's pause and the simulated time of tests.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ForeignWaitAnalyzer : DiagnosticAnalyzer
{
    public static readonly DiagnosticDescriptor Rule = new(
        "MOV002",
        "Wait with the game's clock",
        "'{0}' knows neither the game's frames nor its pauses: await the task, or one of the waits in 'Wait'",
        "Movaria",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true
    );

    /// <summary>
    /// Compared as whole "Type.Member" strings, without parameters, so one entry covers every
    /// overload.
    /// </summary>
    private static readonly ImmutableHashSet<string> Refused =
    [
        "Task.Delay",
        "Thread.Sleep",
        "Task.Wait",
        "Task.WaitAll",
        "Task.WaitAny",
        "Task.Result",
    ];

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterOperationAction(Check, OperationKind.Invocation, OperationKind.PropertyReference);
    }

    private static void Check(OperationAnalysisContext context)
    {
        // The cast holds because only these two operation kinds are registered; a third kind needs
        // its own branch.
        ISymbol member = context.Operation is IInvocationOperation invocation
            ? invocation.TargetMethod
            : ((IPropertyReferenceOperation)context.Operation).Property;
        // Name leaves out type arguments, so Result of a Task<int> also gives "Task.Result".
        string name = $"{member.ContainingType.Name}.{member.Name}";
        // The namespace test spares a type of the same name declared elsewhere; the prefix covers
        // both System.Threading and System.Threading.Tasks.
        if (Refused.Contains(name) && member.ContainingNamespace.ToString().StartsWith("System.Threading"))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), name));
    }
}
