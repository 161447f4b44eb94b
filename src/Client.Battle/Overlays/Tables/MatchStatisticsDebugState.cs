using Engine;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Fills the table with two full teams of testers, for working on it without a match.</summary>
public sealed class MatchStatisticsDebugState : Component
{
    private const int Testers = 12;

    private MatchStatisticUpdater? _updater;

    /// <summary>The table is seen as the first tester sees it.</summary>
    public void Fill(IMatchStatisticWindow window)
    {
        var state = new GameState(new GameState.GameStatePools());
        state.RuleBook = new Tharn.Common.RuleBook.TableSet(state.Pools.RuleBook);
        state.RuleBook.CreateEntity(SingletonUtils.EntityId).AddMatch();
        state.WorldState.CreateEntity(SingletonUtils.EntityId).AddMatch().StateId = MatchState.Combat;
        const uint first = SingletonUtils.EntityId + 1;
        for (var index = 0u; index < Testers; index++)
        {
            var tester = state.WorldState.CreateEntity(first + index);
            tester.AddClient($"{index}", $"Tester_{index}", "TestDevice");
            tester.AddTeamRef(index < Testers / 2 ? 2u : 1u);
        }

        _updater = new MatchStatisticUpdater(window, state, first);
        _updater.Update(state, first);
    }

    protected override void OnDestroyed() => _updater?.Dispose();
}
