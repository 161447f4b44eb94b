using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The shop whose few offers are drawn anew from time to time.</summary>
public interface IStoreRandomViewModel
{
    /// <summary>Grows each time the shop has changed while the player was there.</summary>
    int GenerationIndex { get; }

    /// <summary>All that are ever shown; those beyond <see cref="SlotsAmount"/> are not available.</summary>
    IReadOnlyList<StoreRandomSlotData> Slots { get; }

    int SlotsAmount { get; }

    /// <summary>After this one it closes.</summary>
    bool IsLastPeriod { get; }

    bool IsClosed { get; }

    /// <summary>Until it changes; never negative.</summary>
    TimeSpan GetTimeRemaining(DateTimeOffset now);

    StoreRandomSlotData? GetSlotByIndex(int index);

    StoreRandomSlotData? GetSlotByNumber(int number);

    /// <summary>Each frame: asks for the new offers once they are due.</summary>
    void Update(IMetaData metaData);
}

/// <inheritdoc/>
public sealed class StoreRandomViewModel : IStoreRandomViewModel
{
    public const int StoreRandomSlotsMax = PlayerRandomShop.MaxSlots;

    private static readonly TimeSpan TimeBetweenAttempts = TimeSpan.FromSeconds(3);

    private readonly StoreRandomSlotData[] _slots = [.. Enumerable.Range(0, StoreRandomSlotsMax)
        .Select(index => new StoreRandomSlotData(index))];
    private DateTimeOffset _drawnAt;
    private DateTimeOffset _timeUpdateAt;
    private DateTimeOffset _nextAttemptAt;
    private bool _update;
    private Task<MetaResponse>? _playerSnapshotTask;

    public int GenerationIndex { get; private set; }

    public IReadOnlyList<StoreRandomSlotData> Slots => _slots;

    public int SlotsAmount { get; private set; }

    public bool IsLastPeriod { get; private set; }

    public bool IsClosed { get; private set; }

    public TimeSpan GetTimeRemaining(DateTimeOffset now) => _timeUpdateAt > now ? _timeUpdateAt - now : TimeSpan.Zero;

    public StoreRandomSlotData? GetSlotByIndex(int index) => Array.Find(_slots, slot => slot.SlotIndex == index);

    public StoreRandomSlotData? GetSlotByNumber(int number) => Array.Find(_slots, slot => slot.SlotNumber == number);

    public void UpdateSnapshot(IMetaData metaData)
    {
        var shop = metaData.LatestPlayerSnapshot!.RandomShop;
        var state = shop.GetState(metaData.MetaServerTime);
        IsClosed = state.IsClosed;
        _update = state.TimeUpdateAt.TryGetValue(out var updateAt);
        // The client's clock may be a little ahead. Then these are still the old ones, and the new ones are asked for again.
        if (_update && !shop.IsOutdated(metaData.MetaServerTime)) _timeUpdateAt = updateAt;
        // After sleep it is behind, and the new ones come before the time.
        if (shop.DrawnAt.TryGetValue(out var drawnAt))
        {
            if (_drawnAt != default && drawnAt != _drawnAt) GenerationIndex++;
            _drawnAt = drawnAt;
        }

        if (state is RandomShopOpenedState opened) IsLastPeriod = opened.IsLastPeriod;
        var slots = shop.GetSlots();
        SlotsAmount = Math.Min(slots.Count, _slots.Length);
        for (var index = 0; index < _slots.Length; index++)
        {
            if (index < SlotsAmount) _slots[index].SetData(metaData, slots[index]);
            else _slots[index].Clear();
        }
    }

    public void Update(IMetaData metaData)
    {
        if (_playerSnapshotTask is { IsCompleted: true }) _playerSnapshotTask = null;
        var now = metaData.MetaServerTime;
        if (!_update || now < _timeUpdateAt || now < _nextAttemptAt || _playerSnapshotTask is not null
            || metaData.State != MetaState.Connected)
        {
            return;
        }
        _nextAttemptAt = now + TimeBetweenAttempts;
        _playerSnapshotTask = metaData.GetPlayerSnapshot(reloadFromServer: true);
    }
}

/// <summary>Marks the store's button until the player has seen the newest offers of the random shop.</summary>
public sealed class StoreRandomNotifyHandler
{
    private int _generationIndexShown = -1;

    public bool HasNotification(IStoreRandomViewModel shop) => !shop.IsClosed && _generationIndexShown < shop.GenerationIndex;

    public void AddStoreRandomShown(IStoreRandomViewModel shop) => _generationIndexShown = shop.GenerationIndex;
}
