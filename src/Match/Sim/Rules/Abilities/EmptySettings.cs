namespace Tharn.Sim.Rules;

/// <summary>A slot without an ability that does anything.</summary>
public sealed class EmptySettings : AbilitySettings
{
    public override AbilityType Type => AbilityType.None;

    public override AbilityKind Kind => AbilityKind.SingleStage;

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
    }
}
