namespace Client.Lobby;

// Models say of what kind they are by choosing the operation. A screen that shows all kinds implements one of these.

/// <summary>The grid of all that could stand in a slot.</summary>
public interface IInventoryPanel
{
    void AddTharn(TharnViewModel tharn);

    /// <summary>An empty cell that ends a row.</summary>
    void AddFiller(bool isBought);

    void AddWeaponDetail(WeaponDetailViewModel detail);

    void AddArmor(ArmorDetailViewModel detail);

    void AddAbility(AbilityViewModel ability);
}

/// <summary>A row of slots.</summary>
public interface IInventorySlotPanel
{
    void AddTharn(TharnSlotViewModel slot);

    void AddWeaponDetail(WeaponDetailSlotViewModel slot);

    void AddArmor(ArmorDetailSlotViewModel slot);

    void AddAbility(AbilitySlotViewModel slot);
}

/// <summary>Shows one thing that can be made of shards.</summary>
public interface ICraftPanel
{
    void SetTharnData(TharnViewModel tharn);

    void SetWeaponDetailData(WeaponDetailViewModel detail);

    void SetArmorData(ArmorDetailViewModel detail);

    void SetAbilityData(AbilityViewModel ability);
}
