using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Players;
using Tharn.Meta.Model;
using Tharn.Meta.VideoAds;

namespace Tharn.Meta.Players;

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
