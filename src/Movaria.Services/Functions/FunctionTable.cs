using System.Text.Json.Nodes;

namespace Movaria.Services.Functions;

/// <summary>Who may call a function.</summary>
public enum Callers
{
    SignedIn,
    Anyone,
}

/// <summary>All that the back end can do, by name.</summary>
public sealed class FunctionTable
{
    private readonly Dictionary<string, Function> _functions = [];

    /// <param name="run">Gets what was sent in a type of its own and answers with one. Others wait until it is done.</param>
    /// <param name="prepare">For what takes long and needs no data: done before, without anyone waiting.</param>
    public void Add<TRequest>(
        string name,
        Func<CallContext, TRequest, object> run,
        Callers callers = Callers.SignedIn,
        Func<TRequest, TRequest>? prepare = null
    )
        where TRequest : class =>
        _functions.Add(
            name,
            new Function(
                callers,
                body =>
                {
                    TRequest request = Json.Read<TRequest>(body);
                    return prepare is null ? request : prepare(request);
                },
                (call, request) => run(call, (TRequest)request)
            )
        );

    internal Function Find(string name) =>
        _functions.TryGetValue(name, out Function? function) ? function : throw new CallFailed(CallError.NotFound, $"no function {name}");
}

internal sealed record Function(Callers Callers, Func<JsonNode?, object> Read, Func<CallContext, object, object> Run);
