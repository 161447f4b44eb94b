using Engine;

namespace Tharn.Content;

/// <summary>What shows a creature's abilities, by stage and ability.</summary>
public sealed class AbilityFxSettings : Asset
{
    public AbilityFx[] Stages = [];

    public AbilityFx? Find(AbilityStage stage, AbilityType type)
    {
        foreach (var fx in Stages)
        {
            if (fx.AbilityStage == stage && fx.AbilityType == type) return fx;
        }

        return null;
    }
}

public sealed class AbilityFx
{
    /// <summary>The template's file name.</summary>
    public string Prefab = "";
    public string BoneName = "";
    public AbilityType AbilityType;
    public AbilityStage AbilityStage;
}

/// <summary>What shows the status effects on a creature.</summary>
public sealed class EffectFxSettings : Asset
{
    public EffectApplicationFx EffectApplicationFx = new();
    public EffectFx[] Effects = [];

    public EffectFx? Find(EffectType type)
    {
        foreach (var fx in Effects)
        {
            if (fx.EffectType == type) return fx;
        }

        return null;
    }
}

public sealed class EffectFx
{
    public string Prefab = "";
    public string BoneName = "";
    public EffectType EffectType;
}

/// <summary>Shown for a moment when any effect sets in.</summary>
public sealed class EffectApplicationFx
{
    public string BoneName = "";
    public string PositivePrefab = "";
    public string NegativePrefab = "";
    public string HealPrefab = "";
}

public sealed class FactionFxSettings : Asset
{
    public FxLink HealthRegen;
    public FxEngineLink ArmorHit;
    public FxLink Rage;
    public FxEngineLink CarapaceHit;
    public FxLink MarkTarget;
    public FxLink MarkSource;
    public FxLink MarkApplication;
    public FxEngineLink ForceProtectionHit;
}

/// <summary>An effect template and where it goes.</summary>
public struct FxLink
{
    public string? PrefabName;
    public string? BoneName;

    public readonly bool IsEmpty => string.IsNullOrWhiteSpace(PrefabName);
}

/// <summary>An effect of the shared effect engine and where it goes.</summary>
public struct FxEngineLink
{
    public int FxId;
    public string? BoneName;
    public float EffectDurationS;
    public bool AttachToBoneTransform;
}
