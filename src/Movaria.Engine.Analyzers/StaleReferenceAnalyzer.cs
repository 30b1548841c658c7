/*
 * Reports null tests on stored references whose type has the ILifetime interface. That interface
 * is looked up once per compilation and handed to every Check. Check picks the tested operand out
 * of the operation, strips conversions, and reports it if IsStored and HasLifetime both agree.
 * Locals, parameters and method results pass, since only fields and properties with a backing
 * field count as stored.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Movaria.Engine.Analyzers;

/// <summary>
/// A stored scene object may have been destroyed since; it is then not null, so a null test would let it through.
/// This finds such tests on fields and automatic properties, where references grow old.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class StaleReferenceAnalyzer : DiagnosticAnalyzer
{
    public static readonly DiagnosticDescriptor Rule = new(
        "MOV001",
        "A destroyed object is not null",
        "'{0}' may be destroyed, which a null test doesn't see: write '{0}.Alive' or '{0}.IsAlive'",
        "Movaria",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // A compilation that doesn't know the interface can't hold such references, so no
            // operation is watched there.
            if (start.Compilation.GetTypeByMetadataName("Movaria.Engine.Scenes.ILifetime") is not { } lifetime)
                return;

            start.RegisterOperationAction(
                operation => Check(operation, lifetime),
                OperationKind.ConditionalAccess,
                OperationKind.Coalesce,
                OperationKind.CoalesceAssignment,
                OperationKind.IsPattern,
                OperationKind.IsType,
                OperationKind.Binary
            );
        });
    }

    private static void Check(OperationAnalysisContext context, INamedTypeSymbol lifetime)
    {
        // Yields the operand whose null-ness is in question: "_body" for "_body?.Rigid", "_body ??
        // other" and "null != _body" alike. Binary operations without a constant null on either
        // side give null and are dropped below.
        var tested = context.Operation switch
        {
            IConditionalAccessOperation access => access.Operation,
            ICoalesceOperation coalesce => coalesce.Value,
            ICoalesceAssignmentOperation assignment => assignment.Target,
            IIsPatternOperation pattern => pattern.Value,
            IIsTypeOperation type => type.ValueOperand,
            IBinaryOperation binary when IsNull(binary.RightOperand) => binary.LeftOperand,
            IBinaryOperation binary when IsNull(binary.LeftOperand) => binary.RightOperand,
            _ => null,
        };

        // Comparing with null or casting may wrap the reference in conversions, even nested ones.
        // Unless they are peeled off, the field beneath isn't recognised and its type would be
        // that of the conversion.
        while (tested is IConversionOperation conversion)
            tested = conversion.Operand;
        // The syntax is passed as the argument, so the message repeats the expression as written,
        // such as "_zone.Target".
        if (tested?.Type is { } testedType && IsStored(tested) && HasLifetime(testedType, lifetime))
            context.ReportDiagnostic(Diagnostic.Create(Rule, tested.Syntax.GetLocation(), tested.Syntax));
    }

    /// <summary>
    /// HasValue is needed: Value is null as well for an operand that is no constant at all.
    /// </summary>
    private static bool IsNull(IOperation operation) => operation.ConstantValue is { HasValue: true, Value: null };

    /// <summary>
    /// An automatic property is known by its backing field, a member of the same type whose
    /// AssociatedSymbol is the property. A property that computes its result has none and is left
    /// alone.
    /// </summary>
    private static bool IsStored(IOperation operation) =>
        operation switch
        {
            IFieldReferenceOperation => true,
            IPropertyReferenceOperation { Property: var property } => property
                .ContainingType.GetMembers()
                .Any(member => member is IFieldSymbol field && SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property)),
            _ => false,
        };

    /// <summary>
    /// AllInterfaces doesn't contain the type itself, hence the first comparison. A type parameter
    /// is judged by its constraints, recursively: with "where T : U" and "where U : ILifetime", T
    /// counts too.
    /// </summary>
    private static bool HasLifetime(ITypeSymbol type, INamedTypeSymbol lifetime) =>
        SymbolEqualityComparer.Default.Equals(type, lifetime)
        || type.AllInterfaces.Contains(lifetime, SymbolEqualityComparer.Default)
        || (type is ITypeParameterSymbol parameter && parameter.ConstraintTypes.Any(constraint => HasLifetime(constraint, lifetime)));
}
