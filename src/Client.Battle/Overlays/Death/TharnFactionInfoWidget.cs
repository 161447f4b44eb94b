using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>A creature's level, rank and faction in a small block.</summary>
public sealed class TharnFactionInfoWidget : Component
{
    public Text LevelText = null!;
    public Text RankText = null!;
    public StateStyleComponent? RankStyle;
    public Text FactionText = null!;
    public ColorStyleComponent? FactionStyle;
    public Image? FactionIcon;
    public SceneObject? FactionSeporator;

    public void SetTharn(int tharnLevel, int rank, FactionSettings? factionSettings)
    {
        LevelText.Localize(LocalizationKeys.Level, tharnLevel);
        RankText.Localize("dropteam.tharnrank.1", ((TharnRank)rank).ToString());
        RankStyle?.ApplyStyle(rank);
        FactionText.SceneObject.Active = factionSettings is not null;
        if (FactionSeporator is { } separator) separator.Active = factionSettings is not null;
        if (factionSettings is null) return;
        FactionStyle?.ApplyStyle((int)factionSettings.Faction);
        FactionText.Localize(factionSettings.FactionName);
        if (FactionIcon is not { } icon) return;
        icon.Sprite = factionSettings.SmallIcon;
        icon.SceneObject.Active = factionSettings is { HasFaction: true, SmallIcon: not null };
    }
}
