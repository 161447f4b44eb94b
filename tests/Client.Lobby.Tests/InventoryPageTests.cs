using Session.Models;

namespace Client.Lobby.Tests;

public sealed class InventoryPageTests
{
    [Fact]
    public void AmongEqualsUsableThingsComeFirstAndEachKindStandsTogether()
    {
        var page = new InventoryPage<Thing>(null!);
        foreach (var (name, power, kind, isLocked) in new[]
        {
            ("long 1", 8, 1, false), ("short 2", 8, 2, false), ("far 3", 8, 0, true), ("long 4", 8, 1, false), ("master's 5", 12, 3, true),
            ("short 6", 8, 2, false),
        })
        {
            page.Add(new Thing(name, power, kind, isLocked));
        }

        page.Sort();
        Assert.Equal(["master's 5", "long 1", "long 4", "short 2", "short 6", "far 3"], page.Bag.Select(thing => thing.Name));
    }

    private sealed class Thing : ContentViewModel
    {
        public Thing(string name, int power, int kind, bool isLocked)
        {
            (Name, Power, DbId, Id) = (name, power, kind, new ContentId(name[^1] - '0'));
            Lock = new LockInfo(isLocked ? LockReason.LockedByTharnLevel : LockReason.Unlocked);
        }

        public string Name { get; }

        public override bool CanBeUnequipped => false;

        public override string ButtonTapId => "";

        public override void FillInventory(IInventoryPanel panel)
        {
        }

        public override void FillCraftPanel(ICraftPanel panel)
        {
        }

        public override Task<MetaResponse> InstallAsync(IMetaData metaData, SlotId slotId) => throw new NotSupportedException();

        public override Task<MetaResponse> UninstallAsync(IMetaData metaData, SlotId slotId) => throw new NotSupportedException();

        public override Task<MetaResponse> BuyAsync(IMetaData metaData, SlotId? autoEquipSlotId, IRewardContainer? rewards) =>
            throw new NotSupportedException();

        public override Task<MetaResponse> UpgradeAsync(IMetaData metaData, string? analyticsEvent, IRewardContainer? rewards) =>
            throw new NotSupportedException();
    }
}
