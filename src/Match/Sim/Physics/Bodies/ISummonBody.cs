/*
 * Shows a summoned thing's place as read-only; it changes through UpdateBody, which takes it from
 * the game state.
 */
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Common;

public interface ISummonBody : IInteractiveCollider
{
    /// <summary>Shots of its own team pass through.</summary>
    bool IgnoreRaycast { get; }

    ITharnTarget? Target { get; }

    Vector3 Position { get; }

    Quaternion Rotation { get; }

    void UpdateBody(GameState state, uint summonId, Summon summon);
}
