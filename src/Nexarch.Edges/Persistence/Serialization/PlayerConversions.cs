using Google.Protobuf.WellKnownTypes;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.StackableItems;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Protocol;
using Option = Nexarch.Common.Option;

namespace Nexarch.Serialization;

internal static partial class ToDtoConversions
{
    /// <summary>
    /// Written where no migration is known. The reading class has a constant of the same name, and
    /// both have to keep the same value, or stored players would change their meaning.
    /// </summary>
    private const int NoMigration = -1;

    public static Proto.Player ToDto(this PlayerSnapshot player) => new()
    {
        Profile = player.Profile.ToDto(),
        Inventory = player.Inventory.ToDto(),
        Wallet = player.Wallet.ToDto(),
        Experiments = player.Experiments.ToDto(),
        Schedule = player.Schedule.ToDto(),
        ProtectedPersonalDataInfo = player.ProtectedPersonalDataInfo.Map(ToDto).GetOrElse(null),
        PushTokenStorage = player.PushTokenStorage.ToDto(),
        Migrations = player.Migrations.ToDto(),
    };

    /// <summary>
    /// A protobuf string can't be set to null, so a missing locale is written as an empty string,
    /// while a missing LastLogin simply leaves its message field unset. FromDateTime demands a UTC
    /// time for the login; RegisteredAt is converted to UTC from whatever offset it has.
    /// </summary>
    public static Proto.Profile ToDto(this ProfileSnapshot profile) => new()
    {
        Name = profile.Name,
        RegisteredAt = Timestamp.FromDateTimeOffset(profile.RegisteredAt),
        Attributes = profile.Attributes.ToDto(),
        LastUsedCatalog = profile.LastUsedCatalog.ToDto(),
        Locale = profile.Locale.Map(locale => locale.Value).GetOrElse(""),
        LastLogin = profile.LastLogin.Map(Timestamp.FromDateTime).GetOrElse(null),
    };

    public static Proto.Inventory ToDto(this InventorySnapshot inventory) => new()
    {
        LastRegisteredItemId = inventory.LastRegisteredItemId.ToDto(),
        Items = { inventory.Items.Select(ToDto) },
        StackableItems =
        {
            inventory.StackableItems.Select(item => new Proto.StackableItemEntry { Id = item.Id.ToDto(), Amount = item.Amount }),
        },
    };

    /// <summary>
    /// CreatedAt has to be of Kind Utc, otherwise FromDateTime throws and the player can't be
    /// written.
    /// </summary>
    public static Proto.Item ToDto(this ItemSnapshot item) => new()
    {
        Id = item.Id.ToDto(),
        BlueprintId = item.BlueprintId.ToDto(),
        CreatedAt = Timestamp.FromDateTime(item.CreatedAt),
        Attributes = item.Attributes.ToDto(),
    };

    /// <summary>
    /// Money is kept per pair of currency and source. 30 of a currency from one source and 20 of it
    /// from another are two entries, not one of 50, and reading rebuilds the same two keys.
    /// </summary>
    public static Proto.Wallet ToDto(this WalletSnapshot wallet) => new()
    {
        Entries =
        {
            wallet.Money.Select(money => new Proto.Wallet.Types.Entry
            {
                Amount = money.Value,
                Currency = money.Key.Currency.ToDto(),
                Source = money.Key.Source.Value,
            }),
        },
    };

    public static Proto.Experiments ToDto(this ExperimentsSnapshot experiments) => new()
    {
        Entries =
        {
            experiments.Experiments.Select(
                entry => new Proto.ExperimentEntry { Id = entry.Key.ToDto(), Group = (Proto.ExperimentGroup)entry.Value }),
        },
    };

    /// <summary>
    /// Unlike the TaskAdded event, which borrows the transaction time, a task in the snapshot
    /// stores when it was created, as there is no single transaction to take it from.
    /// </summary>
    public static Proto.Schedule ToDto(this ScheduleSnapshot schedule) => new()
    {
        Tasks =
        {
            schedule.Tasks.Select(task => new Proto.Schedule.Types.Task
            {
                Id = task.Id.ToDto(),
                Parameters = task.Parameters.ToDto(),
                CreatedAt = Timestamp.FromDateTimeOffset(task.CreatedAt),
                ExecuteAt = Timestamp.FromDateTimeOffset(task.ExecuteAt),
                ExecuteInBackground = task.ExecuteInBackground,
            }),
        },
    };

    public static Proto.PushTokenStorage ToDto(this PushTokenStorageSnapshot storage) => new()
    {
        Tokens = { storage.Tokens.Select(token => new Proto.PushTokenStorage.Types.PushToken { Id = token.Id.ToDto() }) },
    };

    /// <summary>
    /// A plain number field can't be left out visibly: unset, it reads as 0. So an unknown
    /// migration is written as -1. Known migration 7 is written as 7 and read as 7, none is written
    /// as -1 and read as none, and 0 stays an ordinary number.
    /// </summary>
    public static Proto.Migrations ToDto(this ProfileMigrationsSnapshot migrations) => new()
    {
        LastKnownMigrationOnProfileCreate =
            migrations.LastKnownMigrationOnProfileCreate.Map(migration => migration.Value).GetOr(() => NoMigration),
        Entries =
        {
            migrations.AppliedMigrations.Select(migration => new Proto.Migrations.Types.Entry
            {
                Id = migration.Id.Value,
                ProcessedAt = Timestamp.FromDateTime(migration.ProcessedAt),
            }),
        },
    };

    public static Proto.ProtectedPersonalDataInfo ToDto(this PlayerProtectedPersonalDataInfo info) => new()
    {
        ProtectedAt = Timestamp.FromDateTimeOffset(info.ProtectedAt),
        Salt = info.Salt,
        Hashes = { info.Hashes },
    };

