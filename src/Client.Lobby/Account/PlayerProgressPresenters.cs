using ReactiveBindings;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The account's level; nothing is written where the game has none.</summary>
public sealed class PlayerExperiencePresenter : Presenter
{
    public PlayerExperiencePresenter(PlayerProfileProperties profile, TharnPlayerSnapshot player)
    {
        if (!player.Profile.Progression.TryGetValue(out var progress)) return;
        profile.Exp.Value = progress.NormalizedExp;
        profile.CurrentLevelExp.Value = progress.Exp;
        // Nothing leads on from the last level. Players can even be beyond it, since nobody loses one.
        var isLast = progress.ActualLevel >= progress.Progression.MaxLevel;
        profile.NextLevelExp.Value = isLast ? progress.Progression.MaxExp : progress.Progression.GetLevelHiExpBound(progress.ActualLevel);
        profile.Level.Value = progress.ActualLevel;
        profile.MaxLevel.Value = progress.Progression.MaxLevel;
    }
}

/// <summary>One entry for each level of the account.</summary>
public sealed class PlayerLevelRewardsPresenter : Presenter
{
    public PlayerLevelRewardsPresenter(PlayerProfileProperties profile, TharnPlayerSnapshot player)
    {
        if (!player.Profile.Progression.TryGetValue(out var progress)) return;
        profile.LevelRewards.Fill(progress.Progression.MaxLevel,
            static (item, index) => new LevelRewardProperties(item).Level.Value = index + 1);
    }
}

public sealed class PlayerLeaguePresenter : Presenter
{
    public PlayerLeaguePresenter(PlayerProfileProperties profile, ITharnDb tharnDb, TharnPlayerSnapshot player, Action openLeagues)
    {
        var league = player.Profile.League;
        if (tharnDb.GetLeagueSettings(league.Group.Id.Value) is { } settings)
            (profile.LeagueNumber.Value, profile.LeagueName.Value) = (settings.Id, settings.LeagueName);
        profile.LeagueRating.Value = league.Rating.Value;
        Lifetime.Retain(profile.ToLeagues.Subscribe(openLeagues));
    }
}
