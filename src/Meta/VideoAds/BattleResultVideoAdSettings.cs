namespace Tharn.Meta.VideoAds;

using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Experiments;

/// <summary>What the catalog says about the video after a match. A limit that it doesn't name allows none.</summary>
public sealed class BattleResultVideoAdSettings(IReadonlyBundle settings)
{
    public const int NoOfferLimit = -1;

    private const string OfferLimitKey = "ad/postcombat/offer_ad_popup/view_limit";

    private static readonly ExperimentId PostCombatOfferAdPopup = new("postcombat_offer_ad_popup");

    public int? RewardBonusPercent => settings.GetInt("ad/postcombat/reward_bonus", 0) is > 0 and var percent ? percent : null;

    /// <summary>Of these videos in a day; null for any number.</summary>
    public int? ViewLimit => Limit("ad/postcombat/view_limit");

    /// <summary>Of all videos in a day; null for any number.</summary>
    public int? GlobalViewLimit => Limit("ad/view_limit");

    public bool LimitAffectsByGlobalLimit => settings.GetBool("ad/postcombat/daily_limit_toggle", false);

    public string Placement => settings.GetString("ad/postcombat/placement", null) ?? "";

    /// <summary>How often a player who goes on without the video is asked once more.</summary>
    public int OfferAdPopupViewLimit(ExperimentsSnapshot experiments)
    {
        var common = settings.GetInt(OfferLimitKey, 0);
        return experiments.GetExperimentGroup(PostCombatOfferAdPopup).TryGetValue(out var group)
            ? settings.GetInt($"{OfferLimitKey}_{group}", common)
            : common;
    }

    private int? Limit(BundlePath key) => settings.GetInt(key, 0) is >= 0 and var limit ? limit : null;
}
