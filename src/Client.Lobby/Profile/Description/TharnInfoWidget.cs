using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>What a creature's level looks like.</summary>
public enum TharnExpLook
{
    Default = 0,
    LevelUpConfirmation = 1,
    NewLevel = 2,
    NewRank = 3,
    RankUpConfirmation = 4,
    MaxLevel = 5,
}

/// <summary>A creature's name, family, rank and level.</summary>
public sealed class TharnInfoWidget : Component
{
    public Button Info = null!;

    [Authored]
    private Text _tharnName = null!;

    [Authored]
    private Text _level = null!;

    [Authored]
    private Text _rank = null!;

    [Authored]
    private Text _factionName = null!;

    [Authored]
    private Image _factionIcon = null!;

    /// <summary>By <see cref="TharnExpLook"/>.</summary>
    [Authored]
    private StateStyleComponent _expState = null!;

    [Authored]
    private BaseStyleComponent _rankState = null!;

    [Authored]
    private SceneObject _equippedIcon = null!;

    public void SetTharnInfo(string nameKey, int level, TharnRank rank, bool isEquipped, FactionSettings faction)
    {
        _tharnName.Localize(nameKey);
        SetRank(rank);
        _level.Localize(LocalizationKeys.Level, level);
        _equippedIcon.Active = isEquipped;
        _factionName.Localize(faction.FactionName);
        _factionIcon.Sprite = faction.SmallIcon;
    }

    public void SetExp(TharnExpLook look) => _expState.ApplyStyle((int)look);

    /// <param name="newLevel">That the player would buy.</param>
    /// <param name="newRank">Null where it stays the same.</param>
    public void SetUpgradeConfirmation(int newLevel, TharnRank? newRank)
    {
        _level.Localize(LocalizationKeys.Level, newLevel);
        if (newRank is { } rank) SetRank(rank);
        SetExp(newRank is null ? TharnExpLook.LevelUpConfirmation : TharnExpLook.RankUpConfirmation);
    }

    private void SetRank(TharnRank rank)
    {
        _rank.Localize("dropteam.tharnrank.1", rank);
        _rankState.ApplyStyle((int)rank);
    }
}
