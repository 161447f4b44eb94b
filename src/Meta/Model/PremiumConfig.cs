namespace Tharn.Meta.Model;

/// <summary>What premium is worth.</summary>
/// <param name="PostcombatSoft">The share of a match's soft currency that it pays on top.</param>
public readonly record struct PremiumConfig(double PostcombatSoft);
