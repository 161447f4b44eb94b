using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A creature as a reward.</summary>
public sealed class TharnItemWidget : PoolObject
{
    [Authored]
    private Image _portrait = null!;

    /// <summary>By rank.</summary>
    [Authored]
    private StateStyleComponent _tharnGradeStyle = null!;

    [Authored]
    private SceneObject _rankObject = null!;

    [Authored]
    private Text _rankText = null!;

    [Authored]
    private Text _levelText = null!;

    /// <summary>1 at the highest level.</summary>
    [Authored]
    private ColorStyleComponent _levelColorStyleComponent = null!;

    public void SetActiveRankSymbol(bool isShown) => _rankObject.Active = isShown;

    public void SetView(Sprite? portrait, TharnRank rank)
    {
        SetData(portrait, rank);
        _levelText.SceneObject.Active = false;
    }

    public void SetView(Sprite? portrait, TharnRank rank, int level, bool isMaxLevel)
    {
        SetData(portrait, rank);
        _levelText.SceneObject.Active = true;
        _levelColorStyleComponent.ApplyStyle(isMaxLevel ? 1 : 0);
        _levelText.Localize(LocalizationKeys.Level, level);
    }

    public void SetData(Sprite? portrait, TharnRank rank)
    {
        _portrait.Sprite = portrait;
        _tharnGradeStyle.ApplyStyle((int)rank);
        _rankText.Value = rank.ToString();
    }
}
