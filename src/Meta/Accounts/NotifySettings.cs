/*
 * Reads from the catalog's settings how eagerly to announce possible improvements.
 */
namespace Tharn.Meta;

/// <summary>How eagerly a player hears that a creature can be improved.</summary>
public enum LevelUpNotifyMode
{
    Always = 0,
    Optimal = 1,
    Greedy = 2,
}

public sealed record NotifySettings(LevelUpNotifyMode LevelUpNotifyMode)
{
    public static readonly BundlePath LevelUpNotifyPath = "notify_levelup_mode";

    /// <summary>
    /// The match is exact and in lower case: "greedy" gives Greedy, while "Greedy", an unknown word
    /// or a missing setting gives Always.
    /// </summary>
    public static NotifySettings Create(ICatalogData catalog) => new(catalog.Settings.GetString(LevelUpNotifyPath, "always") switch
    {
        "optimal" => LevelUpNotifyMode.Optimal,
        "greedy" => LevelUpNotifyMode.Greedy,
        _ => LevelUpNotifyMode.Always,
    });
}
