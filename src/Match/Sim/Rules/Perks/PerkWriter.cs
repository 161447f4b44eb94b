using Nexarch.Domain.Model.Bundles;
using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Rules;

/// <summary>
/// What the recipes of perks and gems are written with: numbers from the perk's and the gem's attributes, effects, and the triggers that
/// set the effects off.
/// </summary>
internal sealed class PerkWriter(
    TableSet ruleBook,
    uint avatarId,
    Entity member,
    IReadonlyBundle? perkMeta,
    IReadonlyBundle? gemMeta,
    IReadonlyBundle defaults,
    bool isEndless)
{
    private const string PerkDurationId = "parameters/PerkEffectDuration";
    private const string GemDurationId = "parameters/GemEffectDuration";

    public TableSet RuleBook => ruleBook;

    public Entity Member => member;

    /// <summary>Ticks of the effect; -1 for endless.</summary>
    public int PerkDuration => isEndless ? -1 : Ticks(Both(PerkDurationId, 5));

    public int GemDuration => isEndless ? -1 : Ticks(Both(GemDurationId, 5));

    public static int Ticks(float seconds) => TimeUtils.GetTimeInTicks(seconds);

    /// <summary>To the nearest whole number, halves to the even one.</summary>
    public static int Whole(float number) => (int)MathF.Round(number, MidpointRounding.ToEven);

    /// <summary>A number of the perk's attributes.</summary>
    public float Perk(string key, float otherwise) => ExtractWithMetaCheck(key, true, false, otherwise);

    /// <summary>A number of the gem's attributes.</summary>
    public float Gem(string key, float otherwise) => ExtractWithMetaCheck(key, false, true, otherwise);

    /// <summary>The gem's number comes before the perk's.</summary>
    public float Both(string key, float otherwise) => ExtractWithMetaCheck(key, true, true, otherwise);

    public int DamageType(string id) => RuleBookUtils.FindDamageTypeIndex(ruleBook, id);

    public EffectBuilder Effect(EffectType type, int durationTicks) =>
        new EffectBuilder(type, ruleBook, null).SetOwner(avatarId, member.Id).SetDurationTicks(durationTicks);

    /// <summary>The effect sets in on the creature itself whenever the trigger fires.</summary>
    public void On(MultiTable<DropTeamEffectTrigger> triggers, EffectBuilder effect) =>
        triggers.Insert(member.Id).Add().EffectRulesId = effect.Entity.Id;

    /// <summary>The effect sets in whenever the weapon hits.</summary>
    public DropTeamOnHitEffectTrigger OnWeaponHit(HitTargetType hitTarget, EffectTargetType effectTarget, EffectBuilder effect)
    {
        var trigger = member.AddWeaponHitTriggers().Add();
        trigger.EffectTargetType = effectTarget;
        trigger.HitTargetType = hitTarget;
        trigger.EffectRulesId = effect.Entity.Id;
        return trigger;
    }

    /// <summary>The effect sets in when the creature's first ability enters the stage. A creature without abilities goes without.</summary>
    public void OnAbilityStage(AbilityStage stage, EffectType type, Func<AbilityRules, int> durationTicks, Func<float> value)
    {
        if (FindMainAbility() is not { } ability) return;
        var trigger = ability.AddAbilityStageTriggers().Add();
        trigger.AbilityStage = stage;
        trigger.EffectRulesId = Effect(type, durationTicks(ability.AbilityRules!)).Constant.SetValue(value()).Entity.Id;
    }

    private Entity? FindMainAbility()
    {
        foreach (var (id, ability) in ruleBook.AbilityRules)
        {
            if (ability.DropTeamMemberId == member.Id) return ruleBook[id];
        }

        return null;
    }

    private float ExtractWithMetaCheck(string key, bool trySearchPerk, bool trySearchGem, float defaultValue)
    {
        if (trySearchGem && TryExtract(gemMeta, key, out var number)) return number;
        if (trySearchPerk && TryExtract(perkMeta, key, out number)) return number;
        if (perkMeta is not null && gemMeta is not null) Log.Warning("Parameter " + key + " not found in perk or meta catalog");
        return TryExtract(defaults, key, out number) ? number : defaultValue;
    }

    private static bool TryExtract(IReadonlyBundle? bundle, string key, out float number)
    {
        number = 0;
        if (bundle is null || !bundle.GetOptional(key).TryGetValue(out var value)) return false;
        number = BundleReader.ExtractNumber(value, key);
        return true;
    }
}
