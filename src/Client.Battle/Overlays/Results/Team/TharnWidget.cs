using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A creature's face in the colour of its rank, with its level.</summary>
public sealed class TharnWidget : Component
{
    [Authored]
    private Image _portrait = null!;

    [Authored]
    private ColorStyleComponent _rankStyle = null!;

    [Authored]
    private Text _level = null!;

    /// <summary>1 at the highest level.</summary>
    [Authored]
    private ColorStyleComponent _levelStyle = null!;

    [Authored]
    private SceneObject _fullExpCorner = null!;

    public void SetOwnedState(Sprite? portrait, int grade, int level, bool hasFullExp, bool isHighestLevel)
    {
        _fullExpCorner.Active = hasFullExp;
        (_portrait.Sprite, _portrait.Enabled) = (portrait, portrait is not null);
        _rankStyle.ApplyStyle(StyleEnumsExtensions.RankToStyle((TharnRank)grade));
        _level.Localize(LocalizationKeys.Level, level);
        _levelStyle.ApplyStyle(isHighestLevel ? 1 : 0);
    }
}
