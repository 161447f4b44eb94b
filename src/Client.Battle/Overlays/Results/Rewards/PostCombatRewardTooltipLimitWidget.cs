using Client.View;
using Engine;
using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>How much of one currency the player has earned today, of how much.</summary>
public sealed class PostCombatRewardTooltipLimitWidget : Component
{
    private const int ValueStyle = 0;
    private const int MaxStyle = 1;
    private const int ReachedStyle = 2;

    [Authored]
    private Text _rewardLimitValue = null!;

    [Authored]
    private Text _rewardLimitMax = null!;

    [Authored]
    private ColorStyleComponent _rewardLimitValueColor = null!;

    [Authored]
    private ColorStyleComponent _rewardLimitMaxColor = null!;

    [Authored]
    private ColorStyleComponent _rewardLimitSeparatorColor = null!;

    /// <summary>Stays away where its currency has no limit.</summary>
    public void SetRewardLimit(IEnumerable<TharnRewardLimit.FarmedRewardLimit> limits, Currency currency)
    {
        var limit = limits.LastOrDefault(candidate => candidate.Currency == currency);
        SceneObject.Active = limit.Currency is not null;
        (_rewardLimitValue.Value, _rewardLimitMax.Value) = (limit.Farmed.ToString(), limit.Max.ToString());
        _rewardLimitValueColor.ApplyStyle(limit.IsLimitReached ? ReachedStyle : ValueStyle);
        _rewardLimitMaxColor.ApplyStyle(limit.IsLimitReached ? ReachedStyle : MaxStyle);
        _rewardLimitSeparatorColor.ApplyStyle(limit.IsLimitReached ? ReachedStyle : MaxStyle);
    }
}
