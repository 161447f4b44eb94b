/*
 * Describes a running match as text and JSON. Publish and FullDesc read the current state, with
 * DescribeMatch and DescribeClients supplying the parts of FullDesc. GetDamageLog instead walks
 * back through the states kept in History and lets GetPlayerName resolve the targets. The methods
 * only read the match, and each call builds its answer anew from the state that Tick advances.
 */
using System.Text;
using System.Text.Json.Nodes;
using Tharn.Sim.Systems;

namespace Tharn.Net;

public sealed partial class GameInstance
{
    /// <summary>
    /// Ticks between two states that the damage log reads; at 0.05 s a tick, 10 ticks are half a
    /// second.
    /// </summary>
    private const int DamageLogStep = 10;

    public void Publish(StringBuilder output)
    {
        foreach (var client in ClientManager.ConnectedClients)
        {
            // A connected client may have no row in the world yet; level and rating then read -1
            // and the league stays blank.
            var row = CurrentGameState.WorldState.Client[client.EntityId];
            output.Append(
                $"Client IsAuthenticated: {client.IsAuthenticated}, Id:{client.Id}, Name:{client.Name}, Level: {row?.AccountLevel ?? -1}, "
                    +
                $"League: {row?.LeagueGroupId}, Rating: {row?.Rating ?? -1}\n");
        }
    }

    public JsonObject FullDesc()
    {
        var attributes = new JsonObject();
        foreach (var (path, value) in MmAttributes) attributes[path.Value] = value.ToString();
        return new JsonObject { ["Id"] = Id, ["Attributes"] = attributes, ["Match"] = DescribeMatch(), ["Clients"] = DescribeClients() };
    }

    public JsonArray GetDamageLog()
    {
        var log = new JsonArray();
        // Walks from the newest state to the oldest kept: with a last tick of 100 it reads 100,
        // 90, 80 and so on. A tick without a valid state is skipped and does not end the walk.
        for (var tick = History.LastTick; tick >= History.MinLeftElementIndex; tick -= DamageLogStep)
        {
            if (History.GetValidState(tick) is not { } state) continue;
            var histories = state.WorldState.OutgoingDamageHistory;
            for (var i = 0; i < histories.Count; i++)
            {
                var (sourceId, hits) = histories.At(i);
                foreach (var damage in hits)
                {
                    // The source's name comes from the state being read, but the target's name and
                    // account come from the state at the tick of the hit. Once history has dropped
                    // that tick, the hit is still listed with an Unknown target.
                    log.Add(new JsonObject
                    {
                        ["Tick"] = damage.Tick,
                        ["Amount"] = damage.Amount,
                        ["HitCount"] = damage.HitCount,
                        ["From"] = state.WorldState.Client[sourceId]?.Name ?? "Unknown",
                        ["To"] = GetPlayerName(damage.Tick, damage.TargetId),
                        ["PlayerId"] = History.GetValidState(damage.Tick)?.WorldState.Client[damage.TargetId]?.AccountId ?? "Unknown",
                    });
                }
            }
        }

        return log;
    }

    private string GetPlayerName(int tick, uint targetId)
    {
        if (History.GetValidState(tick) is not { } state) return "Unknown";
        if (state.WorldState.Client[targetId] is { } client) return client.Name ?? "";
        // Reached only when the target is no player. The rule book gives the tower its number, so
        // TowerIndex 2 reads tower_2.
        return state.WorldState.CaptureTower[targetId] is { } tower
            ? "tower_" + state.RuleBook.CaptureTower[tower.RulebookId]!.TowerIndex
            : "Unknown";
    }

    private JsonObject DescribeMatch()
    {
        // Both singleton rows must exist; the builder creates them before it makes the
        // GameInstance. The JSON keys below come from nameof, so renaming a property also renames
        // its key for whoever reads the output.
        var rules = CurrentGameState.RuleBook.Match[SingletonUtils.EntityId]!;
        var match = CurrentGameState.WorldState.Match[SingletonUtils.EntityId]!;
        return new JsonObject
        {
            ["Time"] = CurrentGameState.Time,
            ["Rules"] = new JsonObject
            {
                [nameof(rules.MaxScore)] = rules.MaxScore,
                [nameof(rules.MaxCombatDurationTicks)] = rules.MaxCombatDurationTicks,
                [nameof(rules.PostCombatDurationTicks)] = rules.PostCombatDurationTicks,
                [nameof(rules.MaxPreCombatDurationTicks)] = rules.MaxPreCombatDurationTicks,
                [nameof(rules.MaxCombatPreparationDurationTicks)] = rules.MaxCombatPreparationDurationTicks,
                [nameof(rules.MinPlayersToStartMatch)] = rules.MinPlayersToStartMatch,
            },
            ["State"] = new JsonObject
            {
                [nameof(match.StateId)] = match.StateId.ToString(),
                [nameof(match.StateTimeout)] = match.StateTimeout,
                [nameof(match.EndReason)] = match.EndReason.ToString(),
                [nameof(match.WinnerTeamId)] = match.WinnerTeamId,
                [nameof(match.PointAddingTick)] = match.PointAddingTick,
                [nameof(match.TokenAddingTick)] = match.TokenAddingTick,
            },
        };
    }

    private JsonArray DescribeClients()
    {
        var (world, rules) = (CurrentGameState.WorldState, CurrentGameState.RuleBook);
        var clients = new JsonArray();
        foreach (var (id, client) in world.Client)
        {
            var description = new JsonObject { ["Id"] = client.AccountId, ["Name"] = client.Name };
            // Needs an inited creature and a rule book entry for the selected member. Otherwise
            // the key is absent, not null, and the same holds for health and team below.
            if (world.Avatar[id] is { TharnInited: true } avatar && rules.DropTeamMember[avatar.SelectedDropTeamMemberId] is { } current)
                description["CurrentTharn"] = $"{current.TharnBalancePrefix}_{current.TharnGrade}";
            if (world.Health[id] is { } health) description["Health"] = $"{health.CurrentHealth}/{health.MaxHealth}";
            if (world.TeamRef[id] is { } team) description["Team"] = team.TeamId;

            var dropTeam = new JsonArray();
            foreach (var member in rules.DropTeamMember.Values)
            {
                if (member.AvatarId == id)
                    dropTeam.Add(new JsonObject { ["Tharn BalancePrefix(Type)-Grade"] = $"{member.TharnBalancePrefix}({member.TharnDbId})" });
            }

            description["DropTeam"] = dropTeam;
            clients.Add(description);
        }

        return clients;
    }
}
