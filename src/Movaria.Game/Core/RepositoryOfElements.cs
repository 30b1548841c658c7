/*
 * Keeps elements in a list of its own, in the order of arrival, and reaches them by index, by
 * equality or by id. The id is computed from ToString at each search, not stored. The Update
 * overloads meet in ReplaceOrAdd, which appends whatever has no place yet.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Movaria.Game.Core;

/// <summary>Elements in order, found by place or by id. An element's id is its text; of two with the same id the later counts.</summary>
public class Repository<T>(IEnumerable<T>? elements = null) : IEnumerable<T>
{
    private readonly List<T> _elements = [.. elements ?? []];

    public void Add(T element) => _elements.Add(element);

    /// <summary>
    /// Replaces the first equal element, while a search by id takes the last match.
    /// </summary>
    public void Update(T old, T element) => ReplaceOrAdd(_elements.IndexOf(old), element);

    public void Update(string id, T element) => ReplaceOrAdd(GetIndexById(id), element);

    /// <summary>
    /// With three elements, index 1 replaces the second and index 7 appends a fourth. A negative
    /// one throws, because ReplaceOrAdd would take it for "not found" and append.
    /// </summary>
    public void Update(int index, T element)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ReplaceOrAdd(index, element);
    }

    public void Remove(T element) => _elements.Remove(element);

    public void Remove(int index) => _elements.RemoveAt(index);

    /// <summary>
    /// Removes one match at most; an earlier element with the same id is found from then on.
    /// </summary>
    public void Remove(string id)
    {
        if (GetIndexById(id) is >= 0 and var index)
            _elements.RemoveAt(index);
    }

    public T Get(int index) => _elements[index];

    public bool Get(string id, [MaybeNullWhen(false)] out T element)
    {
        int index = GetIndexById(id);
        element = index < 0 ? default : _elements[index];
        return index >= 0;
    }

    /// <summary>A view, not a copy: it shows later changes.</summary>
    public IReadOnlyList<T> GetAll() => _elements.AsReadOnly();

    public int GetSize() => _elements.Count;

    public IEnumerator<T> GetEnumerator() => _elements.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private int GetIndexById(string id) => _elements.FindLastIndex(element => element?.ToString() == id);

    private void ReplaceOrAdd(int index, T element)
    {
        if (index >= 0 && index < _elements.Count)
            _elements[index] = element;
        else
            _elements.Add(element);
    }
}
