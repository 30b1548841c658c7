using System.Text.Json.Nodes;
using Movaria.Services.Requests;

namespace Movaria.Services.Functions;

/// <summary>Who may call a function.</summary>
internal enum Callers
{
    SignedIn,
    Anyone,
}

/// <summary>All that the back end can do, by name.</summary>
internal sealed class FunctionTable
{
    private readonly Dictionary<string, Function> _functions = [];

    public IReadOnlyCollection<string> Names => _functions.Keys;

    /// <param name="run">Gets what was sent in a type of its own and answers with one. Others wait until it is done.</param>
    /// <param name="check">Comes before <paramref name="prepare"/>, as a piece of work of its own.</param>
    /// <param name="prepare">For what takes long and needs no data: done without anyone waiting.</param>
    /// <param name="longest">Bytes of the body.</param>
    public void Add<TRequest>(
        string name,
        Func<CallContext, TRequest, object> run,
        Callers callers = Callers.SignedIn,
        Action<CallContext, TRequest>? check = null,
        Func<TRequest, TRequest>? prepare = null,
        int longest = Limits.Body
    )
        where TRequest : class =>
        _functions.Add(
            name,
            new Function(
                callers,
                Json.Read<TRequest>,
                check is null ? null : (call, request) => check(call, (TRequest)request),
                request => prepare is null ? request : prepare((TRequest)request),
                (call, request) => run(call, (TRequest)request),
                longest
            )
        );

    /// <summary>A function of a signed-in user, whose body the client looks at with the same checks.</summary>
    public void Add<TRequest, TValidator>(string name, Func<CallContext, TRequest, object> run, int longest = Limits.Body)
        where TRequest : class
        where TValidator : IRequestDataValidator<TRequest>, new()
    {
        var validator = new TValidator();
        Add<TRequest>(
            name,
            (call, request) =>
            {
                validator.Validate(request);
                return run(call, request);
            },
            longest: longest
        );
    }

    public Function Find(string name) =>
        _functions.TryGetValue(name, out Function? function) ? function : throw new CallFailed(CallError.NotFound, "there is no such function");
}

internal sealed record Function(
    Callers Callers,
    Func<JsonNode?, object> Read,
    Action<CallContext, object>? Check,
    Func<object, object> Prepare,
    Func<CallContext, object, object> Run,
    int Longest
);
