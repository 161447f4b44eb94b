using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>A field or property that content may set.</summary>
public sealed class AuthoredMember
{
    private readonly FieldInfo? _field;
    private readonly PropertyInfo? _property;
    private bool? _isRequired;

    internal AuthoredMember(MemberInfo member)
    {
        _field = member as FieldInfo;
        _property = member as PropertyInfo;
        Name = member.Name;
        Type = _field?.FieldType ?? _property!.PropertyType;
        Names = member.GetCustomAttribute<NamesAttribute>()?.Kind;
    }

    public string Name { get; }

    public Type Type { get; }

    /// <summary>What its texts stand for; null where they mean themselves.</summary>
    public Named? Names { get; }

    /// <summary>Code counts on a value, as its declaration says.</summary>
    public bool IsRequired => _isRequired ??= (_field is not null ? new NullabilityInfoContext().Create(_field)
        : new NullabilityInfoContext().Create(_property!)).WriteState == NullabilityState.NotNull;

    public object? Get(object owner) => _field is not null ? _field.GetValue(owner) : _property!.GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (_field is not null) _field.SetValue(owner, value);
        else _property!.SetValue(owner, value);
    }
}

/// <summary>
/// The authored members of a class, inherited ones included: public fields and what carries <see cref="AuthoredAttribute"/>.
/// </summary>
public sealed class AuthoredType
{
    private static readonly ConcurrentDictionary<Type, AuthoredType> Types = new();

    private AuthoredType(Type type)
    {
        const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var chain = new Stack<Type>();
        for (var at = type; at is not null && at != typeof(object) && at != typeof(ValueType); at = at.BaseType) chain.Push(at);
        var members = new List<AuthoredMember>();
        foreach (var level in chain)
        {
            foreach (var field in level.GetFields(Declared))
            {
                var marked = field.IsDefined(typeof(AuthoredAttribute))
                    || (field.IsPublic && !field.IsDefined(typeof(NotAuthoredAttribute)));
                if (marked && !field.IsInitOnly && !typeof(Delegate).IsAssignableFrom(field.FieldType))
                    members.Add(new AuthoredMember(field));
            }

            foreach (var property in level.GetProperties(Declared))
            {
                if (property.IsDefined(typeof(AuthoredAttribute))) members.Add(new AuthoredMember(property));
            }
        }

        Members = members;
    }

    public IReadOnlyList<AuthoredMember> Members { get; }

    public static AuthoredType Of(Type type) => Types.GetOrAdd(type, static key => new AuthoredType(key));

    /// <summary>By its exact name; a public member may also be written with a small first letter.</summary>
    public AuthoredMember? Find(string name)
    {
        // From the end: a class's own field comes before an inherited one of the same name.
        for (var index = Members.Count - 1; index >= 0; index--)
        {
            if (Members[index].Name == name) return Members[index];
        }

        for (var index = Members.Count - 1; index >= 0; index--)
        {
            var member = Members[index];
            if (member.Name.Length == name.Length && char.ToLowerInvariant(member.Name[0]) == name[0]
                && member.Name.AsSpan(1).SequenceEqual(name.AsSpan(1)))
            {
                return member;
            }
        }

        return null;
    }

    /// <summary>Values that belong to their owner and are copied with it, member by member.</summary>
    internal static bool IsRecord(Type type) =>
        !type.IsPrimitive && !type.IsEnum && type != typeof(string) && !typeof(EngineObject).IsAssignableFrom(type)
        && !typeof(IEnumerable).IsAssignableFrom(type) && !typeof(Delegate).IsAssignableFrom(type)
        && (type.IsValueType ? type.Namespace?.StartsWith("System", StringComparison.Ordinal) != true
            : type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes) is not null);
}
