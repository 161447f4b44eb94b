using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Persistence;

/// <summary>How a search compares an attribute with a value.</summary>
public enum ComparisonOperator
{
    Equals = 1,
    NotEquals = 2,
    LessThan = 3,
    LessThanOrEquals = 4,
    GreaterThan = 5,
    GreaterThanOrEquals = 6,
}

/// <summary>One condition of a search for players by their attributes.</summary>
public interface IAttributeFilter
{
    BundlePath AttributeName { get; }

    T Accept<T>(IAttributeVisitor<T> visitor);
}

/// <summary>Turns filters into what a storage can search by.</summary>
public interface IAttributeVisitor<out T>
{
    T Visit(IntAttributeFilter filter);

    T Visit(IntRangeAttributeFilter filter);
}

/// <summary>Compares a number with one value.</summary>
public sealed class IntAttributeFilter(BundlePath attr, int value, ComparisonOperator comparisonOperator) : IAttributeFilter
{
    public int Value { get; } = value;

    public ComparisonOperator ComparisonOperator { get; } = comparisonOperator;

    public BundlePath AttributeName { get; } = attr;

    public T Accept<T>(IAttributeVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Looks for a number between two others.</summary>
public sealed class IntRangeAttributeFilter(BundlePath attr, int from, int to) : IAttributeFilter
{
    public int From { get; } = from;

    public int To { get; } = to;

    public BundlePath AttributeName { get; } = attr;

    public T Accept<T>(IAttributeVisitor<T> visitor) => visitor.Visit(this);
}
