using Google.Protobuf;
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Squads;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Nexarch.Serialization;
using Nexarch.Tests.Domain;
using Option = Nexarch.Common.Option;
using Proto = Nexarch.Serialization.Proto;

namespace Nexarch.Tests.Persistence;

public class SerializerTests
{
    private static readonly DateTime Now = new DateTime(2030, 1, 2, 3, 4, 5, DateTimeKind.Utc).AddTicks(1234567);
    private static readonly DateTimeOffset Later = new(Now.AddDays(3));

    private static readonly IReadonlyBundle EveryKind = new DetachedBundle
    {
        ["int"] = -5,
        ["long"] = 1L << 40,
        ["double"] = 0.1,
        ["text"] = "Text",
        ["flag"] = true,
        ["span"] = TimeSpan.FromTicks(-12345678),
        ["time"] = Later,
        ["bytes"] = new byte[] { 0, 255 },
        ["longs"] = new[] { 1L, -2L },
        ["doubles"] = new[] { 1.5, -2 },
        ["texts"] = new[] { "a", "", "Text" },
        ["flags"] = new[] { true, false },
        ["spans"] = new[] { TimeSpan.FromDays(9), TimeSpan.Zero },
    }.ToReadonly();

    [Fact]
    public void EveryKindOfValueComesBack()
    {
        var read = Serializer.BundleFromBytes(Serializer.BundleToBytes(EveryKind));
        Assert.Equal(EveryKind, read);
        Assert.Equal(EveryKind.Select(entry => entry.Value.UnderlyingType), read.Select(entry => entry.Value.UnderlyingType));
        Assert.Same(ReadonlyBundle.Empty, Serializer.BundleFromBytes([]));

        // A player with such a value could be stored, but never loaded again.
        var endless = new DetachedBundle { ["x"] = TimeSpan.MaxValue }.ToReadonly();
        Assert.Throws<ArgumentException>(() => Serializer.BundleToBytes(endless));
    }

    [Fact]
    public void OldFormsOfPathsAreRead()
    {
#pragma warning disable CS0612
        var entry = new Proto.Bundle.Types.Entry { PathString = "new", Value = new Proto.BundleValue { Long = 1 } };
        Assert.Equal("new", PathOf(entry));
        entry.PathStrObsolete = "/Text/";
        Assert.Equal("text", PathOf(entry));
        entry.PathObsolete = new Proto.BundlePath { Value = "message" };
        Assert.Equal("message", PathOf(entry));
#pragma warning restore CS0612

        static string PathOf(Proto.Bundle.Types.Entry entry) =>
            Serializer.BundleFromBytes(new Proto.Bundle { Entries = { entry } }.ToByteArray()).Single().Key.Value;
    }

    [Theory]
    [InlineData("""{ "entries": [{ "value": { "long": 1 } }] }""", "Unsupported bundle path type: None")]
    [InlineData("""{ "entries": [{ "pathString": "a", "value": {} }] }""", "Unsupported bundle value (dto={ })")]
    [InlineData(
        """{ "entries": [{ "pathString": "a", "value": { "stringIdx": 0 } }] }""",
        "Bundle value type is StringIdx but strings pool is null")]
    [InlineData(
        """{ "entries": [{ "pathStringIdx": 0, "value": { "long": 1 } }] }""", "Bundle path type is StringIdx but strings pool is null")]
    public void ABrokenBundleIsAnError(string content, string message)
    {
        var bytes = JsonParser.Default.Parse<Proto.Bundle>(content).ToByteArray();
        Assert.StartsWith(message, Assert.ThrowsAny<Exception>(() => Serializer.BundleFromBytes(bytes)).Message);
    }

