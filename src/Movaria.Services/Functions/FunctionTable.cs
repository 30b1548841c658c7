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
    /// <param name="begin">Comes before <paramref name="prepare"/>, as a piece of work of its own, and may add to the request.</param>
    /// <param name="prepare">For what takes long and needs no data: done without anyone waiting.</param>
    /// <param name="longest">Bytes of the body.</param>
    /// <param name="isLong">It costs the server much more than other calls.</param>
    /// <param name="onlyReads">It changes nothing, so nobody has to wait for it.</param>
    public void Add<TRequest>(
        string name,
        Func<CallContext, TRequest, object> run,
        Callers callers = Callers.SignedIn,
        Func<CallContext, TRequest, TRequest>? begin = null,
        Func<TRequest, TRequest>? prepare = null,
        int longest = Limits.Body,
        bool isLong = false,
        bool onlyReads = false,
        IRequestDataValidator<TRequest>? validator = null
    )
        where TRequest : class =>
        _functions.Add(
            name,
            new Function(
                callers,
                body =>
                {
                    TRequest request = Json.ReadRequest<TRequest>(body);
                    validator?.Validate(request);
                    return request;
                },
                begin is null ? null : (call, request) => begin(call, (TRequest)request),
                request => prepare is null ? request : prepare((TRequest)request),
                (call, request) => run(call, (TRequest)request),
                longest,
                isLong || prepare is not null,
                onlyReads
            )
        );

    /// <summary>A function of a signed-in user, whose body the client looks at with the same checks.</summary>
    public void Add<TRequest, TValidator>(
        string name,
        Func<CallContext, TRequest, object> run,
        Func<CallContext, TRequest, TRequest>? begin = null,
        Func<TRequest, TRequest>? prepare = null,
        int longest = Limits.Body,
        bool isLong = false,
        bool onlyReads = false
    )
        where TRequest : class
        where TValidator : IRequestDataValidator<TRequest>, new() =>
        Add(name, run, Callers.SignedIn, begin, prepare, longest, isLong, onlyReads, new TValidator());

    public Function Find(string name) =>
        _functions.TryGetValue(name, out Function? function) ? function : throw new CallFailed(CallError.NotFound, "there is no such function");

    public bool IsLong(string name) => _functions.TryGetValue(name, out Function? function) && function.IsLong;
}

internal sealed record Function(
    Callers Callers,
    Func<ReadOnlyMemory<byte>, object> Read,
    Func<CallContext, object, object>? Begin,
    Func<object, object> Prepare,
    Func<CallContext, object, object> Run,
    int Longest,
    bool IsLong,
    bool OnlyReads
);
