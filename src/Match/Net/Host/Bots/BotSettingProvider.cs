using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Rules;

namespace Tharn.Net.Bots;

/// <summary>
/// Settings of the bots of one match, by the catalog: what their creature is good at, and how the line-up wants them to play.
/// </summary>
public sealed class BotSettingProvider : IBotSettingProvider
{
    private const string FallbackName = "behaviour_fallback";
    private static readonly BotBehaviourStrategy Fallback = new();
    private static readonly Traits Unknown = new(3, 10, false);
    private readonly IReadOnlyDictionary<string, BotBehaviourStrategy> _strategies;
    private readonly Dictionary<string, Traits> _traits;

    public BotSettingProvider(TharnCatalog catalog)
    {
        _strategies = catalog.BotBehaviourStrategies;
        _traits = catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix).ToDictionary(tharn => tharn.BalancePrefix.ToString(), Read);
    }

    public bool ForceKillUsed { get; set; }

    public float TowerCaptureZoneRadius => 10;

    public float TowerRadius => 7;

    public float NextPointDistance(uint clientId, GameState state) => FindTraits(clientId, state).NextPointDistance;

    public float FollowOffset(string balancePrefix) => _traits.GetValueOrDefault(balancePrefix, Unknown).FollowOffset;

    public bool IsSniper(uint clientId, GameState state) => FindTraits(clientId, state).IsSniper;

    public DecisionsWeight GetWeights(uint clientId, GameState state)
    {
        // Only a bot with a strategy of its own has preferences; the fallback is about aiming.
        var strategy = _strategies.GetValueOrDefault(FindMember(clientId, state)?.BotBehaviour ?? "") ?? Fallback;
        return new DecisionsWeight(strategy.CaptureWeight, strategy.AttackWeight, strategy.PatrolWeight);
    }

    public BotBehaviourStrategy GetCurrentStrategy(uint clientId, GameState state) =>
        _strategies.GetValueOrDefault(FindMember(clientId, state)?.BotBehaviour ?? "")
        ?? _strategies.GetValueOrDefault(FallbackName) ?? Fallback;

    private static Common.RuleBook.DropTeamMember? FindMember(uint clientId, GameState state) =>
        state.RuleBook.DropTeamMember[state.WorldState.Avatar[clientId]?.SelectedDropTeamMemberId ?? 0];

    private Traits FindTraits(uint clientId, GameState state) =>
        _traits.GetValueOrDefault(FindMember(clientId, state)?.TharnBalancePrefix ?? "", Unknown);

    private static Traits Read(TharnBlueprint tharn)
    {
        var attributes = tharn.InitialBalance.Attributes;
        return new Traits(
            BundleReader.ExtractNumber(attributes, "next_point_distance", Unknown.NextPointDistance, isOptional: true),
            BundleReader.ExtractNumber(attributes, "bot_follow_offset", Unknown.FollowOffset),
            BundleReader.ExtractBool(attributes, "is_sniper", Unknown.IsSniper, isOptional: true));
    }

    /// <summary>What bots should know of a creature that they play.</summary>
    private readonly record struct Traits(float NextPointDistance, float FollowOffset, bool IsSniper);
}
