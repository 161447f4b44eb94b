using Google.Protobuf;
using Google.Protobuf.Reflection;
using Nexarch.Serialization.Proto;

namespace Nexarch.Tests.Persistence;

/// <summary>Stored players and old clients hold these bytes: a change that breaks one of them loses data.</summary>
public class SchemaTests
{
    private static readonly FileDescriptor[] Files =
    [
        CommonReflection.Descriptor,
        PlayerReflection.Descriptor,
        CatalogReflection.Descriptor,
        EventReflection.Descriptor,
        MatchmakingReflection.Descriptor,
    ];

    [Theory]
    [InlineData("BundleValue", """{ "long": 0 }""", "10 00")]
    [InlineData("BundleValue", """{ "bool": false }""", "20 00")]
    [InlineData("BundleValue", """{ "double": 0 }""", "19 00 00 00 00 00 00 00 00")]
    [InlineData("BundleValue", """{ "stringIdxArray": { "value": [0, 5] } }""", "6A 04 0A 02 00 05")]
    [InlineData("PushTokenId", """{ "deviceRegistrationToken": "t" }""", "12 01 74")]
    [InlineData(
        "Player",
        """
        {
          "profile": {}, "inventory": {}, "wallet": {}, "experiments": {}, "schedule": {}, "protectedPersonalDataInfo": {},
          "pushTokenStorage": {}, "migrations": {}
        }
        """,
        "0A 00 12 00 1A 00 22 00 2A 00 32 00 3A 00 42 00")]
    [InlineData("Migrations", """{ "lastKnownMigrationOnProfileCreate": -1 }""", "08 FF FF FF FF FF FF FF FF FF 01")]
    [InlineData(
        "Wallet.Entry",
        """{ "amount": 5, "currency": { "value": "soft" }, "source": 102 }""",
        "08 05 12 06 0A 04 73 6F 66 74 18 66")]
    [InlineData("Inventory", """{ "stackableItems": [{ "id": { "value": "x" }, "amount": 3 }] }""", "2A 07 0A 03 0A 01 78 10 03")]
    [InlineData("ExperimentEntry", """{ "group": 8 }""", "10 08")]
    [InlineData("Schedule.Task", """{ "executeInBackground": true }""", "28 01")]
    [InlineData("ProtectedPersonalDataInfo", """{ "hashes": ["", "ab"] }""", "1A 00 1A 02 61 62")]
    [InlineData("ItemBlueprint", """{ "id": 3, "name": 4, "tags": [0, 5] }""", "08 03 10 04 1A 02 00 05")]
    [InlineData(
        "CatalogData", """{ "currencies": [{ "initialAmount": 100 }], "stringsDirectory": ["gold"] }""", "32 02 10 64 4A 04 67 6F 6C 64")]
    [InlineData("LootBoxGroupEntry", """{ "thing": { "nothing": {} }, "weight": 10, "cost": 1 }""", "0A 02 0A 00 10 0A 18 01")]
    [InlineData("LootBoxGroupEntry", """{ "weight": -1 }""", "10 FF FF FF FF FF FF FF FF FF 01")]
    [InlineData("CurrencyDescription", """{ "currency": 1, "limit": {} }""", "08 01 1A 00")]
    [InlineData(
        "LootBoxThing",
        """{ "currency": { "currency": 2, "minAmount": 1, "maxAmount": 5, "step": 1 } }""",
        "12 08 08 02 10 01 18 05 20 01")]
    [InlineData("NewsItemDescription", """{ "id": "ab", "localizedAttributes": { "en": {} } }""", "0A 02 61 62 1A 06 0A 02 65 6E 12 00")]
    [InlineData("EventEnvelope", """{ "stage": 11 }""", "18 0B")]
    [InlineData("Event", """{ "experimentEnded": {} }""", "62 00")]
    [InlineData("Event", """{ "migrationProcessed": {} }""", "B2 01 00")]
    [InlineData("TaskUpdated", """{ "newExecuteAt": "1970-01-01T00:00:00Z", "newParameters": {} }""", "1A 00 22 00")]
    [InlineData(
        "LootBoxGranted", """{ "instanceId": { "value": 7 }, "lootBoxId": { "value": "abc" } }""", "0A 02 08 07 12 05 0A 03 61 62 63")]
    [InlineData("NameChanged", """{ "new": "Bo" }""", "12 02 42 6F")]
    [InlineData("MigrationProcessed", """{ "id": 3, "processedAt": "1970-01-01T00:00:01Z" }""", "08 03 12 02 08 01")]
    [InlineData("Event", """{ "localChanged": { "newValue": "en" } }""", "A2 01 04 0A 02 65 6E")]
    [InlineData("SquadEventsBatch", """{ "events": [{ "playerLeft": { "playerId": "p1" } }] }""", "0A 06 12 04 0A 02 70 31")]
    [InlineData("SquadEvent", """{ "lobbyIdChanged": { "lobbyId": "duo" } }""", "22 05 0A 03 64 75 6F")]
    [InlineData("SquadEvent", """{ "joinedMatchmaking": { "ticketId": "t9" } }""", "1A 04 0A 02 74 39")]
    [InlineData(
        "SquadEvent", """{ "playerJoined": { "playerId": "p2", "playerVersion": 1, "player": {} } }""", "0A 08 0A 02 70 32 10 01 1A 00")]
    [InlineData(
        "SquadSnapshot",
        """
        {
          "creatorId": "p1", "lobbyId": "duo",
          "members": [{ "playerId": "p1", "playerVersion": 5 }, { "playerId": "p2", "playerVersion": 1 }]
        }
        """,
        "0A 02 70 31 1A 03 64 75 6F 22 06 0A 02 70 31 10 05 22 06 0A 02 70 32 10 01")]
    public void MessagesKeepTheirBytes(string message, string content, string bytes) => AssertBytes(Files, message, content, bytes);

    internal static void AssertBytes(IEnumerable<FileDescriptor> files, string message, string content, string bytes)
    {
        var type = files.Select(file => Find(file.MessageTypes, message)).First(found => found is not null)!;
        var parsed = JsonParser.Default.Parse(content, type);
        Assert.Equal(bytes, BitConverter.ToString(parsed.ToByteArray()).Replace('-', ' '));
        Assert.Equal(parsed, type.Parser.ParseFrom(parsed.ToByteArray()));
    }

    private static MessageDescriptor? Find(IEnumerable<MessageDescriptor> types, string name) =>
        types.Select(type => type.FullName == name ? type : Find(type.NestedTypes, name)).FirstOrDefault(type => type is not null);
}