    /// <summary>
    /// Here absence is a null reference and not an Option. The token may stay null in its message
    /// field, the locale has to become an empty string.
    /// </summary>
    public static Proto.ProfileAttributes ToDto(this ProfileAttributes attributes) =>
        new() { PushToken = attributes.PushToken?.ToDto(), Locale = attributes.Locale?.Value ?? "" };
}

internal static partial class ToModelConversions
{
    /// <summary>
    /// Has to equal the constant in ToDtoConversions, which writes it.
    /// </summary>
    private const int NoMigration = -1;

    public static PlayerSnapshot ToModel(this Proto.Player? dto)
    {
        // Required is applied to dto in this first statement, which is what the dto! in the next
        // one relies on.
        var protectedPersonalDataInfo = Required(dto).ProtectedPersonalDataInfo.AsOption().Map(ToModel);
        // The constructor's order differs from that of the message fields; parts are matched by
        // position and type.
        return new PlayerSnapshot(
            dto!.Experiments.ToModel(),
            dto.Profile.ToModel(),
            dto.Inventory.ToModel(),
            dto.Wallet.ToModel(),
            dto.Schedule.ToModel(),
            dto.PushTokenStorage.ToModel(),
            dto.Migrations.ToModel(),
            protectedPersonalDataInfo);
    }

    public static ProfileSnapshot ToModel(this Proto.Profile? dto) => new(
        Required(dto).Name,
        ToLocale(dto!.Locale),
        dto.LastLogin.AsOption().Map(time => time.ToDateTime()),
        Required(dto.RegisteredAt).ToDateTimeOffset(),
        dto.LastUsedCatalog.ToModel(),
        dto.Attributes.ToModel());

    /// <summary>
    /// Select is lazy, so the items are converted when the snapshot enumerates the sequences, and a
    /// broken item shows up then.
    /// </summary>
    public static InventorySnapshot ToModel(this Proto.Inventory? dto) => new(
        Required(dto).LastRegisteredItemId.ToModel(),
        dto!.Items.Select(ToModel),
        dto.StackableItems.Select(item => new StackableItemAmount(item.Id.ToModel(), item.Amount)));

    public static ItemSnapshot ToModel(this Proto.Item dto) =>
        new(dto.Id.ToModel(), dto.BlueprintId.ToModel(), Required(dto.CreatedAt).ToDateTime(), dto.Attributes.ToModel());

    public static WalletSnapshot ToModel(this Proto.Wallet? dto) => new(Required(dto).Entries.Select(
        entry => KeyValuePair.Create(new CurrencyWithSource(GetCurrencySource(entry.Source), entry.Currency.ToModel()), entry.Amount)));

    /// <summary>A source that this program does not know keeps its number.</summary>
    public static CurrencySource GetCurrencySource(int value) => CurrencySource.GetOrAddUnknown(value);

    /// <summary>
    /// A player without this part counts as taking part in no experiment, so its absence is no
    /// error. The number of the group is cast without a check that the enumeration has it.
    /// </summary>
    public static ExperimentsSnapshot ToModel(this Proto.Experiments? dto) => dto is null
        ? ExperimentsSnapshot.Empty
        : new ExperimentsSnapshot(dto.Entries.Select(entry => KeyValuePair.Create(entry.Id.ToModel(), (ExperimentGroup)entry.Group)));

    public static ScheduleSnapshot ToModel(this Proto.Schedule? dto) => new(Required(dto).Tasks.Select(task => new Schedule.Task(
        task.Id.ToModel(),
        task.Parameters.ToModel(),
        Required(task.CreatedAt).ToDateTimeOffset(),
        Required(task.ExecuteAt).ToDateTimeOffset(),
        task.ExecuteInBackground)));

    public static PushTokenStorageSnapshot ToModel(this Proto.PushTokenStorage? dto) => dto is null
        ? PushTokenStorageSnapshot.Empty
        : new PushTokenStorageSnapshot(dto.Tokens.Select(token => new PushToken(token.Id.ToModel())));

    /// <summary>
    /// An absent message gives the empty snapshot. Otherwise Filter drops the -1 before
    /// MigrationId.ValueOf could make an id of it, so Filter has to stay ahead of Map.
    /// </summary>
    public static ProfileMigrationsSnapshot ToModel(this Proto.Migrations? dto) => dto is null
        ? ProfileMigrationsSnapshot.Empty
        : new ProfileMigrationsSnapshot(
            Option.Some(dto.LastKnownMigrationOnProfileCreate).Filter(number => number != NoMigration).Map(MigrationId.ValueOf),
            dto.Entries.Select(
                entry => new AppliedMigration(MigrationId.ValueOf(entry.Id), Required(entry.ProcessedAt).ToDateTime())));

    public static PlayerProtectedPersonalDataInfo ToModel(this Proto.ProtectedPersonalDataInfo dto) =>
        new(Required(dto.ProtectedAt).ToDateTimeOffset(), dto.Salt, [.. dto.Hashes]);

    /// <summary>
    /// The null test is needed because the conversion of a PushTokenId treats a missing message as
    /// required content, whereas having no token is normal here.
    /// </summary>
    public static ProfileAttributes ToModel(this Proto.ProfileAttributes dto) =>
        new(dto.PushToken is null ? null : dto.PushToken.ToModel(), ToLocale(dto.Locale).GetOrElse(null));

    /// <summary>
    /// An empty string stands for no locale, the reverse of what both writers do; default is the
    /// empty option.
    /// </summary>
    private static Option<Locale> ToLocale(string text) => text.Length == 0 ? default : Option.Some(new Locale(text));
}
