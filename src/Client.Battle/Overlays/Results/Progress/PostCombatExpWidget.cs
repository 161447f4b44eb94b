using Client.Texts;
using Client.View;
using Engine;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>The player's level, and how far the match has brought them towards the next.</summary>
public sealed class PostCombatExpWidget : Component
{
    public GainBar ExpSlider = null!;
    public Text PlayerLevel = null!;
    public Text ExpChangeLabel = null!;

    /// <summary>On the way, full.</summary>
    public ColorStyleComponent ExpLevelColorStyle = null!;
    public Button ExpPopUpOpenButton = null!;
    public SceneObject ExpPopUp = null!;
    public Text ExpPopUpExpText = null!;
    public Text ExpPopUpNameText = null!;
    public Text ExpPopUpLevelText = null!;
    public Text ExpPopUpDescriptionText = null!;
    public SceneObject ExpPopUpMaxExpBlock = null!;

    /// <param name="before">As it was before the match paid.</param>
    public void SetData(string playerName, PlayerLevelProgression before, int expChange)
    {
        var (levels, level) = (before.Progression, before.ActualLevel);
        var isMaxed = level >= levels.MaxLevel;
        var low = isMaxed ? 0 : levels.GetLevelLoExpBound(level);
        var range = (isMaxed ? levels.MaxExp : levels.GetLevelHiExpBound(level)) - low;
        var (had, has) = (before.Exp - low, before.Exp + expChange - low);
        var isFull = has >= range;
        SceneObject.Active = true;
        ExpChangeLabel.SceneObject.Active = expChange > 0;
        ExpChangeLabel.Localize("tharn.plus.exp", expChange);
        PlayerLevel.Localize("common.level.plain", level);
        ExpLevelColorStyle.ApplyStyle(isFull ? 1 : 0);
        ExpSlider.Play(Share(had), Share(has));
        ExpPopUpMaxExpBlock.Active = isFull;
        ExpPopUpNameText.WriteTyped(playerName);
        ExpPopUpLevelText.Localize("tooltip.tharn.lvl", level);
        ExpPopUpDescriptionText.Localize(isMaxed ? "tooltip.tharn.maxlvl" : "tooltip.to.main.screen.for.lvlup");
        if (isMaxed) ExpPopUpExpText.Localize("common.maxxp");
        else ExpPopUpExpText.Localize("tharn.exp.to.next.lvl", Math.Min(has, range), range);

        // A level may ask for no experience at all.
        float Share(int exp) => range > 0 ? (float)exp / range : 1;
    }
}
