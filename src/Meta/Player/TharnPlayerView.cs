namespace Tharn.Meta;

/// <summary>
/// The parts of a player that the live one and the snapshot have in common. A part is made when it is first asked for, and kept.
/// </summary>
public abstract class TharnPlayerView
{
    private readonly ScheduleUnion _schedule;
    private readonly WalletUnion _wallet;
    private TharnInventory? _inventory;
    private TharnExpVideoAd? _tharnExpVideoAd;
    private CinemaVideoAd? _cinemaVideoAd;

    private protected TharnPlayerView(
        ITharnCatalog catalog,
        ProfileUnion profile,
        ExperimentsSnapshot experiments,
        InventoryUnion inventory,
        WalletUnion wallet,
        ScheduleUnion schedule)
    {
        (Catalog, Experiments, RawProfile, RawInventory) = (catalog, experiments, profile, inventory);
        (_wallet, _schedule) = (wallet, schedule);
    }

    public TharnProfile Profile => field ??= new(Catalog, RawProfile);

    public TharnInventory Inventory => _inventory ??= new(Catalog, Experiments.GetExperimentGroup, RawInventory);

    public TharnWallet Wallet => field ??= new(Catalog, _wallet);

    public TharnRewardLimit RewardLimit => field ??= new(Catalog, _schedule, RawProfile, Wallet);

    public DropTeam DropTeam => field ??= new(Inventory, Catalog);

    public Tutorial Tutorial => field ??= new(Catalog.Tutorial, RawProfile);

    public BattleChest BattleChest => field ??= new(Catalog, Profile, _schedule, Inventory, Experiments);

    public BattlepassManager BattlepassManager => field ??= new(Catalog, Profile, Inventory, Catalog.BattlepassConfig);

    public Shop Shop => field ??= new(Catalog, Profile, Inventory, Wallet, RewardLimit, DropTeam, OfferVideoAd, BattlepassManager);

    public TharnQuests Quests => field ??= new(Catalog, Profile, Inventory, BattlepassManager);

    public VideoAdGlobal VideoAdGlobal => field ??= new(Catalog.VideoAdGlobalSettings, RawProfile);

    public RegularGift RegularGift => field ??= new(Catalog.RegularGiftSettings, RawProfile, _schedule, VideoAdGlobal);

    public BattleResultVideoAd BattleResultVideoAd => field ??= new(Catalog, RawProfile, VideoAdGlobal);

    public OfferVideoAd OfferVideoAd => field ??= new(Catalog.OfferVideoAdSettings, RawProfile, VideoAdGlobal);

    /// <summary>Empty when the catalog does not have this kind of video.</summary>
    public Option<TharnExpVideoAd> TharnExpVideoAd =>
        Catalog.TharnExpVideoAdSettings.Map(settings => _tharnExpVideoAd ??= new(RawProfile, settings, VideoAdGlobal));

    /// <summary>Empty when the catalog does not have this kind of video.</summary>
    public Option<CinemaVideoAd> CinemaVideoAd =>
        Catalog.CinemaVideoAdSettings.Map(settings => _cinemaVideoAd ??= new(RawProfile, settings, VideoAdGlobal));

    public PlayerRandomShop RandomShop => field ??= new(RawProfile, RawInventory, Wallet, Catalog.RandomShopSchedule);

    public TharnPremium Premium => Profile.Premium;

    public ExperimentsSnapshot Experiments { get; }

    private protected PlayerGacha PlayerGacha => field ??= new(Catalog, RawProfile, RawInventory, VideoAdGlobal);

    private protected ITharnCatalog Catalog { get; }

    private protected ProfileUnion RawProfile { get; }

    private protected InventoryUnion RawInventory { get; }

    private protected bool HasInventory => _inventory is not null;

    private protected IReadOnlyCollection<Joker> FindJokers() =>
    [
        .. RawInventory.FindItemsByTag(JokerDescription.JokerTag)
            .Select(item => Joker.Create(Catalog, RawProfile, VideoAdGlobal, item))
            .Flat(),
    ];
}
