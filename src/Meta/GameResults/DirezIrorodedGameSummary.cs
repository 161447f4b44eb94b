namespace Tharn.Meta.GameResults;

using global::Nexarch.Domain.Model;
using global::Nexarch.Domain.Model.Bundles;
using global::Tharn.Meta.Leagues;
using global::Tharn.Meta.Model;

/// <summary>How a match went for one participant, read from the scoreline that the backend has stored.</summary>
public sealed class DirezIrorodedGameSummary(IReadonlyBundle data)
{
    private const string AchievementCollection = "achievement";

    private IReadOnlyList<Achievement>? _achievements;

    public string Team => data["team"].AsString();

    /// <summary>Null after a draw.</summary>
    public string? WinnerTeam => data.GetString("win_team", null);

    /// <summary>1 for the best.</summary>
    public int PlaceInTeam => data["place_in_team"].AsInt();

    /// <summary>Those of an unknown type are left out: a newer backend may know more of them.</summary>
    public IReadOnlyList<Achievement> Achievements => _achievements ??= [.. Groups().Select(ReadAchievement).OfType<Achievement>()];

    public LeagueTransition LeagueTransition =>
        new(data.GetString("league/old_group_id", null), data.GetString("league/new_group_id", null));

    private IEnumerable<string> Groups() => data
        .Select(entry => entry.Key.Value.Split('/'))
        .Select(path => path is [AchievementCollection, var text, _] && int.TryParse(text, out var number) ? number : -1)
        .Where(number => number >= 0).Distinct().Order()
        .Select(number => $"{AchievementCollection}/{number}");

    private Achievement? ReadAchievement(string group)
    {
        if (!AchievementType.TryParse(data.GetString(group + "/type", null) ?? "", out var type)) return null;
        var path = $"{group}/{type.DataKey}";
        var value = type == AchievementType.PlaceInTeam ? data[path].AsInt() : type.DataKey is null ? 0 : data.GetInt(path, 0);
        var main = data.GetString(group + "/main_reward_currency", null);
        return new Achievement(
            type, value, new GameReward(data.GetInt(group + "/rating", 0), data.ReadMoney(group)),
            main is null ? null : Currency.ValueOf(main));
    }
}
