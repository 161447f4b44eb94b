using Client.Texts;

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

/// <summary>Says in passing why something can't be done.</summary>
public interface IProfileMessage
{
    void LockedDropteamSlot(SlotNumber currentSlot, SlotNumber requiredSlot);

    void LockedAbilitySlot(SlotNumber currentSlot, int requiredTharnLevel);

    void AlreadyEquipped();

    void MaxLevel();

    void InDevelopment();

    void MessageLock();

    /// <summary>Two texts by their keys.</summary>
    void SendMessage(string header, string description);

    void SendSmallMessage(string key, params object[] parameters);

    void SendVerySmallMessage(string key, params object[] parameters);
}