    [Fact]
    public void EveryEventComesBack()
    {
        var item = ItemId.ValueOf(7);
        var chest = LootBoxId.ValueOf("chest");
        var gem = TestCatalog.Gem;
        var device = new PushTokenId(PushTokenType.Firebase, "device");
        IEvent[] events =
        [
            new BundleValueChanged("a/b", default, 5),
            new BundleValueChanged("a/b", Option.Some<BundleValue>(5), 6),
            new BundleValueRemoved("a/b", "old"),
            new ItemGranted(item, ItemBlueprintId.Unsafe("Sword"), Now),
            new ItemRemoved(item),
            new MoneySpent(CurrencySource.Paid, TestCatalog.Gold, 5),
            new MoneyReceived(CurrencySource.Free, TestCatalog.Gold, int.MaxValue),
            new ExperimentGroupResolved(new ExperimentId("X"), ExperimentGroup.Z),
            new ExperimentEnded(new ExperimentId("X")),
            new TaskAdded("task", EveryKind, new DateTimeOffset(Now), Later, true),
            new TaskRemoved("task", true),
            new TaskUpdated("task", true, Option.Some(DateTimeOffset.UnixEpoch), default),
            new TaskUpdated("task", false, default, Option.Some<IReadonlyBundle>(ReadonlyBundle.Empty)),
            new LootBoxGranted(LootBoxInstanceId.Zero, chest, Now),
            new LootBoxOpened(LootBoxInstanceId.ValueOf(3), chest),
            new NameChanged("", "Bo"),
            new StackableItemsReceived(gem, 4),
            new StackableItemsSpent(gem, 3),
            new LastUsedCatalogUpdated(CatalogVersion.Initial, CatalogVersion.ValueOf(8)),
            new PushTokenAdded(device),
            new PushTokenRemoved(device),
            new LocaleChanged(new Locale("de")),
            new NewLogin(Now.AddTicks(-1)),
            new MigrationProcessed(3, Now.AddTicks(-1)),
        ];
        Assert.Equal(typeof(IEventVisitor<>).GetMethods().Length, events.Select(change => change.GetType()).Distinct().Count());

        var envelopes = events.Select((change, number) => new EventEnvelope((OperationStage)(number % 12), new EventPath("inv/7"), change));
        var read = Serializer.EventsFromBytes(Serializer.EventsToBytes([.. envelopes]), Now);
        Assert.Equal(events, read.Select(envelope => envelope.Event));
        Assert.Equal(envelopes.Select(envelope => envelope.Stage), read.Select(envelope => envelope.Stage));
        Assert.All(read, envelope => Assert.Equal("inv/7", envelope.Path.Value));
    }

    [Theory]
    [InlineData("""{ "event": { "itemRemoved": { "itemId": {} } } }""")]
    [InlineData("""{ "path": { "value": "inv" } }""")]
    [InlineData("""{ "path": { "value": "inv" }, "event": {} }""")]
    [InlineData("""{ "path": { "value": "inv" }, "event": { "itemRemoved": {} } }""")]
    [InlineData("""{ "path": { "value": "inv" }, "event": { "itemRemoved": { "itemId": { "value": -1 } } } }""")]
    public void ABrokenEventIsAnError(string envelope)
    {
        var batch = JsonParser.Default.Parse<Proto.EventsBatch>($$"""{ "events": [{{envelope}}] }""");
        Assert.ThrowsAny<Exception>(() => Serializer.EventsFromBytes(batch.ToByteArray(), Now));
    }

    [Fact]
    public void APlayerLacksNothingImportant()
    {
        var player = JsonParser.Default.Parse<Proto.Player>(
            """
            {
              "profile": { "locale": "DE", "registeredAt": "2030-01-01T00:00:00Z", "lastUsedCatalog": {} },
              "inventory": { "lastRegisteredItemId": {} },
              "wallet": { "entries": [{ "amount": 5, "currency": { "value": "gold" }, "source": 4711 }] },
              "schedule": {}
            }
            """);
        var read = Serializer.PlayerFromBytes(player.ToByteArray());
        Assert.Equal(new Locale("de"), read.Profile.Locale.Value);
        Assert.Equal("unknown(4711)", read.Wallet.Money.Keys.Single().Source.ToString());
        Assert.Equal(player.Wallet, Proto.Player.Parser.ParseFrom(Serializer.PlayerToBytes(read)).Wallet);

        // The game may make its sources after the first player was read.
        Assert.Equal("late(4711)", CurrencySource.UserCurrencySource(4611, "late").ToString());
        Assert.Throws<ArgumentException>(() => CurrencySource.UserCurrencySource(4611, "again"));

        foreach (var part in Proto.Player.Descriptor.Fields.InDeclarationOrder().Where(field => field.Accessor.HasValue(player)))
        {
            var partial = player.Clone();
            part.Accessor.Clear(partial);
            Assert.Throws<NexarchException>(() => Serializer.PlayerFromBytes(partial.ToByteArray()));
        }
    }

