using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>
/// A mark of all that content files can say to a program: the classes that they may name, and what of them they may set. Where two
/// programs have the same mark, each reads the other's files.
/// </summary>
public static class AuthoredWords
{
    public static string MarkOf(TypeCatalog types)
    {
        var known = new HashSet<Type>();
        var waiting = new Stack<Type>(types.All.Where(typeof(EngineObject).IsAssignableFrom));
        while (waiting.TryPop(out var type))
        {
            if (!known.Add(type) || type.IsEnum) continue;
            foreach (var record in AuthoredType.Of(type).Members.SelectMany(member => RecordsIn(member.Type)))
            {
                waiting.Push(record);
                // A file names the class that it means.
                if (record.IsAbstract) types.All.Where(record.IsAssignableFrom).ToList().ForEach(waiting.Push);
            }
        }

        var text = string.Join('\n', known.Select(Describe).Order(StringComparer.Ordinal));
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..16];
    }

    private static IEnumerable<Type> RecordsIn(Type type)
    {
        if (type.HasElementType) return RecordsIn(type.GetElementType()!);
        if (type.IsGenericType) return type.GetGenericArguments().SelectMany(RecordsIn);
        var isOwn = type.Namespace?.StartsWith("System", StringComparison.Ordinal) == false && !typeof(EngineObject).IsAssignableFrom(type);
        return isOwn ? [type] : [];
    }

    private static string Describe(Type type) => $"{type}: " + string.Join(", ", type.IsEnum
        ? type.GetEnumNames().Select(name => $"{name} = {Enum.Format(type, Enum.Parse(type, name), "d")}")
        : AuthoredType.Of(type).Members.Select(member => $"{member.Type} {member.Name}"));
}
