namespace Tharn.Meta.Model;

/// <summary>One kind of damage and what it may do: which perks and effects it feeds, and how its numbers are shown.</summary>
public readonly record struct DamageTypeSettings
{
    public string Id { get; init; }

    /// <summary>The position in the collection, by which match data name the damage type.</summary>
    public int Index { get; init; }

    public bool UseLargeDamageNumbers { get; init; }

    public bool FlickerWithCrosshair { get; init; }

    public bool ShowIncomingDamageDirection { get; init; }

    public bool IsAimAssistTrigger { get; init; }

    public bool SupportsCriticalHit { get; init; }

    public bool SupportsWeaponStacks { get; init; }

    public bool SupportsDamageStackingPerk { get; init; }

    public bool SupportsTeslaSplitDamagePerk { get; init; }

    public bool SupportsWeaponLifeSteal { get; init; }

    public bool SupportsAbilityLifeSteal { get; init; }

    public bool IsWeaponDamage { get; init; }

    public bool IsAbilityDamage { get; init; }

    public bool IsDotDamage { get; init; }
}

/// <summary>The damage types of a catalog. An unknown one counts as the first.</summary>
public sealed class DamageTypeCollection
{
    private readonly DamageTypeSettings[] _types;

    /// <summary>The order gives the indices.</summary>
    public DamageTypeCollection(params IEnumerable<DamageTypeSettings> types) =>
        _types = [.. types.Select((type, index) => type with { Index = index })];

    public int Count => _types.Length;

    public ref readonly DamageTypeSettings this[int damageTypeIndex] => ref _types[damageTypeIndex < _types.Length ? damageTypeIndex : 0];

    public ref readonly DamageTypeSettings FindById(string id)
    {
        var index = Array.FindIndex(_types, type => type.Id == id);
        return ref _types[Math.Max(index, 0)];
    }
}
