namespace Tharn.Meta;

/// <summary>
/// The parts of a player that the live one and the snapshot have in common. A part is made when it is first asked for, and kept.
/// </summary>
public abstract class TharnPlayerView : ITharnPlayer
{
    private readonly Lazy<TharnProfile> _profile;
    private readonly Lazy<TharnInventory> _inventory;
    private readonly Lazy<TharnWallet> _wallet;
    private readonly Lazy<TharnRewardLimit> _rewardLimit;
    private readonly Lazy<DropTeam> _dropTeam;
    private readonly Lazy<Tutorial> _tutorial;
    private readonly Lazy<BattleChest> _battleChest;
    private readonly Lazy<BattlepassManager> _battlepassManager;
    private readonly Lazy<Shop> _shop;
    private readonly Lazy<TharnQuests> _quests;
    private readonly Lazy<VideoAdGlobal> _videoAdGlobal;
    private readonly Lazy<RegularGift> _regularGift;
    private readonly Lazy<BattleResultVideoAd> _battleResultVideoAd;
    private readonly Lazy<OfferVideoAd> _offerVideoAd;
    private readonly Option<Lazy<TharnExpVideoAd>> _tharnExpVideoAd;
    private readonly Option<Lazy<CinemaVideoAd>> _cinemaVideoAd;

    private protected TharnPlayerView(
        ITharnCatalog catalog,
        ProfileUnion profile,
        ExperimentsSnapshot experiments,
        InventoryUnion inventory,
        WalletUnion wallet,
        ScheduleUnion schedule)
    {
        (Catalog, Experiments, RawProfile, RawInventory) = (catalog, experiments, profile, inventory);
        _profile = new(() => new TharnProfile(catalog, profile));
        _inventory = new(() => new TharnInventory(catalog, experiments.GetExperimentGroup, inventory));
        _wallet = new(() => new TharnWallet(catalog, wallet));
        _rewardLimit = new(() => new TharnRewardLimit(catalog, schedule, profile, Wallet));
        _dropTeam = new(() => new DropTeam(Inventory, catalog));
        _tutorial = new(() => new Tutorial(catalog.Tutorial, profile));
        _battleChest = new(() => new BattleChest(catalog, Profile, schedule, Inventory, experiments));
        _battlepassManager = new(() => new BattlepassManager(catalog, Profile, Inventory, catalog.BattlepassConfig));
        _shop = new(() => new Shop(catalog, Profile, Inventory, Wallet, RewardLimit, DropTeam, OfferVideoAd, BattlepassManager));
        _quests = new(() => new TharnQuests(catalog, Profile, Inventory, BattlepassManager));
        _videoAdGlobal = new(() => new VideoAdGlobal(catalog.VideoAdGlobalSettings, profile));
        _regularGift = new(() => new RegularGift(catalog.RegularGiftSettings, profile, schedule, VideoAdGlobal));
        _battleResultVideoAd = new(() => new BattleResultVideoAd(catalog, profile, VideoAdGlobal));
        _offerVideoAd = new(() => new OfferVideoAd(catalog.OfferVideoAdSettings, profile, VideoAdGlobal));
        _tharnExpVideoAd = catalog.TharnExpVideoAdSettings.Map(
            settings => new Lazy<TharnExpVideoAd>(() => new TharnExpVideoAd(profile, settings, VideoAdGlobal)));
        _cinemaVideoAd = catalog.CinemaVideoAdSettings.Map(
            settings => new Lazy<CinemaVideoAd>(() => new CinemaVideoAd(profile, settings, VideoAdGlobal)));
        RandomShop = new PlayerRandomShop(profile, inventory, Wallet, catalog.RandomShopSchedule);
        PlayerGacha = new PlayerGacha(catalog, profile, inventory, VideoAdGlobal);
    }

    public TharnProfile Profile => _profile.Value;

    public TharnInventory Inventory => _inventory.Value;

    public TharnWallet Wallet => _wallet.Value;

    public TharnRewardLimit RewardLimit => _rewardLimit.Value;

    public DropTeam DropTeam => _dropTeam.Value;

    public Tutorial Tutorial => _tutorial.Value;

    public BattleChest BattleChest => _battleChest.Value;

    public BattlepassManager BattlepassManager => _battlepassManager.Value;

    public Shop Shop => _shop.Value;

    public TharnQuests Quests => _quests.Value;

    public VideoAdGlobal VideoAdGlobal => _videoAdGlobal.Value;

    public RegularGift RegularGift => _regularGift.Value;

    public BattleResultVideoAd BattleResultVideoAd => _battleResultVideoAd.Value;

    public OfferVideoAd OfferVideoAd => _offerVideoAd.Value;

    /// <summary>Empty when the catalog does not have this kind of video.</summary>
    public Option<TharnExpVideoAd> TharnExpVideoAd => _tharnExpVideoAd.Map(part => part.Value);

    /// <summary>Empty when the catalog does not have this kind of video.</summary>
    public Option<CinemaVideoAd> CinemaVideoAd => _cinemaVideoAd.Map(part => part.Value);

    public PlayerRandomShop RandomShop { get; }

    public TharnPremium Premium => Profile.Premium;

    public ExperimentsSnapshot Experiments { get; }

    private protected PlayerGacha PlayerGacha { get; }

    private protected ITharnCatalog Catalog { get; }

    private protected ProfileUnion RawProfile { get; }

    private protected InventoryUnion RawInventory { get; }

    private protected bool HasInventory => _inventory.IsValueCreated;

    private protected IReadOnlyCollection<Joker> FindJokers() =>
    [
        .. RawInventory.FindItemsByTag(JokerDescription.JokerTag)
            .Select(item => Joker.Create(Catalog, RawProfile, VideoAdGlobal, item))
            .Flat(),
    ];
}
