using Engine;

namespace Client.Battle;

/// <summary>The root of the table that a player holds up during the match.</summary>
public sealed class MatchStatisticWidget : Component
{
    public BattleInfoBarWidget BattleInfoBarWidget = null!;
    public CombatTopRanksWidget CombatTopRanksWidget = null!;
    public CombatStatisticsWidget CombatStatisticsWidget = null!;

    /// <summary>For whoever has come here with the pointer. A player who only holds the key can't press them.</summary>
    public SceneObject Buttons = null!;

    protected override void OnEnabled() => OnUpdate();

    protected override void OnUpdate() => Buttons.Active = !Runtime.Input.WantsMouseCaptured;
}
