/*
 * Takes the measure of a player at one moment, so that two moments can be compared and many
 * players averaged. The constructor reads all values from a snapshot, IsBeyond tells whether
 * anything lasting was gained since an earlier one, and Average makes the figures for a report.
 */
namespace Tharn.Meta.Bench;

/// <summary>What a player owns that lasts.</summary>
internal readonly record struct Progress(
    double Creatures, double TopFive, double Parts, double Account, double Rating, double Levels, double Opened)
{
    /// <summary>
    /// TopFive takes fewer creatures if there are not five: levels 9, 7 and 4 give 6.67. Without
    /// any creature Average throws.
    /// </summary>
    public Progress(TharnPlayerSnapshot player)
        : this(
            player.Inventory.FindAllTharn().Count,
            player.Inventory.FindAllTharn().Select(tharn => tharn.Level).OrderDescending().Take(5).Average(),
            player.Inventory.WeaponDetails.Count(detail => !detail.Blueprint.Default)
                + player.Inventory.ArmorDetails.Count(detail => !detail.Blueprint.Default),
            player.Profile.Progression.Value.ActualLevel,
            player.Profile.League.Rating.Value,
            player.Inventory.FindAllTharn().Sum(tharn => tharn.Level),
            player.DropTeam.FindAllOpenSlots().Count()
                + player.Inventory.FindAllTharn().Sum(tharn => tharn.Abilities.Count(ability => ability.Lock.IsUnlocked)))
    {
    }

    /// <summary>
    /// One gain is enough. Rating and TopFive do not count, but a creature that rises a level shows
    /// in Levels.
    /// </summary>
    public bool IsBeyond(Progress before) =>
        Creatures > before.Creatures || Parts > before.Parts || Account > before.Account || Levels > before.Levels
        || Opened > before.Opened;

    /// <summary>
    /// Levels and Opened are left at 0, so an average is of no use to IsBeyond. An empty collection
    /// throws.
    /// </summary>
    public static Progress Average(IReadOnlyCollection<Progress> players) => new(
        players.Average(one => one.Creatures),
        players.Average(one => one.TopFive),
        players.Average(one => one.Parts),
        players.Average(one => one.Account),
        players.Average(one => one.Rating),
        0,
        0);
}
