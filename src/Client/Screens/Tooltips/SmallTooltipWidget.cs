/*
 * Shows a short description, with a coloured heading, a heading whose colour is left alone, or
 * none. The overload with a RewardColor applies the style and passes the rest on to the second
 * one. As the panel is used again and again, each way of filling it sets the heading's visibility
 * anew.
 */
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>The colours that a reward is known by.</summary>
public enum RewardColor
{
    /// <summary>
    /// The numbers are passed to ApplyStyle as they are, so they must match the order of the
    /// authored heading styles.
    /// </summary>
    Hard = 0,
    Soft = 1,
    Green = 2,
    Red = 3,
    Key = 4,
    BattlePass = 5,
}

/// <summary>One sentence, with or without a heading.</summary>
public sealed class SmallTooltipWidget : ItemTooltipBase
{
    [Authored]
    private Text _header = null!;

    /// <summary>By <see cref="RewardColor"/>.</summary>
    [Authored]
    private BaseStyleComponent _headerStyle = null!;

    [Authored]
    private Text _description = null!;

    public void SetView(RewardColor rewardColor, string descriptionKey, string headerKey, params object?[] headerParams)
    {
        _headerStyle.ApplyStyle((int)rewardColor);
        SetView(descriptionKey, headerKey, headerParams);
    }

    /// <summary>
    /// The heading keeps the style of the last call that gave a colour.
    /// </summary>
    public void SetView(string descriptionKey, string headerKey, object?[] headerParams)
    {
        _header.SceneObject.Active = true;
        _header.Localize(headerKey, headerParams);
        _description.Localize(descriptionKey);
    }

    /// <summary>
    /// Here the parameters go into the description; in the overloads with a heading they go into
    /// the heading.
    /// </summary>
    public void SetView(string descriptionKey, object?[] descriptionParams)
    {
        _header.SceneObject.Active = false;
        _description.Localize(descriptionKey, descriptionParams);
    }
}
