using Backend.Matches;
using Google.Protobuf;
using Nexarch.Domain.Model;
using Nexarch.Infrastructure;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Players;

/// <summary>
/// Deletes accounts: who the player was goes out of all that is stored, and whoever comes from his installation is somebody new. What he
/// owned and played stays, as nobody's.
/// </summary>
public sealed class Protection(Engine engine, SqlStorage storage)
{
    public void Protect(PlayerState player)
    {
        // Matches that still run would bring his name back with their results.
        foreach (var (id, bytes) in storage.Games.FindWith(player.PlayerId))
        {
            var game = GameRecord.Parser.ParseFrom(bytes);
            var participant = game.Participants().FirstOrDefault(one => one.Id.Value == player.PlayerId.Value);
            if (participant is null) continue;
            var snapshot = Serializer.PlayerFromBytes(participant.Data.ToByteArray());
            var nameless = snapshot with { Profile = snapshot.Profile with { Name = "", Locale = default } };
            participant.Data = ByteString.CopyFrom(Serializer.PlayerToBytes(nameless));
            storage.Games.Replace(id, game.ToByteArray());
        }

        engine.Execute(
            player,
            OperationSource.AdministrationPanel,
            RequestId.Generate(),
            TransactionId.Generate(),
            (_, _, his) => PlayerRequests.Forget(his.Profile.Attributes));
        engine.ProtectPersonalData(player);
    }
}
