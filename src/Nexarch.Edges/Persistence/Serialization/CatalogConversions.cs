using Google.Protobuf.WellKnownTypes;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.StackableItems;
using Option = Nexarch.Common.Option;

namespace Nexarch.Serialization;

internal static partial class ToDtoConversions
{
    /// <summary>A text's place in the directory is that of its first appearance, so the order of the steps is part of the format.</summary>
    public static Proto.CatalogData ToDto(this ICatalogData catalog)
    {
        var pool = new InternPool<string>();
        var things = new ToDtoLootBoxThingVisitor(pool);
        var dto = new Proto.CatalogData { Settings = catalog.Settings.ToDto(pool) };
        dto.SettingsHiddenFromClient.Add(catalog.SettingsHiddenFromClient.Select(path => pool.Intern(path.Value)));
        dto.Experiments.Add(catalog.Experiments.Select(ToDto));
        dto.Items.Add(catalog.ItemBlueprints.Select(blueprint => blueprint.ToDto(pool)));
        dto.LootBoxes.Add(catalog.LootBoxes.Select(lootBox => lootBox.ToDto(pool, things)));
        dto.StackableItems.Add(catalog.StackableItems.Select(item => item.ToDto(pool)));
        dto.Currencies.Add(catalog.Currencies.Select(currency => currency.ToDto(pool)));
        dto.PushNotificationMessages.Add(catalog.PushNotificationMessages.Values.Select(ToDto));
        dto.News.Add(catalog.News.Select(ToDto));
        dto.StringsDirectory.Add(pool.GetValues());
        return dto;
    }

    public static Proto.PushNotificationMessage ToDto(this PushNotificationDescription description) => new()
    {
        Id = description.Id.Value,
        Icon = description.Icon.GetOrElse(""),
        Title = description.Title.Map(ToDto).GetOrElse(null),
        Body = description.Body.Map(ToDto).GetOrElse(null),
        Attributes = ToDtoUnlessEmpty(description.Attributes),
    };

    private static Proto.PushNotificationMessage.Types.Text ToDto(Text text) => new()
    {
        DefaultValue = text.DefaultValue,
        LocalizedValue = { text.LocalizedValue.ToDictionary(value => value.Key.Value, value => value.Value) },
    };

    private static Proto.NewsItemDescription ToDto(NewsItemDescription news) => new()
    {
        Id = news.Id.Value,
        DefaultAttributes = ToDtoUnlessEmpty(news.DefaultAttributes),
        LocalizedAttributes = { news.LocalizedAttributes.ToDictionary(value => value.Key.Value, value => value.Value.ToDto()) },
    };

    private static Proto.Bundle? ToDtoUnlessEmpty(IReadonlyBundle bundle) =>
        ReferenceEquals(bundle, ReadonlyBundle.Empty) ? null : bundle.ToDto();

    private static Proto.Experiment ToDto(ExperimentDescription experiment) => new()
    {
        Id = experiment.ExperimentId.ToDto(),
        Rules =
        {
            experiment.Rules.Select(rule => new Proto.ExperimentRule { Group = (Proto.ExperimentGroup)rule.Group, Weight = rule.Weight }),
        },
        NewPlayersOnly = experiment.NewPlayersOnly,
        StartsAt = experiment.StartsAt.Map(Timestamp.FromDateTimeOffset).GetOrElse(null),
        EndsAt = experiment.EndsAt.Map(Timestamp.FromDateTimeOffset).GetOrElse(null),
    };

    private static Proto.ItemBlueprint ToDto(this ItemBlueprint blueprint, InternPool<string> pool) => new()
    {
        Id = pool.Intern(blueprint.Id.Value),
        Name = pool.Intern(blueprint.Name),
        Tags = { blueprint.Tags.Select(tag => pool.Intern(tag.Value)) },
        Attributes = blueprint.Attributes.ToDto(pool),
        Prices = { blueprint.Prices.Values.Select(price => price.ToDto(pool)) },
    };

    private static Proto.StackableItem ToDto(this StackableItem item, InternPool<string> pool) => new()
    {
        Id = pool.Intern(item.Id.Value),
        Name = pool.Intern(item.Name),
        Tags = { item.Tags.Select(tag => pool.Intern(tag.Value)) },
        Attributes = item.Attributes.ToDto(pool),
        Prices = { item.Prices.Values.Select(price => price.ToDto(pool)) },
    };

    private static Proto.Price ToDto(this Price price, InternPool<string> pool) =>
        new() { Amount = price.Amount, Currency = pool.Intern(price.Currency.Name) };

