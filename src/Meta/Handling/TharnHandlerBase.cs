using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Base of the game's handlers and hooks: the engine makes a new one for each call and gives it the player.</summary>
public abstract class TharnHandlerBase : HandlerTrait, IInitWith<TharnPlayerScope>
{
    private const string PlayerSnapshotKey = "player_on_start", QuestCountersKey = "quest_counters";

    private TharnPlayerScope _playerScope = null!;

    /// <summary>The balances before the command.</summary>
    protected TharnPlayerSnapshotOnStart PlayerSnapshotOnStart { get; private set; }

    /// <summary>What the quests will hear of the whole operation.</summary>
    protected QuestCounters QuestCounters { get; private set; } = null!;

    protected DateTimeOffset Now => new(Current.Time, TimeSpan.Zero);

    protected TharnCatalog Catalog => _playerScope.Catalog;

    protected TharnPlayer Player => _playerScope.Player;

    protected RegularGiftService RegularGiftService => _playerScope.RegularGiftService;

    protected TharnProfile Profile => Player.Profile;

    protected TharnInventory Inventory => Player.Inventory;

    protected TharnWallet Wallet => Player.Wallet;

    protected DropTeam DropTeam => Player.DropTeam;

    protected LootBoxManager LootBoxManager => Player.LootBoxManager;

    protected Shop Shop => Player.Shop;

    /// <summary>What runs after a command sees the values that the command began with.</summary>
    public void InitWith(TharnPlayerScope model)
    {
        _playerScope = model.For(Current, readsAnew: this is IBeforeCommandExecuteHook or IAfterCommandExecuteHook);
        if (this is IAfterCommandExecuteHook or IAfterItemAddedToInventoryHook or ICustomThingAddsToInventoryHook
            && Current.Data.GetOptional<QuestCounters>(QuestCountersKey).TryGetValue(out var counters))
        {
            PlayerSnapshotOnStart = Current.Data.Get<TharnPlayerSnapshotOnStart>(PlayerSnapshotKey);
            QuestCounters = counters;
            return;
        }

        PlayerSnapshotOnStart = new TharnPlayerSnapshotOnStart(Wallet.Hard, Wallet.Soft);
        QuestCounters = new QuestCounters();
        Current.Data.Set(PlayerSnapshotKey, PlayerSnapshotOnStart);
        Current.Data.Set(QuestCountersKey, QuestCounters);
    }

    protected Option<ExperimentGroup> Experiments(ExperimentId id) => _playerScope.BindingContext.Experiments.GetExperimentGroup(id);
}
