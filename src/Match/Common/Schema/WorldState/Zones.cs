namespace Tharn.Common.WorldState;

/// <summary>A surface on the map that rises, hurts and sinks again.</summary>
[Add(nameof(RulebookId))]
public sealed partial class DamageZone
{
    public bool FinalState;
    [Live(23, Scale = 10000, Offset = 300f)] public float Height;
    [Live] public bool isActive;
    [Live(16, Bias = 1)] public int NextStateTick = -1;
    [Once(11)] public uint RulebookId;
}

/// <summary>A patch that one of the creature's mines left and that hurts for a while.</summary>
public sealed partial class TemporaryDamageZone
{
    public int DestructionTick;
    public uint DropTeamId;
    [Live(14, Scale = 20, Offset = 300f)] public Vector3 Position;
}

/// <summary>An area that heals its team.</summary>
[Add(nameof(HealPerInterval), nameof(HealIntervalTicks), nameof(IsEnabled))]
public sealed partial class HealingArea
{
    [Live] public int HealIntervalTicks;
    [Live(Scale = 1)] public float HealPerInterval;
    [Live] public bool IsEnabled;
    [Live] public int NextHealTick;
}

/// <summary>How long the creature has been unharmed in a healing area.</summary>
public sealed partial class HealingAreaTimer
{
    [Live] public bool CanHeal;
    [Live] public int HealingStartTick;
    [Live] public int LastHealingAreaCollisionTick;
    [Live] public int TicksToStartHeal;
}
