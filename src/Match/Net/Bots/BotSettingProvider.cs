/*
 * Answers the bots' questions about settings by going from a client id to its avatar, from there
 * to the selected drop team member, and then to the creature or behaviour that the member names in
 * the catalog. Where a step finds nothing, a default takes its place. ForceKillUsed is the only
 * value that changes, and all users of one instance share it.
 */
using Tharn.Meta.Model;
using Tharn.Sim;
using Tharn.Sim.Rules;

namespace Tharn.Net.Bots;

/// <summary>Settings of the bots of one match, by the catalog: what their creature is good at, and how the line-up wants them to play.</summary>
public sealed class BotSettingProvider(TharnCatalog catalog) : IBotSettingProvider
{
    private const string FallbackName = "behaviour_fallback";
    private static readonly BotBehaviourStrategy Fallback = new();
    private readonly IReadOnlyDictionary<string, BotBehaviourStrategy> _strategies = catalog.BotBehaviourStrategies;
    /// <summary>
    /// DistinctBy keeps the first creature of each balance prefix, so that several with one prefix
    /// don't make ToDictionary throw.
    /// </summary>
    private readonly Dictionary<string, TharnBlueprint> _tharns =
        catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix).ToDictionary(tharn => tharn.BalancePrefix.ToString());

    public bool ForceKillUsed { get; set; }

    public float TowerCaptureZoneRadius => 10;

    public float TowerRadius => 7;

    /// <summary>
    /// Gives 3 where the member or its creature is not found.
    /// </summary>
    public float NextPointDistance(uint clientId, GameState state) => GetNumber(FindMember(clientId, state)?.TharnBalancePrefix, "next_point_distance", 3);

    public float FollowOffset(string balancePrefix) => GetNumber(balancePrefix, "bot_follow_offset", 10);

    public bool IsSniper(uint clientId, GameState state) =>
        FindTharn(FindMember(clientId, state)?.TharnBalancePrefix) is { } tharn
        && GameDb.ExtractBool(tharn.InitialBalance.Attributes, "is_sniper", false, isOptional: true);

    public DecisionsWeight GetWeights(uint clientId, GameState state)
    {
        // An unknown behaviour goes straight to the built-in strategy, whose three weights are 1,
        // without trying the catalog's fallback entry as GetCurrentStrategy does.
        var strategy = _strategies.GetValueOrDefault(FindMember(clientId, state)?.BotBehaviour ?? "") ?? Fallback;
        return new DecisionsWeight(strategy.CaptureWeight, strategy.AttackWeight, strategy.PatrolWeight);
    }

    /// <summary>
    /// Tries the member's own behaviour, then the catalog's "behaviour_fallback", then the built-in
    /// defaults, so the result is not null.
    /// </summary>
    public BotBehaviourStrategy GetCurrentStrategy(uint clientId, GameState state) =>
        _strategies.GetValueOrDefault(FindMember(clientId, state)?.BotBehaviour ?? "") ?? _strategies.GetValueOrDefault(FallbackName) ?? Fallback;

    /// <summary>
    /// A client without an avatar is looked up as member 0.
    /// </summary>
    private static Common.RuleBook.DropTeamMember? FindMember(uint clientId, GameState state) =>
        state.RuleBook.DropTeamMember[state.WorldState.Avatar[clientId]?.SelectedDropTeamMemberId ?? 0];

    /// <summary>
    /// A null prefix becomes "" because a dictionary lookup throws on a null key.
    /// </summary>
    private TharnBlueprint? FindTharn(string? balancePrefix) => _tharns.GetValueOrDefault(balancePrefix ?? "");

    private float GetNumber(string? balancePrefix, string name, float otherwise) =>
        FindTharn(balancePrefix) is { } tharn
            ? GameDb.ExtractNumber(tharn.InitialBalance.Attributes, name, otherwise, isOptional: true)
            : otherwise;
}
