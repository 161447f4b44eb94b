namespace Nexarch.Common;

/// <summary>The result of an operation that has none, where a result type is needed.</summary>
public sealed class Unit
{
    public static readonly Unit Instance = new();

    private Unit()
    {
    }
}
