using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Creates and destroys what creatures summon.</summary>
public interface ISummonBuilder
{
    Entity Create(GameState gs, uint ownerId, uint summonRulesId);

    void Destroy(GameState gs, uint summonId);
}
