namespace Tharn.Meta.Players;

using global::Nexarch.Domain.Model;
using global::Nexarch.Domain.Model.Experiments;
using global::Nexarch.Domain.Model.Players;
using global::Tharn.Meta.Model;
using global::Tharn.Meta.VideoAds;

/// <summary>What the backend knew of a player at one moment, in the terms of the game.</summary>
public sealed class TharnPlayerSnapshot(PlayerSnapshot snapshot, TharnCatalog catalog)
{
    public TharnProfile Profile { get; } = new(snapshot.Profile, catalog);

    public TharnRewardLimit RewardLimit { get; } = new(snapshot, catalog);

    public BattleResultVideoAd BattleResultVideoAd { get; } = new(snapshot.Profile.Attributes, catalog.Raw.Settings);

    public DropTeam DropTeam { get; } = new(snapshot, catalog);

    public ExperimentsSnapshot Experiments => snapshot.Experiments;

    public bool CanAfford(Price price) => snapshot.Wallet[price.Currency] >= price.Amount;
}
