using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Server;

/// <summary>A running match in words, for the management interface.</summary>
internal static class GameDescription
{
    private const string Unknown = "Unknown";

    /// <summary>Ticks between two looks back: as long as the history of damage in a state.</summary>
    private const int DamageLogStep = 10;

    /// <summary>One line for each player.</summary>
    public static void Publish(IGameInstance game, StringBuilder text)
    {
        foreach (var client in game.ClientManager.ConnectedClients)
        {
            var row = game.CurrentGameState.WorldState.Client[client.EntityId];
            text.Append(
                CultureInfo.InvariantCulture,
                $"Client IsAuthenticated: {client.IsAuthenticated}, Id:{client.Id}, Name:{client.Name}, Level: {row?.AccountLevel ?? -1}, ");
            text.Append(CultureInfo.InvariantCulture, $"League: {row?.LeagueGroupId}, Rating: {row?.Rating ?? -1}\n");
        }
    }

    public static JsonObject FullDesc(IGameInstance game) => new()
    {
        ["Id"] = game.Id,
        ["Attributes"] = new JsonObject(game.MmAttributes.Select(
            pair => KeyValuePair.Create(pair.Key.ToString(), (JsonNode?)pair.Value.ToString()))),
        ["Match"] = DescribeMatch(game.CurrentGameState),
        ["Clients"] = new JsonArray([.. DescribeClients(game.CurrentGameState)]),
    };

    public static JsonArray GetDamageLog(IGameInstance game)
    {
        var log = new JsonArray();
        var history = game.History;
        for (var tick = history.LastTick; tick >= history.MinLeftElementIndex; tick -= DamageLogStep)
        {
            if (history.GetValidState(tick) is not { } state) continue;
            var dealt = state.WorldState.OutgoingDamageHistory;
            for (var i = 0; i < dealt.Count; i++)
            {
                foreach (var damage in dealt.ListAt(i))
                {
                    var then = history.GetValidState(damage.Tick);
                    log.Add(new JsonObject
                    {
                        ["Tick"] = damage.Tick,
                        ["Amount"] = damage.Amount,
                        ["HitCount"] = damage.HitCount,
                        ["From"] = state.WorldState.Client[dealt.IdAt(i)]?.Name ?? Unknown,
                        ["To"] = GetPlayerName(then, damage.TargetId),
                        ["PlayerId"] = then?.WorldState.Client[damage.TargetId]?.AccountId ?? Unknown,
                    });
                }
            }
        }

        return log;
    }

    private static string GetPlayerName(GameState? state, uint targetId)
    {
        if (state?.WorldState.Client[targetId]?.Name is { } name) return name;
        return state?.WorldState.CaptureTower[targetId] is { } tower && state.RuleBook.CaptureTower[tower.RulebookId] is { } rules
            ? $"tower_{rules.TowerIndex}"
            : Unknown;
    }

    private static JsonObject DescribeMatch(GameState gs)
    {
        var rules = gs.RuleBook.Match[SingletonUtils.EntityId]!;
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        return new JsonObject
        {
            ["Time"] = gs.Time,
            ["Rules"] = new JsonObject
            {
                ["MaxScore"] = rules.MaxScore,
                ["MaxCombatDurationTicks"] = rules.MaxCombatDurationTicks,
                ["PostCombatDurationTicks"] = rules.PostCombatDurationTicks,
                ["MaxPreCombatDurationTicks"] = rules.MaxPreCombatDurationTicks,
                ["MaxCombatPreparationDurationTicks"] = rules.MaxCombatPreparationDurationTicks,
                ["MinPlayersToStartMatch"] = rules.MinPlayersToStartMatch,
            },
            ["State"] = new JsonObject
            {
                ["StateId"] = match.StateId.ToString(),
                ["StateTimeout"] = match.StateTimeout,
                ["EndReason"] = match.EndReason.ToString(),
                ["WinnerTeamId"] = match.WinnerTeamId,
                ["PointAddingTick"] = match.PointAddingTick,
                ["TokenAddingTick"] = match.TokenAddingTick,
            },
        };
    }

    private static IEnumerable<JsonNode> DescribeClients(GameState gs)
    {
        var world = gs.WorldState;
        foreach (var id in world.Client.Ids.ToArray())
        {
            var client = world.Client[id]!;
            var text = new JsonObject { ["Id"] = client.AccountId, ["Name"] = client.Name };
            if (world.Avatar[id] is { TharnInited: true } avatar && gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is { } tharn)
                text["CurrentTharn"] = $"{tharn.TharnBalancePrefix}_{tharn.TharnGrade}";
            if (world.Health[id] is { } health)
                text["Health"] = string.Create(CultureInfo.InvariantCulture, $"{health.CurrentHealth}/{health.MaxHealth}");
            if (world.TeamRef[id] is { } team) text["Team"] = team.TeamId;
            text["DropTeam"] = new JsonArray([.. DescribeDropTeam(gs, id)]);
            yield return text;
        }
    }

    private static IEnumerable<JsonNode> DescribeDropTeam(GameState gs, uint avatarId)
    {
        foreach (var member in gs.RuleBook.DropTeamMember.Values.ToArray())
        {
            if (member.AvatarId == avatarId)
                yield return new JsonObject { ["Tharn BalancePrefix(Type)-Grade"] = $"{member.TharnBalancePrefix}({member.TharnDbId})" };
        }
    }
}
