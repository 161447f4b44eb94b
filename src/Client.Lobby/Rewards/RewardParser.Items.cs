using Client.Screens;
using Nexarch.Domain.Model.Items;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <content>Creatures and what they carry.</content>
public static partial class RewardParser
{
    /// <summary>The level at which a creature can have something, by what opens it; 1 where its level does not matter.</summary>
    public static int GeTharnUnlockLevel<T>(IReadOnlyList<IUnlockStrategy<T>>? strategies) where T : Entity<T> =>
        strategies?.OfType<TharnLevelUnlockStrategy<T>>().LastOrDefault()?.RequiredTharnLevel ?? 1;

    /// <summary>One in the team before one that is not, then the higher level. Null when the player has none of them.</summary>
    public static TharnViewModel? GetStrongestTharnCopy(IPlayerInventoryViewModel inventory, TharnBalancePrefix prefix) =>
        inventory.AllTharnInBag.Where(tharn => tharn.Id.ShopId == prefix.Value).MaxBy(tharn => (tharn.IsEquipped, tharn.Level));

    public static BaseRewardContent? TharnBought(TharnBalancePrefix prefix, IMetaData metaData)
    {
        if (!metaData.Catalog.Tharns.Find(prefix).TryGetValue(out var blueprint)) return null;
        var reward = TharnRewardContent.Create(blueprint);
        reward.IsTharnBought = true;
        return reward;
    }

    public static TharnRewardContent CreateTharnReward(TharnBlueprint blueprint, bool isBuyUnlock)
    {
        var reward = TharnRewardContent.Create(blueprint);
        reward.IsBuyUnlock = isBuyUnlock;
        return reward;
    }

    /// <param name="weaponDetailId">0 for one that the player does not have.</param>
    public static BaseRewardContent? CreateWeaponDetailReward(
        TharnPlayerSnapshot player, int tharnItemId, string weaponBlueprintId, bool isBought, int weaponDetailId) =>
        CreateDetailReward(
            player, tharnItemId, "Weapon", weaponBlueprintId, tharn => tharn.WeaponSlots,
            (tharn, detail) => WeaponDetailRewardContent.Create(player, tharn, detail, isBought, weaponDetailId));

    /// <param name="armorDetailId">0 for one that the player does not have.</param>
    public static BaseRewardContent? CreateArmorDetailReward(
        TharnPlayerSnapshot player, int tharnItemId, string armorBlueprintId, bool isBought, int armorDetailId) =>
        CreateDetailReward(
            player, tharnItemId, "Armor", armorBlueprintId, tharn => tharn.ArmorSlots,
            (tharn, detail) => ArmorDetailRewardContent.Create(player, tharn, detail, isBought, armorDetailId));

    public static BaseRewardContent? CreateAbilityReward(TharnPlayerSnapshot player, int tharnItemId, string abilityType)
    {
        if (FindTharn(player, tharnItemId) is not { } tharn) return null;
        if (tharn.Abilities.FirstOrDefault(one => one.Type.Value == abilityType) is not { } ability)
        {
            Log.Error($"Ability with type {abilityType} was not found in {tharn.BalancePrefix} tharn!");
            return null;
        }

        var (entry, installed) = (ability.Description[tharn], tharn.AbilitySlots.SelectMany(slot => slot.Ability).ToList());
        var reward = AbilityRewardContent.Create(player, tharn, ability, entry, installed.Exists(one => one.Type == ability.Type));
        reward.IsBetter = installed.Select(one => one.Description[tharn].Power).DefaultIfEmpty().Max() < entry.Power;
        reward.SetOwnerTharn(tharn.TharnDbId, true);
        return reward;
    }

    private static Tharn? FindTharn(TharnPlayerSnapshot player, int itemId)
    {
        var tharn = player.Inventory.FindAllTharn().FirstOrDefault(one => one.Id == ItemId.ValueOf(itemId));
        if (tharn is null) Log.Error($"Tharn {itemId} was not found!");
        return tharn;
    }

    private static CommonItemRewardContent? CreateDetailReward<T>(
        TharnPlayerSnapshot player, int tharnItemId, string kind, string blueprintId, Func<Tharn, IReadOnlyList<DetailSlot<T>>> slotsOf,
        Func<Tharn, T, CommonItemRewardContent> create)
        where T : class, IDetailBlueprint
    {
        if (FindTharn(player, tharnItemId) is not { } tharn) return null;
        var slots = slotsOf(tharn);
        if (slots.SelectMany(slot => slot.Blueprint.Details).FirstOrDefault(one => one.BlueprintId.Value == blueprintId) is not { } detail)
        {
            Log.Error($"{kind} detail with blueprint id {blueprintId} was not found in {tharn.BalancePrefix} tharn!");
            return null;
        }

        var reward = create(tharn, detail);
        var installed = slots.SelectMany(slot => slot.TryGetDetail()).Select(one => one.Blueprint.UiPowerMod);
        reward.IsBetter = installed.DefaultIfEmpty().Max() < detail.UiPowerMod;
        reward.SetOwnerTharn(tharn.TharnDbId, true);
        return reward;
    }
}
