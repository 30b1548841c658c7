using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Movaria.Engine.Analyzers;

/// <summary>The shared folders in their order, one a line, and the exceptions to it, as <c>Folder > Folder</c>.</summary>
internal sealed class FolderOrder
{
    private readonly string _root;
    private readonly Dictionary<string, int> _places = [];
    private readonly Dictionary<string, Location> _exceptions = [];
    private readonly ConcurrentDictionary<string, bool> _needed = new();

    public FolderOrder(string path, SourceText text)
    {
        _root = Path.GetDirectoryName(path) + Path.DirectorySeparatorChar;
        foreach (var line in text.Lines)
        {
            string entry = line.ToString().Split('#')[0].Trim();
            if (entry.Contains(">"))
                _exceptions[entry] = Location.Create(path, line.Span, text.Lines.GetLinePositionSpan(line.Span));
            else if (entry.Length > 0)
                _places[entry] = _places.Count;
        }
    }

    public IEnumerable<(string Exception, Location Place)> SpareExceptions =>
        _exceptions.Where(exception => !_needed.ContainsKey(exception.Key)).Select(exception => (exception.Key, exception.Value));

    public bool IsMode(string folder) => !_places.ContainsKey(folder);

    public bool Allows(string here, string there)
    {
        if (here == there || (_places.TryGetValue(there, out int place) && (IsMode(here) || place < _places[here])))
            return true;

        string exception = $"{here} > {there}";
        return _exceptions.ContainsKey(exception) && (_needed[exception] = true);
    }

    /// <summary>The top folder of a file; null outside the project and for files beside the folders.</summary>
    public string? FolderOf(SyntaxTree tree)
    {
        if (!tree.FilePath.StartsWith(_root, StringComparison.Ordinal))
            return null;

        int end = tree.FilePath.IndexOf(Path.DirectorySeparatorChar, _root.Length);
        return end < 0 ? null : tree.FilePath.Substring(_root.Length, end - _root.Length);
    }

    /// <summary>The folder that declares a symbol; null if several do, as with the class that holds all topics.</summary>
    public string? FolderOf(ISymbol symbol)
    {
        var declared = symbol;
        while (declared.DeclaringSyntaxReferences.IsEmpty && declared.ContainingType is { } type)
            declared = type;

        string?[] folders = [.. declared.DeclaringSyntaxReferences.Select(reference => FolderOf(reference.SyntaxTree)).Distinct().Take(2)];
        return folders.Length == 1 ? folders[0] : null;
    }
}
