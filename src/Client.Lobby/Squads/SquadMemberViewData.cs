using Tharn.Meta;

namespace Client.Lobby;

/// <summary>What the squad's screens show of a member.</summary>
public sealed class SquadMemberViewData
{
    public SquadMemberViewData(string playerId, TharnPlayerSnapshot snapshot)
    {
        PlayerId = playerId;
        UpdateData(snapshot);
    }

    /// <summary>For somebody who is known without all his data.</summary>
    internal SquadMemberViewData(
        string playerId, string name, int level, string leagueId, IReadOnlyList<TharnRewardContent> dropTeam, int power) =>
        (PlayerId, Name, Level, LeagueId, DropTeam, Power) = (playerId, name, level, leagueId, dropTeam, power);

    public string PlayerId { get; }

    public bool IsOwn { get; set; }

    public bool IsLeader { get; set; }

    public string Name { get; private set; } = "";

    public int Level { get; private set; }

    /// <summary>0 where levels have no end.</summary>
    public int MaxLevel { get; internal set; }

    public bool IsHighestLevel => MaxLevel > 0 && Level >= MaxLevel;

    public string LeagueId { get; private set; } = "";

    /// <summary>In the order of the team's slots.</summary>
    public IReadOnlyList<TharnRewardContent> DropTeam { get; private set; } = [];

    /// <summary>Of all creatures in the team.</summary>
    public int Power { get; private set; }

    public void UpdateData(TharnPlayerSnapshot snapshot)
    {
        (Name, Level, LeagueId) = (snapshot.Profile.Name, snapshot.Level, snapshot.Profile.League.Group.Id.Value);
        MaxLevel = snapshot.Profile.Progression.Map(progression => progression.Progression.MaxLevel).GetOrElse(0);
        var team = snapshot.DropTeam.FindAllInstalledTharn().ToList();
        DropTeam = [.. team.Select(tharn => TharnRewardContent.Create(tharn, tharn.Blueprint))];
        Power = team.Sum(tharn => tharn.FullPower.FullPower);
    }
}
