using System.Reflection;

namespace Engine;

/// <summary>
/// Finds classes by the names that content files use: the short name, or with as much of the namespace as tells two apart.
/// </summary>
public sealed class TypeCatalog
{
    private readonly Dictionary<string, List<Type>> _byShortName = new(StringComparer.Ordinal);
    private readonly HashSet<Assembly> _assemblies = [];

    /// <summary>The platform's own classes are always known.</summary>
    public TypeCatalog(params ReadOnlySpan<Assembly> assemblies)
    {
        Add(typeof(TypeCatalog).Assembly);
        foreach (var assembly in assemblies) Add(assembly);
    }

    /// <summary>All that it looks in, the platform's own among them.</summary>
    public IReadOnlyCollection<Assembly> Assemblies => _assemblies;

    public IEnumerable<Type> All => _byShortName.Values.SelectMany(types => types);

    public void Add(Assembly assembly)
    {
        if (!_assemblies.Add(assembly)) return;
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.IsInterface || type.IsGenericTypeDefinition || type.Name.Contains('<')) continue;
            if (!_byShortName.TryGetValue(type.Name, out var types)) _byShortName[type.Name] = types = [];
            types.Add(type);
        }
    }

    /// <summary>The class of that name that fits the wanted type; otherwise null and what is wrong.</summary>
    public Type? Find(string name, Type wanted, out string problem)
    {
        problem = "";
        var shortName = name[(name.LastIndexOf('.') + 1)..];
        var named = _byShortName.GetValueOrDefault(shortName, []).FindAll(type => name.Length == shortName.Length || HasName(type, name));
        var fitting = named.FindAll(wanted.IsAssignableFrom);
        if (fitting.Count == 1) return fitting[0];
        if (fitting.Count > 1)
        {
            problem = $"\"{name}\" can be {string.Join(" or ", fitting.Select(FullName))}; write one of these names";
        }
        else if (named.Count > 0)
        {
            problem = $"{FullName(named[0])} is no {wanted.Name}";
        }
        else
        {
            problem = $"there is no class \"{name}\""
                + Spelling.Suggest(name, All.Where(wanted.IsAssignableFrom).Select(type => type.Name));
        }
        return null;
    }

    private static string FullName(Type type) => type.FullName!.Replace('+', '.');

    private static bool HasName(Type type, string name)
    {
        var full = FullName(type);
        return full.EndsWith(name, StringComparison.Ordinal) && (full.Length == name.Length || full[^(name.Length + 1)] == '.');
    }
}
