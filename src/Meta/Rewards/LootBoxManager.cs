namespace Tharn.Meta;

/// <summary>Opens loot boxes of the catalog for a player, and lets quests and analytics know.</summary>
public sealed class LootBoxManager(TharnInventory inventory, WalletUnion wallet, ITharnCatalog catalog)
{
    /// <param name="removeJokers">An earlier joker is gone once another box is opened.</param>
    public LootBoxUnionOpeningResult Open(
        LootBoxId id, ITharnAnalytics analytics, IQuestCounters questCounters, bool removeJokers, TharnAnalyticsTransaction? transaction)
    {
        if (removeJokers) RemoveJokers();

        var result = inventory.BackedInventory.OpenLootBox(id, wallet, null, null, null);
        questCounters.Add(QuestCounters.OpenLootBoxCounterName(id), 1);
        foreach (var money in result.Money) analytics.TrackIncome(money, transaction);

        foreach (var item in result.Items)
        {
            if (inventory.Adopt(item) is { } resource) analytics.TrackIncome(resource, transaction);
        }

        return result;
    }

    public void RemoveJokers()
    {
        foreach (var joker in inventory.BackedInventory.FindAllItems().Where(item => Joker.IsJoker(catalog, item)).ToList())
            inventory.BackedInventory.WithdrawItem(joker.Id);
    }
}
