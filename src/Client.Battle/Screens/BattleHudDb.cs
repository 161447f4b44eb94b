using Engine;

namespace Client.Battle;

/// <summary>The small pictures of lasting effects.</summary>
public sealed class BattleHudDb : Asset
{
    public BattleHudStatusEffects StatusEffects = new();
}

public sealed class BattleHudStatusEffects
{
    public Sprite? Slow;
    public Sprite? Vulnerability;
    public Sprite? DamageReduceDebuff;
    public Sprite? FlakDefense;
    public Sprite? RocketsDefense;
    public Sprite? DamageResistance;
    public Sprite? Mark;
}
