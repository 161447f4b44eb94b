namespace Session.Preferences;

/// <summary>What a player was offered by itself to make of shards: nothing is offered twice, until he has made the creature.</summary>
public interface IShardsAutocraftData
{
    bool HasTharnShown(string tharnBalancePrefix);

    void SetTharnShown(string tharnBalancePrefix);

    bool HasArmorShown(string armorBlueprintId);

    void SetArmorShown(string armorBlueprintId, string tharnBalancePrefix);

    bool HasWeaponDetailShown(string weaponBlueprintId);

    void SetWeaponDetailShown(string weaponBlueprintId, string tharnBalancePrefix);

    bool HasAbilityShown(string abilityType);

    void SetAbilityShown(string abilityType, string tharnBalancePrefix);

    /// <summary>Forgets the creature and all that belongs to it.</summary>
    void ClearTharnData(string tharnBalancePrefix);
}

/// <summary>The stored form of <see cref="IShardsAutocraftData"/>.</summary>
public sealed class ShardsAutocraftData
{
    public List<string> ShownTharns = [];
    public List<AutoCraftItem> ShownWeaponDetails = [];
    public List<AutoCraftItem> ShownArmorDetails = [];
    public List<AutoCraftItem> ShownAbilitiesList = [];
}

/// <param name="TharnId">The kind of creature that it belongs to.</param>
public readonly record struct AutoCraftItem(string TharnId, string ItemId);

/// <inheritdoc cref="IShardsAutocraftData"/>
public sealed class ShardsAutocraftDataWrapper(PlayerAccountData data, Action<PlayerAccountData> save)
    : RecordWrapper<PlayerAccountData>(data, save), IShardsAutocraftData
{
    private ShardsAutocraftData Shown => Data.ShardsAutocraftData;

    public bool HasTharnShown(string tharnBalancePrefix) => Shown.ShownTharns.Contains(tharnBalancePrefix);

    public void SetTharnShown(string tharnBalancePrefix)
    {
        if (HasTharnShown(tharnBalancePrefix)) return;
        Shown.ShownTharns.Add(tharnBalancePrefix);
        Save();
    }

    public bool HasArmorShown(string armorBlueprintId) => Has(Shown.ShownArmorDetails, armorBlueprintId);

    public void SetArmorShown(string armorBlueprintId, string tharnBalancePrefix) =>
        Add(Shown.ShownArmorDetails, armorBlueprintId, tharnBalancePrefix);

    public bool HasWeaponDetailShown(string weaponBlueprintId) => Has(Shown.ShownWeaponDetails, weaponBlueprintId);

    public void SetWeaponDetailShown(string weaponBlueprintId, string tharnBalancePrefix) =>
        Add(Shown.ShownWeaponDetails, weaponBlueprintId, tharnBalancePrefix);

    public bool HasAbilityShown(string abilityType) => Has(Shown.ShownAbilitiesList, abilityType);

    public void SetAbilityShown(string abilityType, string tharnBalancePrefix) =>
        Add(Shown.ShownAbilitiesList, abilityType, tharnBalancePrefix);

    public void ClearTharnData(string tharnBalancePrefix)
    {
        Shown.ShownTharns.Remove(tharnBalancePrefix);
        foreach (var list in new[] { Shown.ShownWeaponDetails, Shown.ShownArmorDetails, Shown.ShownAbilitiesList })
            list.RemoveAll(item => item.TharnId == tharnBalancePrefix);
        Save();
    }

    private static bool Has(List<AutoCraftItem> list, string itemId) => list.Exists(item => item.ItemId == itemId);

    private void Add(List<AutoCraftItem> list, string itemId, string tharnBalancePrefix)
    {
        if (Has(list, itemId)) return;
        list.Add(new AutoCraftItem(tharnBalancePrefix, itemId));
        Save();
    }
}
