namespace Tharn.Meta.VideoAds;

using global::Nexarch.Domain.Model;
using global::Nexarch.Domain.Model.Bundles;
using global::Tharn.Meta.Model;

/// <summary>The video that a player may watch after a match for more of its rewards.</summary>
public sealed class BattleResultVideoAd(IReadonlyBundle profile, IReadonlyBundle catalogSettings)
{
    private const string BonusRoot = "battle_ad_bonus";

    public BattleResultVideoAdSettings Settings { get; } = new(catalogSettings);

    /// <summary>What waits for the player; null where nothing does.</summary>
    public VideoAdBonus? Bonus =>
        profile.GetString(BonusRoot + "/battle_id", null) is { } battleId && profile.ReadMoney(BonusRoot) is [_, ..] rewards
            ? new VideoAdBonus(battleId, rewards)
            : null;

    public bool IsVideoAdLimitReached() =>
        (Settings.LimitAffectsByGlobalLimit && profile.GetInt("video_ad/view_count", 0) >= Settings.GlobalViewLimit)
        || profile.GetInt("battle_ad_view_count", 0) >= Settings.ViewLimit;

    public sealed record VideoAdBonus(string BattleId, IReadOnlyList<Money> Rewards);
}
