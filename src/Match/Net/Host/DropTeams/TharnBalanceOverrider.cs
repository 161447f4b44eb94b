using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;

namespace Tharn.Net;

/// <summary>Lays the passive perks of a creature's details over its attributes and over those of its abilities.</summary>
public sealed class TharnBalanceOverrider
{
    private readonly List<BundleValueModifier> _tharnModifiers = [];
    private readonly List<BundleValueModifier> _abilityModifiers = [];
    private readonly List<BundleValueModifier> _abilityModifiersBuffer = [];

    /// <summary>The creature as it enters the match; the given one stays as it is.</summary>
    public DropTeamTharn OverrideBalance(DropTeamTharn tharn)
    {
        _tharnModifiers.Clear();
        _abilityModifiers.Clear();
        GatherPerks(tharn.ArmorDetails);
        GatherPerks(tharn.WeaponDetails);
        return tharn with
        {
            Stats = tharn.Stats with { Bundle = OverrideBundle(tharn.Stats.Bundle, _tharnModifiers) },
            Abilities = Array.ConvertAll(tharn.Abilities, OverrideAbility),
        };
    }

    /// <summary>Perks for an ability change the first of that name and are gone then.</summary>
    private DropTeamTharnAbility OverrideAbility(DropTeamTharnAbility ability)
    {
        _abilityModifiersBuffer.Clear();
        for (var i = _abilityModifiers.Count - 1; i >= 0; i--)
        {
            if (!_abilityModifiers[i].IsFor(ability.Name)) continue;
            _abilityModifiersBuffer.Add(_abilityModifiers[i]);
            _abilityModifiers.RemoveAt(i);
        }

        return ability with { Bundle = OverrideBundle(ability.Bundle, _abilityModifiersBuffer) };
    }

    private void GatherPerks(DropTeamTharnDetail[] details)
    {
        foreach (var detail in details)
        {
            foreach (var entry in detail.Bundle ?? ReadonlyBundle.Empty)
            {
                if (BundleValueModifier.TryParse(entry, out var modifier))
                    AddWithMerge(modifier.SheetType == BalanceSheetType.Tharn ? _tharnModifiers : _abilityModifiers, modifier);
            }
        }
    }

    private static void AddWithMerge(List<BundleValueModifier> modifiers, BundleValueModifier modifier)
    {
        for (var i = 0; i < modifiers.Count; i++)
        {
            if (!BundleValueModifier.TryMerge(modifiers[i], modifier, out var merged)) continue;
            modifiers[i] = merged;
            return;
        }

        modifiers.Add(modifier);
    }

    private static IReadonlyBundle? OverrideBundle(IReadonlyBundle? bundle, List<BundleValueModifier> modifiers)
    {
        if (bundle is null || modifiers.Count == 0) return bundle;
        var changed = new Dictionary<BundlePath, BundleValue>(BundlePathComparer.Instance);
        foreach (var modifier in modifiers)
        {
            if (bundle.GetOptional(modifier.TargetPath).TryGetValue(out var value))
            {
                changed[modifier.TargetPath] = modifier.Apply(value);
                continue;
            }

            Log.Error($"Passive perk error. Target parameter was not found in catalog. Path: {modifier.TargetPath}, "
                + $"Sheet: {modifier.ContentName}{modifier.SheetType}");
        }

        return changed.Count == 0 ? bundle : new MergedAttributes(bundle, new ReadonlyBundle(changed, copyOnWrite: false));
    }
}