    [Fact]
    public void ACatalogComesBackPartByPart()
    {
        Tag[] tags = ["weapon", "weapon"];
        var prices = new Prices([new Price(0, TestCatalog.Gold), new Price(5, TestCatalog.Gold)]);
        ItemBlueprint Blueprint(string id) => new(ItemBlueprintId.Unsafe(id), id, tags, EveryKind, prices);
        var localized = new Dictionary<Locale, IReadonlyBundle> { [new Locale("de")] = EveryKind };
        var text = new Text("Hello", new Dictionary<Locale, string> { [new Locale("de")] = "Hallo" });
        PushNotificationDescription[] messages =
        [
            new(new PushNotificationDescriptionId("full"), Option.Some("icon"), Option.Some(text), Option.Some(text), EveryKind),
            new(new PushNotificationDescriptionId("bare"), default, default, default, ReadonlyBundle.Empty),
        ];
        ILootBoxThing[] things =
        [
            LootBoxThingNothing.Instance,
            new LootBoxThingCurrency(TestCatalog.Gold, 1, 5, 2, EveryKind),
            new LootBoxThingItem(TestCatalog.Sword, 1, 5, 2, ReadonlyBundle.Empty),
            new LootBoxThingStackableItem(TestCatalog.Gem, 1, 5, 2, ReadonlyBundle.Empty),
            new LootBoxThingCustom("Custom", 9, 1, 0, EveryKind),
        ];
        var blueprints = new[] { "Odd", "armor_base", "armor_1", "armor_2" }.Select(Blueprint).ToDictionary(blueprint => blueprint.Id);
        var catalog = new CatalogData(
            EveryKind,
            ["text", "int"],
            [
                new ExperimentDescription(
                    new ExperimentId("X"), [new ExperimentRule(ExperimentGroup.Z, 3)], true, Option.Some(Later), default),
            ],
            blueprints,
            [
                new LootBox(LootBoxId.ValueOf("free"), tags, default, []),
                new LootBox(LootBoxId.ValueOf("box"), [], Option.Some(new Price(0, TestCatalog.Gold)),
                [
                    new LootBoxGroup(
                        new LootBoxGroupId("g"), 3, things.Select((thing, number) => new LootBoxGroup.Entry(thing, number, 1))),
                ]),
            ],
            [new Nexarch.Domain.Model.StackableItems.StackableItem(TestCatalog.Gem, "Gem", tags, EveryKind, prices)],
            [
                new CurrencyDescription(TestCatalog.Gold, 0, Option.Some(0), CurrencyType.Tracked),
                new CurrencyDescription(Currency.ValueOf("hard"), 7, default, CurrencyType.Hard),
            ],
            messages.ToDictionary(message => message.Id),
            [new NewsItemDescription(new NewsItemId("n"), localized, EveryKind)],
            CatalogProgressions.Empty);

        var bytes = Serializer.CatalogToBytes(catalog);
        var read = Serializer.CatalogFromBytes(bytes);
        Assert.Equal(bytes, Serializer.CatalogToBytes(read));
        Assert.Equal(catalog.Settings, read.Settings);
        Assert.Equal(catalog.SettingsHiddenFromClient, read.SettingsHiddenFromClient);
        var experiment = read.Experiments.Single();
        Assert.Equal((ExperimentGroup.Z, 3), (experiment.Rules[0].Group, experiment.Rules[0].Weight));
        Assert.Equal((Option.Some(Later), Option.None<DateTimeOffset>()), (experiment.StartsAt, experiment.EndsAt));
        Assert.Equal(catalog.ItemBlueprints.Select(Describe), read.ItemBlueprints.Select(Describe));
        Assert.Equal(things, read.FindLootBox(LootBoxId.ValueOf("box")).Value.Groups.Single().Entries.Select(entry => entry.Thing));
        Assert.Equal([default, Option.Some(new Price(0, TestCatalog.Gold))], read.LootBoxes.Select(lootBox => lootBox.Price));
        Assert.Equal(prices.Values, read.StackableItems.Single().Prices.Values);
        Assert.Equal([Option.Some(0), default], read.Currencies.Select(currency => currency.Limit));
        Assert.Equal("Hallo", read.PushNotificationMessages[messages[0].Id].Body.Value.GetValue(new Locale("de")));
        Assert.Equal(messages[1], read.PushNotificationMessages[messages[1].Id]);
        Assert.Equal(localized, read.News.Single().LocalizedAttributes);
        Assert.Equal(2, read.Progressions.FindProgression("armor").Value.Levels.Count);

        static object Describe(ItemBlueprint blueprint) => (
            blueprint.Id,
            blueprint.Name,
            string.Join(",", blueprint.Tags),
            blueprint.Attributes,
            string.Join(",", blueprint.Prices.Values));
    }

    [Fact]
    public void TextsOfACatalogAreStoredOnceInTheOrderOfTheirAppearance()
    {
        var setting = new DetachedBundle { ["path"] = "value" }.ToReadonly();
        var dto = Proto.CatalogData.Parser.ParseFrom(Serializer.CatalogToBytes(TestCatalog.Data(
            setting, ["path"], [TestCatalog.Blueprint("value", null, "path"), TestCatalog.Blueprint("other")])));
        Assert.Equal(["value", "path", "other"], dto.StringsDirectory);
        Assert.Equal((0, 1), (dto.Settings.Entries[0].Value.StringIdx, dto.Settings.Entries[0].PathStringIdx));
    }

