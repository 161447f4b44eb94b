using Session.Models;

namespace Client.Lobby;

/// <summary>
/// Collects what the player has got in one place of the lobby, until it is shown. Hand it each answer of the backend: it takes the good
/// ones.
/// </summary>
public interface IRewardContainer
{
    /// <summary>The oldest first. Whoever shows one takes it out.</summary>
    Queue<RewardCollection> Rewards { get; }

    /// <param name="metaData">Who has bought.</param>
    /// <param name="response">To the purchase.</param>
    /// <param name="tharn">What was for sale.</param>
    /// <param name="replaced">Who stood where the new one stands now; null for nobody.</param>
    void AddNewTharnReward(IMetaData metaData, MetaResponse response, TharnViewModel tharn, TharnViewModel? replaced);

    /// <summary>All that the creature's new level brings; nothing is shown for a level without anything new.</summary>
    void AddTharnUpgradeRewards(IMetaData metaData, MetaResponse response, TharnViewModel tharn);

    void AddNewWeaponDetailReward(IMetaData metaData, MetaResponse response, WeaponDetailViewModel detail);

    void AddNewArmorDetailReward(IMetaData metaData, MetaResponse response, ArmorDetailViewModel detail);

    void AddNewAbilityReward(IMetaData metaData, MetaResponse response, AbilityViewModel ability);

    void AddDropTeamSlotReward(MetaResponse response, ContentSlotViewModel slot);
}
