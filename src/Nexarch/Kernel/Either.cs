/*
 * Carries one of two values together with a tag that says which. Left and Right, also reached
 * through the implicit conversions, refuse null, so a tagged side holds a real value. The checked
 * properties throw when the other side, or neither, is held.
 */
using System.Diagnostics.CodeAnalysis;

namespace Nexarch.Common;

/// <summary>Which side of an <see cref="Either{TLeft,TRight}"/> holds a value.</summary>
public enum EitherStatus : byte
{
    /// <summary>
    /// Must stay zero: a default struct has all its fields zeroed and has to read as bottom.
    /// </summary>
    IsBottom = 0,
    IsLeft = 1,
    IsRight = 2,
}

/// <summary>Exactly one of two values; the default value holds neither and is called bottom.</summary>
public readonly struct Either<TLeft, TRight>
{
    /// <summary>
    /// The side not held contains only a default, so read it through RightValue or LeftValue, which
    /// check the state.
    /// </summary>
    private readonly TRight _right;
    private readonly TLeft _left;

    public readonly EitherStatus State;

    private Either(TLeft left, TRight right, EitherStatus state)
    {
        _left = left;
        _right = right;
        State = state;
    }

    public static Either<TLeft, TRight> Right(TRight value) => new(default!, Held(value, "right"), EitherStatus.IsRight);

    public static Either<TLeft, TRight> Left(TLeft value) => new(Held(value, "left"), default!, EitherStatus.IsLeft);

    public bool IsRight => State == EitherStatus.IsRight;

    public bool IsLeft => State == EitherStatus.IsLeft;

    public bool IsBottom => State == EitherStatus.IsBottom;

    public TRight RightValue => IsRight ? _right : throw new InvalidOperationException("Either is not right.");

    public TLeft LeftValue => IsLeft ? _left : throw new InvalidOperationException("Either is not left.");

    public override string ToString() => State switch
    {
        EitherStatus.IsBottom => "Bottom",
        EitherStatus.IsRight => $"Right({_right})",
        _ => $"Left({_left})",
    };

    /// <summary>
    /// If both type arguments are the same, the compiler can't choose between the two conversions;
    /// call Left or Right by name.
    /// </summary>
    public static implicit operator Either<TLeft, TRight>(TRight value) => Right(Held(value, nameof(value)));

    public static implicit operator Either<TLeft, TRight>(TLeft value) => Left(Held(value, nameof(value)));

    /// <summary>
    /// Only null is refused: 0 or false is a valid value.
    /// </summary>
    [return: NotNull]
    private static T Held<T>(T value, string argName) => value ?? throw new ArgumentException("Value is null.", argName);
}
