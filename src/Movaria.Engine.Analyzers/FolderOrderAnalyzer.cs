/*
 * Reports names in C# code whose declaration lies in a folder that the naming file's own folder
 * may not use. At compilation start the order is read from the additional file and shared, with a
 * cache of symbols' folders, by the callbacks of that compilation. Check runs for each simple
 * name, resolves it to a symbol and compares the two folders. Exceptions left unneeded are
 * reported last, once the names have been checked.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using System.IO;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Movaria.Engine.Analyzers;

/// <summary>
/// Keeps the order of a project's folders. It stands in the project's <c>folders.txt</c>: a folder names only those above
/// it. Folders that aren't listed are modes, which name all that are listed but never one another.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FolderOrderAnalyzer : DiagnosticAnalyzer
{
    public const string FileName = "folders.txt";

    public static readonly DiagnosticDescriptor Rule = new(
        "MOV003",
        "Folders have an order",
        "'{0}' may not name '{1}' (here {2}): {3}",
        "Movaria",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    /// <summary>
    /// Carries the CompilationEnd tag because it is reported from an end action: one file alone
    /// can't show that an exception is spare.
    /// </summary>
    public static readonly DiagnosticDescriptor SpareException = new(
        "MOV004",
        "An exception is no longer needed",
        "Nothing needs the exception '{0}' any more: take the line out",
        "Movaria",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true,
        customTags: WellKnownDiagnosticTags.CompilationEnd
    );

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [Rule, SpareException];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // Matches the bare file name, in exact case. Without such a file, or if it can't be
            // read, nothing is registered and the project goes unchecked.
            var file = start.Options.AdditionalFiles.FirstOrDefault(text => Path.GetFileName(text.Path) == FileName);
            if (file?.GetText(start.CancellationToken) is not { } lines)
                return;

            var order = new FolderOrder(file.Path, lines);
            // Lives as long as one compilation, since symbols belong to it. Callbacks run in
            // parallel, hence the concurrent dictionary.
            var folders = new ConcurrentDictionary<ISymbol, string?>(SymbolEqualityComparer.Default);
            start.RegisterSyntaxNodeAction(node => Check(node, order, folders), SyntaxKind.IdentifierName, SyntaxKind.GenericName);
            start.RegisterCompilationEndAction(end =>
            {
                foreach (var (exception, place) in order.SpareExceptions)
                    end.ReportDiagnostic(Diagnostic.Create(SpareException, place, exception));
            });
        });
    }

    private static void Check(SyntaxNodeAnalysisContext context, FolderOrder order, ConcurrentDictionary<ISymbol, string?> folders)
    {
        var name = (SimpleNameSyntax)context.Node;
        // "var" is an identifier in the syntax too and would resolve to the inferred type, which
        // nobody wrote there.
        if (name is IdentifierNameSyntax { IsVar: true } || order.FolderOf(name.SyntaxTree) is not { } here)
            return;

        // The original definition lets List<int> and List<string> share one cache entry. An
        // unresolved name gives null, which the switch below turns into false.
        var symbol = context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol?.OriginalDefinition;
        // Locals, parameters and type parameters don't count. A namespace counts only in a using
        // directive: in "using Movaria.Engine.Bodies;" just "Bodies" is checked, as the parent of
        // the other two names is the inner qualified name.
        bool counts = symbol switch
        {
            INamespaceSymbol => name.Parent is UsingDirectiveSyntax or QualifiedNameSyntax { Parent: UsingDirectiveSyntax },
            INamedTypeSymbol or IMethodSymbol or IPropertySymbol or IFieldSymbol or IEventSymbol => true,
            _ => false,
        };
        // "counts" must come first, as a null symbol can't be a key. A null folder is cached as
        // well, and ends the check.
        if (!counts || folders.GetOrAdd(symbol!, order.FolderOf) is not { } there || order.Allows(here, there))
            return;

        string remedy = order.IsMode(here)
            ? "modes don't know each other; move what both need into a shared folder"
            : $"publish a topic, or let '{there}' bring a part whose interface or base class stands in '{here}' (the order is in {FileName})";
        context.ReportDiagnostic(Diagnostic.Create(Rule, name.GetLocation(), here, there, name.Identifier.Text, remedy));
    }
}