    private static Proto.LootBox ToDto(this LootBox lootBox, InternPool<string> pool, ToDtoLootBoxThingVisitor things) => new()
    {
        Id = lootBox.Id.ToDto(),
        Tags = { lootBox.Tags.Select(tag => pool.Intern(tag.Value)) },
        Price = lootBox.Price.Map(price => price.ToDto(pool)).GetOrElse(null),
        Groups =
        {
            lootBox.Groups.Select(group => new Proto.LootBoxGroup
            {
                Id = pool.Intern(group.Id.Value),
                Volume = group.Volume,
                Entries =
                {
                    group.Entries.Select(entry => new Proto.LootBoxGroupEntry
                    {
                        Thing = entry.Thing.Accept(things),
                        Weight = entry.Weight,
                        Cost = entry.Cost,
                    }),
                },
            }),
        },
    };

    private static Proto.CurrencyDescription ToDto(this CurrencyDescription description, InternPool<string> pool) => new()
    {
        Currency = pool.Intern(description.Currency.Name),
        InitialAmount = description.InitialAmount,
        Limit = description.Limit.Map(limit => new Proto.CurrencyDescription.Types.CurrencyLimit { Limit = limit }).GetOrElse(null),
        Type = (int)description.Type,
    };

    private sealed class ToDtoLootBoxThingVisitor(InternPool<string> stringsPool) : ILootBoxThingVisitor<Proto.LootBoxThing>
    {
        public Proto.LootBoxThing Visit(LootBoxThingNothing thing) => new() { Nothing = new() };

        public Proto.LootBoxThing Visit(LootBoxThingCurrency thing) => new()
        {
            Currency = new()
            {
                Currency = stringsPool.Intern(thing.Currency.Name),
                MinAmount = thing.MinAmount,
                MaxAmount = thing.MaxAmount,
                Step = thing.Step,
                Attributes = thing.Attributes.ToDto(stringsPool),
            },
        };

        public Proto.LootBoxThing Visit(LootBoxThingItem thing) => new()
        {
            Item = new()
            {
                ItemId = stringsPool.Intern(thing.ItemId.Value),
                MinQuantity = thing.MinQuantity,
                MaxQuantity = thing.MaxQuantity,
                Step = thing.Step,
                Attributes = thing.Attributes.ToDto(stringsPool),
            },
        };

        public Proto.LootBoxThing Visit(LootBoxThingStackableItem thing) => new()
        {
            StackableItem = new()
            {
                ItemId = stringsPool.Intern(thing.ItemId.Value),
                MinQuantity = thing.MinQuantity,
                MaxQuantity = thing.MaxQuantity,
                Step = thing.Step,
                Attributes = thing.Attributes.ToDto(stringsPool),
            },
        };

        public Proto.LootBoxThing Visit(LootBoxThingCustom thing) => new()
        {
            Custom = new()
            {
                Name = thing.Name,
                MinQuantity = thing.MinQuantity,
                MaxQuantity = thing.MaxQuantity,
                Step = thing.Step,
                Attributes = thing.Attributes.ToDto(stringsPool),
            },
        };
    }
}

internal static partial class ToModelConversions
{
    private static readonly IReadOnlyList<Tag> EmptyTags = [];
    private static readonly Prices EmptyPrices = new([]);

    public static CatalogData ToModel(this Proto.CatalogData dto)
    {
        var pool = dto.StringsDirectory;
        var blueprints = dto.Items.Select(item => item.ToModel(pool)).ToDictionary(blueprint => blueprint.Id);
        return new CatalogData(
            dto.Settings.ToModel(pool),
            dto.SettingsHiddenFromClient.Select(index => (BundlePath)pool[index]),
            dto.Experiments.Select(ToModel),
            blueprints,
            dto.LootBoxes.Select(lootBox => lootBox.ToModel(pool)),
            dto.StackableItems.Select(item => item.ToModel(pool)),
            dto.Currencies.Select(currency => currency.ToModel(pool)),
            dto.PushNotificationMessages.Select(ToModel).ToDictionary(message => message.Id),
            [.. dto.News.Select(ToModel)],
            dto.Progressions is null ? CatalogProgressionsFactory.CreateFrom(blueprints) : dto.Progressions.ToModel(blueprints));
    }

    public static PushNotificationDescription ToModel(this Proto.PushNotificationMessage dto) => new(
        new PushNotificationDescriptionId(dto.Id),
        Option.Some(dto.Icon).Filter(icon => icon.Length > 0),
        dto.Title.AsOption().Map(ToModel),
        dto.Body.AsOption().Map(ToModel),
        dto.Attributes.ToModel());

