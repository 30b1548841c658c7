using System.Buffers.Binary;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;

namespace Movaria.MethodTool;

/// <summary>
/// A list of methods in the form that the precompiler reads ("mibc"): a library in which a method named
/// "AssemblyDictionary" names groups, and each group is a method whose code loads tokens of methods. Where one can't be
/// found, the precompiler leaves out the rest of its group. So each has its own.
/// </summary>
internal static class MethodList
{
    private const string Dictionary = "AssemblyDictionary",
        // The precompiler skips a group unless it knows all libraries in its name.
        GroupName = "System.Private.CoreLib;";

    private const BindingFlags Hidden = BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly string[] NoPartOfTheGame = ["Movaria.Bench", "Movaria.MethodTool", "Movaria.Plays"];

    // .NET's public way from a handle to a method needs the method's type as well, which nobody tells.
    private static readonly Type HandleType = typeof(object).Assembly.GetType("System.RuntimeMethodHandleInternal")!,
        RuntimeType = typeof(object).Assembly.GetType("System.RuntimeType")!;
    private static readonly MethodInfo GetMethodBase = RuntimeType.GetMethod(
        "GetMethodBase",
        Hidden | BindingFlags.Static,
        [RuntimeType, HandleType]
    )!;

    /// <summary>Answers how many there are now. Those that no longer exist go.</summary>
    public static int Add(string file, IReadOnlyList<nint> handles)
    {
        var methods = (File.Exists(file) ? Read(file) : []).Concat(handles.Select(Find)).Where(IsWanted).Distinct().ToList();
        Write(file, methods);
        return methods.Count;
    }

    private static IEnumerable<MethodBase> Read(string file)
    {
        var module = Assembly.Load(File.ReadAllBytes(file)).ManifestModule;
        foreach (var group in module.GetMethods().Where(method => method.Name != Dictionary))
        {
            byte[] code = group.GetMethodBody()!.GetILAsByteArray()!;
            MethodBase? method = null;
            try
            {
                method = module.ResolveMethod(BinaryPrimitives.ReadInt32LittleEndian(code.AsSpan(1)));
            }
            catch (Exception gone) when (gone is TypeLoadException or MissingMethodException or IOException or ArgumentException) { }

            if (method is not null)
                yield return method;
        }
    }

    private static void Write(string file, IEnumerable<MethodBase> methods)
    {
        var library = new PersistedAssemblyBuilder(new AssemblyName("Methods"), typeof(object).Assembly);
        var module = library.DefineDynamicModule("Methods");
        var groups = new List<MethodBuilder>();
        foreach (var method in methods)
        {
            groups.Add(Define($"{groups.Count:x}"));
            int token = method is MethodInfo info ? module.GetMethodMetadataToken(info) : module.GetMethodMetadataToken((ConstructorInfo)method);
            var entry = groups[^1].GetILGenerator();
            entry.Emit(OpCodes.Ldtoken, token);
            entry.Emit(OpCodes.Pop);
            entry.Emit(OpCodes.Ret);
        }

        var dictionary = Define(Dictionary).GetILGenerator();
        foreach (var group in groups)
        {
            dictionary.Emit(OpCodes.Ldstr, GroupName);
            dictionary.Emit(OpCodes.Ldtoken, group);
            dictionary.Emit(OpCodes.Pop);
        }

        dictionary.Emit(OpCodes.Ret);
        module.CreateGlobalFunctions();
        library.Save(file);

        MethodBuilder Define(string name) => module.DefineGlobalMethod(name, MethodAttributes.Public | MethodAttributes.Static, typeof(void), []);
    }

    // Others are compiled with their library, can't be compiled beforehand, or get their code from .NET itself while it runs:
    // without that, comparing two values of an enumeration would leave garbage.
    private static bool IsWanted(MethodBase method) =>
        (method.IsGenericMethod || method.DeclaringType is { IsGenericType: true })
        && method is not ConstructorInfo { IsStatic: true }
        && method.DeclaringType != typeof(RuntimeHelpers)
        && method.CustomAttributes.All(attribute => attribute.AttributeType.Name != "IntrinsicAttribute")
        && Types(method).All(type => !NoPartOfTheGame.Contains(type.Assembly.GetName().Name));

    private static IEnumerable<Type> Types(MethodBase method) =>
        (method.IsGenericMethod ? method.GetGenericArguments() : []).Append(method.DeclaringType!).SelectMany(Parts);

    private static IEnumerable<Type> Parts(Type type) =>
        type.HasElementType ? Parts(type.GetElementType()!) : type.GetGenericArguments().SelectMany(Parts).Append(type);

    private static MethodBase Find(nint handle) =>
        (MethodBase)GetMethodBase.Invoke(null, [null, Activator.CreateInstance(HandleType, Hidden | BindingFlags.Instance, null, [handle], null)])!;
}
