using Client.View;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Fills that table, and finds the best players so far.</summary>
public sealed class MatchStatisticUpdater : IDisposable
{
    private readonly IMatchStatisticWindow _window;
    private readonly CollectionUpdater<IPlayerStatisticElement> _collectionUpdater = new(16);
    private readonly StatisticsUpdateImplementer _implementer = new();
    private readonly CombatRanksData _ranks = new();
    private readonly BattleInfoBarUpdater _battleInfoBarUpdater;
    private readonly uint _allyTeamId;

    public MatchStatisticUpdater(IMatchStatisticWindow window, GameState gameState, uint clientId)
    {
        _window = window;
        _battleInfoBarUpdater = new BattleInfoBarUpdater(window.BattleInfoBar, gameState, clientId);
        _allyTeamId = gameState.WorldState.TeamRef[clientId]?.TeamId ?? 0;
    }

    public void Update(GameState gameState, uint clientId)
    {
        _implementer.InjectData(gameState, clientId, _allyTeamId, _window);
        _collectionUpdater.ProcessUpdate(_implementer);
        RefreshCombatRanksData(gameState, clientId, _ranks);
        _window.UpdateCombatRanks(_ranks);
        _window.Update();
        _battleInfoBarUpdater.Update(gameState, clientId, false);
    }

    public void Dispose() => _collectionUpdater.Dispose(_implementer);

    public static void RefreshCombatRanksData(GameState gameState, uint clientId, CombatRanksData objectToFill)
    {
        Reset(objectToFill.TopDamage);
        Reset(objectToFill.BestStreak);
        Reset(objectToFill.TopTowerDamage);
        Reset(objectToFill.TopTowersDestroyed);
        var world = gameState.WorldState;
        if (world.TeamRef[clientId] is not { } own) return;
        var rows = world.AvatarStatisticVolatile;
        for (var row = 0; row < rows.Count; row++)
        {
            var (id, values) = rows.At(row);
            if (world.TeamRef[id] is not { } team || world.AvatarStatistic[id] is not { } deeds
                || world.Client[id] is not { } client)
            {
                continue;
            }

            var (isSelfTeam, isSelf, name) = (team.TeamId == own.TeamId, id == clientId, client.Name ?? "");
            RefreshTopInfo(objectToFill.TopDamage, values.DamageToPlayers, isSelfTeam, isSelf, name);
            RefreshTopInfo(objectToFill.BestStreak, deeds.MaxKillStreak, isSelfTeam, isSelf, name);
            RefreshTopInfo(objectToFill.TopTowerDamage, values.DamageToTowers, isSelfTeam, isSelf, name);
            RefreshTopInfo(objectToFill.TopTowersDestroyed, values.TowersDestroyed, isSelfTeam, isSelf, name);
        }
    }

    /// <summary>The player wins ties; others must be better.</summary>
    public static void RefreshTopInfo(TopInfo info, float newValue, bool isSelfTeam, bool isSelf, string name)
    {
        if (newValue <= 0 || newValue < info.Value || (newValue == info.Value && !isSelf)) return;
        (info.Value, info.Name) = (newValue, name);
        info.Color = isSelf ? PlayerColorType.Local : isSelfTeam ? PlayerColorType.Ally : PlayerColorType.Enemy;
    }

    private static void Reset(TopInfo info) => (info.Value, info.Name) = (0, "");
}
