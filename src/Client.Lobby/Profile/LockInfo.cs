namespace Client.Lobby;

public enum LockReason : byte
{
    Unlocked = 0,
    Locked = 1,
    LockedByPurchase = 2,
    LockedByPlayerLevel = 3,
    LockedByTharnLevel = 4,
    LockedBySlotNumber = 5,
    LockedByTharnPurchase = 6,
    InDevelopment = 7,
    LockedByItemLevel = 8,
}

/// <summary>Why an item or slot can't be used yet, and what it takes.</summary>
public record struct LockInfo(LockReason LockReason)
{
    /// <summary>The team slot that has to be opened first.</summary>
    public int RequiredSlotNumber { get; set; }

    /// <summary>0 for none.</summary>
    public int RequiredPlayerLevel { get; set; }

    /// <summary>0 for none.</summary>
    public int RequiredTharnLevel { get; set; }

    /// <summary>What it costs to open or buy it.</summary>
    public PriceData? UnlockPrice { get; set; }

    public readonly bool IsLocked => LockReason != LockReason.Unlocked;

    public readonly bool IsUnLocked => LockReason == LockReason.Unlocked;
}
