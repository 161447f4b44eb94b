using Nexarch.Domain.Model.Bundles;
using Tharn.Meta;

namespace Tharn.Net;

/// <summary>A creature that a participant brings into the match, with what it wears.</summary>
public sealed record DropTeamTharn
{
    public required DropTeamTharnStats Stats { get; init; }

    /// <summary>The player's own creature; 0 where nobody owns it.</summary>
    public int ItemId { get; init; }

    public DropTeamTharnAbility[] Abilities { get; init; } = [];

    public DropTeamTharnDetail[] WeaponDetails { get; init; } = [];

    public DropTeamTharnDetail[] ArmorDetails { get; init; } = [];

    /// <summary>How a bot plays the creature, by the strategy's name; empty for the usual way.</summary>
    public string BotBehaviour { get; init; } = "";

    public override string ToString() =>
        $"DbId: {Stats.TharnDbId} \nLevel : {Stats.Level} \n"
        + string.Concat(Abilities.Select(ability => $"Ability Id: {ability.AbilityDbId} \n"))
        + string.Concat(WeaponDetails.Select(detail => $"Weapon detail Id: {detail.DbId} \n"))
        + string.Concat(ArmorDetails.Select(detail => $"Armor detail Id: {detail.DbId} \n"));
}

public sealed record DropTeamTharnStats
{
    public int TharnDbId { get; init; }

    public TharnSize Size { get; init; }

    public int Level { get; init; }

    public int Grade { get; init; }

    public int Power { get; init; }

    /// <summary>The creature's attributes at its level; without them every number is its default.</summary>
    public IReadonlyBundle? Bundle { get; init; }
}

public sealed record DropTeamTharnAbility
{
    public AbilityMetaState State { get; init; }

    public int AbilityDbId { get; init; }

    public IReadonlyBundle? Bundle { get; init; }

    public Rarity Rarity { get; init; }

    /// <summary>By which details change the ability's attributes.</summary>
    public string? Name { get; init; }
}

/// <summary>A slot for a detail, and what is in it.</summary>
public readonly record struct DropTeamTharnDetail(bool IsDetailInstalled, int DbId, int SlotId, IReadonlyBundle? Bundle);

/// <summary>What the others see of a participant's account.</summary>
public readonly record struct ClientProfileInfo(int AccountLevel, int AccountMaxLevel, string LeagueId, int Rating);

/// <summary>Where the creatures of a match's participants come from.</summary>
public interface IDropTeamBuilderStrategy
{
    void GatherDropTeam(List<DropTeamTharn> dropTeam, string clientProfileId);

    ClientProfileInfo GatherClientProfileInfo(string clientProfileId);
}
