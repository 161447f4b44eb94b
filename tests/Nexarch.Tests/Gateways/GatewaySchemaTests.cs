using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Nexarch.Tests.Persistence;
using Game = Nexarch.GameGateway.Protocol;
using Meta = Nexarch.Gateway.Protocol;

namespace Nexarch.Tests.Gateways;

/// <summary>Clients, game servers and backends of different age exchange these bytes.</summary>
public class GatewaySchemaTests
{
    private static readonly FileDescriptor[] GameFiles = [Game.BaseReflection.Descriptor, Game.RequestReflection.Descriptor];

    private static readonly FileDescriptor[] MetaFiles =
    [
        Meta.BaseReflection.Descriptor,
        Meta.RequestReflection.Descriptor,
        Meta.CommandReflection.Descriptor,
        Meta.NotificationReflection.Descriptor,
    ];

    public static TheoryData<MessageDescriptor> AllMessages =>
        [.. GameFiles.Concat(MetaFiles).SelectMany(file => file.MessageTypes).SelectMany(WithNested)];

    [Theory]
    [InlineData("Request", """{ "keepAlive": {} }""", "0A 00")]
    [InlineData("Request", """{ "getCatalogParts": {} }""", "6A 00")]
    [InlineData("Response", """{ "success": { "keepAlive": {} } }""", "0A 02 0A 00")]
    [InlineData("Error", """{ "code": -1 }""", "08 FF FF FF FF FF FF FF FF FF 01")]
    [InlineData("AcceptGameRequest", """{ "clientEndpoint": { "host": "h" } }""", "1A 03 0A 01 68")]
    [InlineData("ExtendGameRequest", """{ "clientEndpoint": {}, "catalogVersion": {} }""", "2A 00 3A 00")]
    [InlineData("GetCatalogRequest", """{ "version": { "value": 5 } }""", "12 02 08 05")]
    [InlineData("PlayerMember", """{ "player": {}, "ticketId": "t" }""", "12 00 1A 01 74")]
    public void GameServersKeepTheirBytes(string message, string content, string bytes) =>
        SchemaTests.AssertBytes(GameFiles, message, content, bytes);

    [Theory]
    [InlineData("Request", """{ "keepAlive": {} }""", "0A 00")]
    [InlineData("Request", """{ "getCatalogUpdates": {} }""", "82 01 00")]
    [InlineData("FactorRefs", """{ "types": ["InstallToken", "GameCenterAuthData"] }""", "0A 02 01 03")]
    [InlineData("InstallToken", """{ "value": "abc" }""", "0A 03 61 62 63")]
    [InlineData("GameCenterAuthData", """{ "timestamp": "18446744073709551615" }""", "20 FF FF FF FF FF FF FF FF FF 01")]
    [InlineData("GetCatalogPartsRequest", """{ "version": {} }""", "0A 00")]
    [InlineData("HandleReceiptRequest.Receipt", """{ "extraPayload": {} }""", "12 00")]
    [InlineData("HandleReceiptResponse.Transaction", """{ "beforeExecution": {} }""", "0A 00")]
    [InlineData("PlayerDataVersion", """{ "value": 300 }""", "08 AC 02")]
    [InlineData("CatalogVersion", """{ "value": -1 }""", "08 FF FF FF FF FF FF FF FF FF 01")]
    [InlineData("HostAndPort", """{ "host": "h", "port": 7777 }""", "0A 01 68 10 E1 3C")]
    [InlineData("Transaction", """{ "versionBeforeExecution": 3, "versionAfterExecution": 4 }""", "08 03 10 04")]
    [InlineData("Transaction", """{ "executedAt": "1970-01-01T00:00:00Z" }""", "22 00")]
    [InlineData("BoundFactors", """{ "googleId": true, "gameCenterId": true }""", "10 01 18 01")]
    [InlineData("CreateAndJoinSquadRequest", """{ "lobbyId": "d", "attributes": {} }""", "0A 01 64 12 00")]
    [InlineData("CreateAndJoinSquadResponse", """{ "squadSnapshotVersion": 1, "squadSnapshot": "AA==" }""", "10 01 1A 01 00")]
    [InlineData("JoinSquadResponse", """{ "squadSnapshotVersion": 1, "squadSnapshot": "AA==" }""", "08 01 12 01 00")]
    public void ClientsKeepTheirBytes(string message, string content, string bytes) =>
        SchemaTests.AssertBytes(MetaFiles, message, content, bytes);

    /// <summary>Each message with each of its fields set, one member of a union after the other.</summary>
    [Theory]
    [MemberData(nameof(AllMessages))]
    public void EveryMessageComesBackWhole(MessageDescriptor type)
    {
        var variants = Math.Max(1, type.Oneofs.Select(union => union.Fields.Count).DefaultIfEmpty().Max());
        for (var variant = 0; variant < variants; variant++)
        {
            var message = Fill(type, variant, depth: 0);
            Assert.Equal(message, type.Parser.ParseFrom(message.ToByteArray()));
            Assert.Equal(type.Fields.InFieldNumberOrder().Count == 0, message.CalculateSize() == 0);
        }
    }

    [Fact]
    public void AnAnswerOfANewerBackendIsKept()
    {
        byte[] unknownKind = [0x7A, 0x02, 0x08, 0x01];
        var success = Meta.Response.Types.Success.Parser.ParseFrom(unknownKind);
        Assert.Equal(Meta.Response.Types.Success.ValueOneofCase.None, success.ValueCase);
        Assert.Equal(unknownKind, success.ToByteArray());
    }

    private static IEnumerable<MessageDescriptor> WithNested(MessageDescriptor type) =>
        type.NestedTypes.SelectMany(WithNested).Prepend(type);

    private static IMessage Fill(MessageDescriptor type, int variant, int depth)
    {
        var message = type.Parser.ParseFrom([]);
        var chosen = type.Oneofs.Select(union => union.Fields[variant % union.Fields.Count]).ToHashSet();
        foreach (var field in type.Fields.InFieldNumberOrder().Where(field => field.ContainingOneof is null || chosen.Contains(field)))
        {
            var value = Value(field, variant, depth + 1);
            if (field.IsRepeated)
            {
                var list = (IList)field.Accessor.GetValue(message);
                list.Add(value);
                list.Add(value);
            }
            else
            {
                field.Accessor.SetValue(message, value);
            }
        }

        return message;
    }

    private static object Value(FieldDescriptor field, int variant, int depth) => field.FieldType switch
    {
        FieldType.Message => Fill(field.MessageType, variant, depth),
        FieldType.String => $"{field.Name} ü",
        FieldType.Bytes => ByteString.CopyFrom(0, (byte)depth, 255),
        FieldType.Bool => true,
        FieldType.UInt64 => ulong.MaxValue - (ulong)field.FieldNumber,
        FieldType.Int64 => long.MaxValue - field.FieldNumber,
        FieldType.Int32 => -field.FieldNumber,
        FieldType.Enum => Meta.FactorRefs.Types.FactorType.GameCenterAuthData,
        _ => throw new NotSupportedException(field.FullName),
    };
}
