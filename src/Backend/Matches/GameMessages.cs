using Google.Protobuf;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Sandbox;
using static Nexarch.Gateway.Protocol.FindGameResponse.Types;
using Client = Nexarch.Gateway.Protocol;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Matches;

/// <summary>Matches and those who play in them, as messages. A match is stored as its host gets it.</summary>
internal static class GameMessages
{
    public static GameRecord ToRecord(this PlannedGame game, GameId id, string lobby, CatalogVersion catalog) => new()
    {
        Id = new() { Value = id.Value },
        LobbyId = new() { Value = lobby },
        Attributes = new() { Data = Wrap(Serializer.BundleToBytes(game.Attributes)) },
        Teams = { game.Teams.Select(ToDto) },
        CatalogId = new() { Value = Nexarch.Domain.Model.Catalogs.CatalogId.Default.Value },
        CatalogVersion = new() { Value = catalog.Value },
    };

    /// <summary>The same match with more said of its players.</summary>
    public static PlannedGame WithAttributes(this PlannedGame game, Func<PlayerId, Dictionary<BundlePath, BundleValue>> describe) =>
        game with
        {
            Teams =
        [
            .. game.Teams.Select(team => new Team(team.Id, team.Members.Select(member => member is GameMemberPlayer player
                ? new GameMemberPlayer(player.Id, player.TicketId, player.Snapshot, new MergedAttributes(
                    player.Attributes, new ReadonlyBundle(describe(player.Id), copyOnWrite: false)))
                : member))),
        ],
        };

    public static GameProto.PlayerMember ToDto(this GameMemberPlayer player) => new()
    {
        Player = ToPlayer(player),
        Attributes = new() { Data = Wrap(Serializer.BundleToBytes(player.Attributes)) },
        TicketId = player.TicketId.Map(ticket => ticket.Value).GetOrElse(""),
    };

    public static GameMemberPlayer ToModel(this GameProto.PlayerMember player) => new(
        new PlayerId(player.Player.Id.Value),
        player.TicketId.Length == 0 ? default : Option.Some(new TicketId(player.TicketId)),
        Serializer.PlayerFromBytes(player.Player.Data.ToByteArray()),
        Serializer.BundleFromBytes(player.Attributes.Data.ToByteArray()));

    public static IEnumerable<GameProto.PlayerMember> Players(this GameRecord game) =>
        game.Teams.SelectMany(team => team.Members).Select(member => member.Player).Where(player => player is not null);

    /// <summary>Everybody in the match with their data, bots included.</summary>
    public static IEnumerable<GameProto.Player> Participants(this GameRecord game) =>
        game.Teams.SelectMany(team => team.Members).Select(member => member.Player?.Player ?? member.Bot.Player);

    /// <summary>What a player is told of a match that their own process runs.</summary>
    public static LocalGameFound ToLocalGame(this GameRecord game) => new()
    {
        Id = new() { Value = game.Id.Value },
        Attributes = new() { Data = game.Attributes.Data },
        CatalogVersion = new() { Value = game.CatalogVersion.Value },
        Teams =
        {
            game.Teams.Select(team =>
                new Client.Team { Id = new() { Value = team.Id.Value }, Members = { team.Members.Select(ToClient) } }),
        },
    };

    /// <summary>
    /// What others see of a player on their screens. Money, plans, devices and what operators wrote to him are nobody's business.
    /// </summary>
    public static PlayerSnapshot ForOthers(this PlayerSnapshot player, GameModel game) => player with
    {
        Profile = player.Profile with
        {
            Attributes = new ReadonlyBundle(
                player.Profile.Attributes.Where(one => one.Key != PlayerRequests.Answers && !game.IsPrivate(one.Key))
                    .ToDictionary(one => one.Key, one => one.Value, BundlePathComparer.Instance),
                copyOnWrite: false),
        },
        Wallet = WalletSnapshot.Empty,
        Schedule = Nexarch.Domain.Model.Schedule.ScheduleSnapshot.Empty,
        PushTokenStorage = PushTokenStorageSnapshot.Empty,
    };

    private static Client.Member ToClient(GameProto.Member member) => member.Player is { } player
        ? new()
        {
            Player = new()
            {
                Id = new() { Value = player.Player.Id.Value },
                Player = new() { Data = player.Player.Data },
                Attributes = new() { Data = player.Attributes.Data },
                TicketId = player.TicketId,
            },
        }
        : new()
        {
            Bot = new()
            {
                Id = new() { Value = member.Bot.Player.Id.Value },
                Player = new() { Data = member.Bot.Player.Data },
                Attributes = new() { Data = member.Bot.Attributes.Data },
            },
        };

    private static GameProto.Team ToDto(Team team) =>
        new() { Id = new() { Value = team.Id.Value }, Members = { team.Members.Select(ToDto) } };

    private static GameProto.Member ToDto(IGameMember member) => member is GameMemberPlayer player
        ? new() { Player = player.ToDto() }
        : new()
        {
            Bot = new()
            {
                Player = ToPlayer(member),
                Attributes = new() { Data = Wrap(Serializer.BundleToBytes(member.Attributes)) }
            }
        };

    /// <summary>A match needs nobody's devices.</summary>
    private static GameProto.Player ToPlayer(IGameMember member) => new()
    {
        Id = new() { Value = member.Id.Value },
        Data = Wrap(Serializer.PlayerToBytes(member.Snapshot with { PushTokenStorage = PushTokenStorageSnapshot.Empty })),
    };

    private static ByteString Wrap(byte[] bytes) => UnsafeByteOperations.UnsafeWrap(bytes);
}
