using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Lets the player look through the bush that he hides in.</summary>
public sealed class BushStateUpdater(Map map, uint clientId)
{
    public void PostUpdate(GameState state)
    {
        var own = state.WorldState.InBush[clientId]?.BushIndex ?? -1;
        for (var index = 0; index < map.Bushes.Length; index++) map.Bushes[index].SetTransparent(index == own);
    }
}
