using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Tharn.Common.Logger;

namespace Tharn.Net;

/// <summary>Reads what a match needs out of a player's stored data. Used by several threads.</summary>
public interface IPlayerDataReader
{
    /// <summary>The creatures of the open drop-team slots, in slot order.</summary>
    IReadOnlyList<DropTeamTharn> ReadDropTeam(PlayerSnapshot snapshot);

    ClientProfileInfo ReadProfile(PlayerSnapshot snapshot);
}

/// <summary>A participant as the backend sent it, before and while it plays.</summary>
public sealed class PlayerProfile(IGameMember member, MetaTeam team, IPlayerDataReader reader, double timeS) : IPlayerProfile
{
    private IReadOnlyList<DropTeamTharn>? _dropTeam;

    public string PlayerId { get; } = member.Id.Value;

    public string Name => member.Snapshot.Profile.Name;

    public bool IsBotOrigin { get; } = member is GameMemberBot;

    public IGameMember Member => member;

    public MetaTeam Team => team;

    public double CreationTimeS => timeS;

    /// <summary>Null until a worker thread has read them.</summary>
    public IReadOnlyList<DropTeamTharn>? DropTeam => Volatile.Read(ref _dropTeam);

    public bool IsInitialized => DropTeam is not null;

    /// <summary>Reads the creatures on a worker thread. A player whose creatures can't be read never gets ready.</summary>
    public Task InitializeAsync() => Task.Run(() =>
    {
        try
        {
            Volatile.Write(ref _dropTeam, reader.ReadDropTeam(member.Snapshot));
        }
        catch (Exception mistake)
        {
            Log.Exception(mistake);
        }
    });
}
