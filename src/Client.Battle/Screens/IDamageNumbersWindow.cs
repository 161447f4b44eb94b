using System.Numerics;
using Client.View;
using Engine;
using Tharn.Common.WorldState;

namespace Client.Battle;

public interface IDamageNumbersWindow : IExtendedWindow
{
    IReadOnlyList<IDamageNumberGroup> DamageGroups { get; }

    /// <summary>The target's group, a new one where it has none.</summary>
    IDamageNumberGroup CreateDamageGroup(uint targetId);

    /// <summary>Lets go of the groups that have ended, and keeps the sums of the others apart.</summary>
    void CleanUpDamageGroups();
}

/// <summary>The numbers over one target that the player damages.</summary>
public interface IDamageNumberGroup
{
    uint TargetId { get; }

    /// <summary>The target's body has given a position; the coarse one of the world state is not needed any more.</summary>
    bool HasAccuratePosition { get; set; }

    /// <summary>Where the target's body was last.</summary>
    Vector3 Center { get; set; }

    bool IsAlive { get; }

    void SetPosition(Vector3 worldPosition, Camera battleCamera);

    void Update();

    void AddDamage(Damage damage, Tharn.Common.RuleBook.DamageType damageType, bool isShield);
}
