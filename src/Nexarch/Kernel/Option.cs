using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Nexarch.Common;

/// <summary>A value that may be missing; use it in place of null wherever "nothing" is a normal answer.</summary>
public readonly struct Option<T> : IEnumerable<T>, IEquatable<Option<T>>
{
    private readonly T _value;

    public static readonly Option<T> None = default;

    public readonly bool IsExists;

    private Option(T value)
    {
        _value = value;
        IsExists = true;
    }

    public static Option<T> Some(T value) => value is null ? throw new ArgumentNullException() : new Option<T>(value);

    public bool IsEmpty => !IsExists;

    public T Value => IsExists ? _value : throw new InvalidOperationException("Option is empty.");

    public void Just(Action<T> action)
    {
        if (IsExists) action(_value);
    }

    public Option<TResult> Map<TResult>(Func<T, TResult> func) => IsExists ? Option.Some(func(_value)) : default;

    public Option<TResult> FlatMap<TResult>(Func<T, Option<TResult>> func) => IsExists ? func(_value) : default;

    public Option<T> Filter(Func<T, bool> predicate) => IsExists && predicate(_value) ? this : default;

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public T? GetOrElse(T? defaultValue) => IsExists ? _value! : defaultValue;

    public T GetOr(Func<T> defaultValue) => IsExists ? _value : defaultValue();

    public bool TryGetValue([MaybeNullWhen(false)] out T value)
    {
        value = _value;
        return IsExists;
    }

    public T GetOrThrow(Func<Exception> exception) => IsExists ? _value : throw exception();

    /// <summary>Tells whether a value is held and equals the given one.</summary>
    public bool Match(T value) => IsExists && _value!.Equals(value);

    public IEnumerator<T> GetEnumerator()
    {
        if (IsExists) yield return _value;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public bool Equals(Option<T> other) => IsExists ? other.IsExists && _value!.Equals(other._value) : !other.IsExists;

    public override bool Equals(object? obj) => obj is Option<T> other && Equals(other);

    public override int GetHashCode() => IsExists ? _value!.GetHashCode() : 0;

    public override string ToString() => IsExists ? $"Some({_value})" : "None()";

    public static implicit operator Option<T>(OptionToNone? ignore) => default;
}

/// <summary>What <see cref="Option.None()"/> returns: it converts to the empty option of any type.</summary>
public sealed class OptionToNone
{
    public static readonly OptionToNone Instance = new();

    private OptionToNone()
    {
    }
}

/// <summary>Makes options, and turns values that may be null into options where they enter the framework.</summary>
public static class Option
{
    public static OptionToNone None() => OptionToNone.Instance;

    public static Option<T> None<T>() => default;

    public static Option<T> Some<T>(T value) => Option<T>.Some(value);

    public static Option<T> AsOption<T>(this T? value) => value is null ? default : Option<T>.Some(value);

    public static Option<T> AsOption<T>(this T? value) where T : struct => value is { } held ? Option<T>.Some(held) : default;

    /// <summary>The held values in order, without the empty options; evaluated anew at each iteration.</summary>
    public static IEnumerable<T> Flat<T>(this IEnumerable<Option<T>> collection) =>
        collection.Where(option => option.IsExists).Select(option => option.Value);
}