    /// <summary>Contents of loot boxes must be drawable: bounds are put in order here, except for those that only the game reads.</summary>
    public static ILootBoxThing ToModel(this Proto.LootBoxThing? dto, IReadOnlyList<string> pool)
    {
        switch (Required(dto).ValueCase)
        {
            case Proto.LootBoxThing.ValueOneofCase.Nothing:
                return LootBoxThingNothing.Instance;
            case Proto.LootBoxThing.ValueOneofCase.Currency:
                var money = dto!.Currency;
                return new LootBoxThingCurrency(
                    Currency.ValueOf(pool[money.Currency]),
                    money.MinAmount,
                    Math.Max(money.MinAmount, money.MaxAmount),
                    Math.Max(1, money.Step),
                    money.Attributes.ToModel(pool));
            case Proto.LootBoxThing.ValueOneofCase.Item:
                var item = dto!.Item;
                return new LootBoxThingItem(
                    ItemBlueprintId.ValueOf(pool[item.ItemId]),
                    item.MinQuantity,
                    Math.Max(item.MinQuantity, item.MaxQuantity),
                    Math.Max(1, item.Step),
                    item.Attributes.ToModel(pool));
            case Proto.LootBoxThing.ValueOneofCase.StackableItem:
                var stackable = dto!.StackableItem;
                return new LootBoxThingStackableItem(
                    StackableItemId.ValueOf(pool[stackable.ItemId]),
                    stackable.MinQuantity,
                    Math.Max(stackable.MinQuantity, stackable.MaxQuantity),
                    Math.Max(1, stackable.Step),
                    stackable.Attributes.ToModel(pool));
            case Proto.LootBoxThing.ValueOneofCase.Custom:
                var custom = dto!.Custom;
                return new LootBoxThingCustom(
                    custom.Name, custom.MinQuantity, custom.MaxQuantity, custom.Step, custom.Attributes.ToModel(pool));
            default:
                throw new NexarchException($"Unexpected loot box thing '{dto!.ValueCase}'.");
        }
    }

    private static IReadOnlyList<Tag> ToListOfTags(IReadOnlyCollection<int> indices, IReadOnlyList<string> pool) =>
        indices.Count == 0 ? EmptyTags : [.. indices.Select(index => Tag.ValueOf(pool[index]))];

    private static ItemBlueprint ToModel(this Proto.ItemBlueprint dto, IReadOnlyList<string> pool) => new(
        ItemBlueprintId.Unsafe(pool[dto.Id]),
        pool[dto.Name],
        ToListOfTags(dto.Tags, pool),
        dto.Attributes.ToModel(pool),
        dto.Prices.Count == 0 ? EmptyPrices : new Prices(dto.Prices.Select(price => price.ToModel(pool))));

    private static StackableItem ToModel(this Proto.StackableItem dto, IReadOnlyList<string> pool) => new(
        StackableItemId.ValueOf(pool[dto.Id]),
        pool[dto.Name],
        ToListOfTags(dto.Tags, pool),
        dto.Attributes.ToModel(pool),
        new Prices(dto.Prices.Select(price => price.ToModel(pool))));

    private static Price ToModel(this Proto.Price dto, IReadOnlyList<string> pool) => new(dto.Amount, Currency.ValueOf(pool[dto.Currency]));

    private static LootBox ToModel(this Proto.LootBox dto, IReadOnlyList<string> pool) => new(
        dto.Id.ToModel(),
        ToListOfTags(dto.Tags, pool),
        dto.Price.AsOption().Map(price => price.ToModel(pool)),
        dto.Groups.Select(group => new LootBoxGroup(
            new LootBoxGroupId(pool[group.Id]),
            Math.Max(1, group.Volume),
            group.Entries.Select(entry => new LootBoxGroup.Entry(entry.Thing.ToModel(pool), entry.Weight, Math.Max(1, entry.Cost))))));

    private static CurrencyDescription ToModel(this Proto.CurrencyDescription dto, IReadOnlyList<string> pool) => new(
        Currency.ValueOf(pool[dto.Currency]),
        dto.InitialAmount,
        dto.Limit.AsOption().Map(limit => limit.Limit),
        (CurrencyType)dto.Type);

    private static ExperimentDescription ToModel(Proto.Experiment dto) => new(
        dto.Id.ToModel(),
        dto.Rules.Select(rule => new ExperimentRule((ExperimentGroup)rule.Group, rule.Weight)),
        dto.NewPlayersOnly,
        dto.StartsAt.AsOption().Map(time => time.ToDateTimeOffset()),
        dto.EndsAt.AsOption().Map(time => time.ToDateTimeOffset()));

    private static CatalogProgressions ToModel(
        this Proto.Progressions dto, IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint> blueprints)
    {
        return new CatalogProgressions(dto.Entries.Select(progression => new CatalogProgression(
            progression.Name, Option.Some(Find(progression.Base)), [.. progression.Levels.Select(Find)])));

        ItemBlueprint Find(string id) => blueprints.TryGetValue(ItemBlueprintId.Unsafe(id), out var blueprint)
            ? blueprint
            : throw new CatalogException($"A progression names a blueprint that the catalog lacks (id={id})");
    }

    private static Text ToModel(Proto.PushNotificationMessage.Types.Text dto) =>
        new(dto.DefaultValue, dto.LocalizedValue.ToDictionary(value => new Locale(value.Key), value => value.Value));

    private static NewsItemDescription ToModel(Proto.NewsItemDescription dto) => new(
        new NewsItemId(dto.Id),
        dto.LocalizedAttributes.ToDictionary(value => new Locale(value.Key), value => value.Value.ToModel()),
        dto.DefaultAttributes.ToModel());
}
