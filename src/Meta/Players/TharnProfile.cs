namespace Tharn.Meta.Players;

using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Profiles;
using global::Tharn.Meta.Model;

/// <summary>Who a player is: name, level, rating and premium.</summary>
public sealed class TharnProfile(ProfileSnapshot profile, TharnCatalog catalog)
{
    public string Name => profile.Name;

    /// <summary>Null where the catalog has no levels.</summary>
    public PlayerLevelProgression? Progression => catalog.PlayerProgression is { } levels
        ? new PlayerLevelProgression(levels, profile.Attributes.GetInt("lvl_actual", 1), profile.Attributes.GetInt("exp", 0))
        : null;

    public int LeagueRating => profile.Attributes.GetInt("league/rating", 0);

    public TharnPremium Premium { get; } =
        new(profile.Attributes.GetOptional("premium/acting_until").TryGetValue(out var until) ? until.AsDateTime() : null);
}

/// <summary>The status for which matches pay more.</summary>
/// <param name="ActingUntil">Null for whoever never had it.</param>
public readonly record struct TharnPremium(DateTimeOffset? ActingUntil)
{
    public bool IsActing(DateTimeOffset now) => ActingUntil >= now;
}
