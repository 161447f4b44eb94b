using Nexarch.Domain.Model.Bundles;
using Tharn.Common;

namespace Tharn.Meta.Model;

/// <summary>What a kind of creature is at one level.</summary>
public sealed class TharnBalance
{
    public required int Level { get; init; }

    public required int Grade { get; init; }

    public required int Power { get; init; }

    public required TharnSize Size { get; init; }

    /// <summary>All attributes of the level, those that every level shares among them.</summary>
    public required IReadonlyBundle Attributes { get; init; }
}