    [Theory]
    [InlineData("""{ "settingsHiddenFromClient": [1], "stringsDirectory": ["a"] }""")]
    [InlineData("""{ "items": [{}, {}], "stringsDirectory": ["a"] }""")]
    [InlineData(
        """{ "lootBoxes": [{ "id": { "value": "a" }, "groups": [{ "entries": [{ "thing": {} }] }] }], "stringsDirectory": ["a"] }""")]
    [InlineData("""{ "items": [{}], "stringsDirectory": ["a"], "progressions": { "entries": [{ "name": "p", "base": "b" }] } }""")]
    public void ABrokenCatalogIsAnError(string content)
    {
        var bytes = JsonParser.Default.Parse<Proto.CatalogData>(content).ToByteArray();
        Assert.ThrowsAny<Exception>(() => Serializer.CatalogFromBytes(bytes));
    }

    [Fact]
    public void LootBoxContentsBecomeDrawable()
    {
        var catalog = JsonParser.Default.Parse<Proto.CatalogData>(
            """
            {
              "stringsDirectory": ["Gold"],
              "progressions": {},
              "items": [{}],
              "lootBoxes": [{
                "id": { "value": "box" },
                "groups": [{
                  "entries": [
                    { "thing": { "currency": { "minAmount": 10, "maxAmount": 3 } }, "weight": 1, "cost": -5 },
                    { "thing": { "custom": { "name": "c", "minQuantity": 10, "maxQuantity": 3 } }, "weight": 1 }
                  ]
                }]
              }]
            }
            """);
        var group = Serializer.CatalogFromBytes(catalog.ToByteArray()).LootBoxes.Single().Groups.Single();
        Assert.Equal(1, group.Volume);
        Assert.Equal(
            [
                new LootBoxGroup.Entry(new LootBoxThingCurrency(Currency.ValueOf("gold"), 10, 10, 1, ReadonlyBundle.Empty), 1, 1),
                new LootBoxGroup.Entry(new LootBoxThingCustom("c", 10, 3, 0, ReadonlyBundle.Empty), 1, 1),
            ],
            group.Entries);
    }

    [Fact]
    public void SquadsAndTheirEventsComeBack()
    {
        var player = new PlayerSnapshotVersioned(TestPlayers.Create().CreateSnapshot(), new PlayerDataVersion(5));
        var id = new PlayerId("Ann");
        var squad = new SquadSnapshot(Now, id, new LobbyId("duo"), [new SquadMemberSnapshot(id, player, Now, EveryKind)]);
        var read = Serializer.SquadSnapshotFromBytes(Serializer.SquadSnapshotToBytes(squad));
        Assert.Equal((Now, id, squad.LobbyId), (read.CreatedAt, read.CreatorId, read.LobbyId));
        AssertSameMember(squad.Players[0], read.Players.Single());

        ISquadEvent[] events =
        [
            new LobbyIdChanged(new LobbyId("duo")),
            new MatchmakingTicketCreated(new TicketId("T9")),
            new PlayerLeft(id),
            new PlayerJoined(id, player, Now, EveryKind),
        ];
        var readEvents = Serializer.SquadEventsFromBytes(Serializer.SquadEventsToBytes(events));
        Assert.Equal(events[..3], readEvents.Take(3));
        var joined = Assert.IsType<PlayerJoined>(readEvents[3]);
        AssertSameMember(
            squad.Players[0], new SquadMemberSnapshot(joined.PlayerId, joined.PlayerSnapshot, joined.JoinedAt, joined.Attributes));
        Assert.Throws<ArgumentException>(
            () => Serializer.SquadEventsFromBytes(new Proto.SquadEventsBatch { Events = { new Proto.SquadEvent() } }.ToByteArray()));

        static void AssertSameMember(SquadMemberSnapshot expected, SquadMemberSnapshot actual)
        {
            Assert.Equal(
                (expected.PlayerId, expected.JoinedAt, expected.Attributes), (actual.PlayerId, actual.JoinedAt, actual.Attributes));
            Assert.Equal(expected.PlayerSnapshot.Version, actual.PlayerSnapshot.Version);
            TestPlayers.AssertEqual(expected.PlayerSnapshot.Snapshot, actual.PlayerSnapshot.Snapshot);
        }
    }

    [Fact]
    public void ClientsTellTheirDeviceAndLanguage()
    {
        var device = new PushTokenId(PushTokenType.Firebase, "device");
        var read = Serializer.ProfileAttributesFromBytes(
            Serializer.ProfileAttributesToBytes(new ProfileAttributes(device, new Locale("de"))));
        Assert.Equal((device, new Locale("de")), (read.PushToken, read.Locale));
        Assert.Empty(Serializer.ProfileAttributesToBytes(ProfileAttributes.Empty));
        Assert.Null(Serializer.ProfileAttributesFromBytes([]).Locale);
    }
}
