using Client.View;
using Nexarch.Recipes;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="ITharnFullInfoView"/>
public sealed class TharnFullInfoView : ITharnFullInfoView
{
    private readonly TharnFullInfoWidget _widget;
    private readonly ITharnDb _tharnDb;
    private FactionType _faction;

    public TharnFullInfoView(TharnFullInfoWidget widget, ITharnDb tharnDb)
    {
        (_widget, _tharnDb) = (widget, tharnDb);
        widget.FactionInfoButton.Clicked.AddListener(() => FactionInfo.Set(_faction));
        widget.AllFactionInfoButton.Clicked.AddListener(FactionFullInfo.Set);
    }

    public UIMessage<FactionType> FactionInfo { get; } = new();

    public UIMessage FactionFullInfo { get; } = new();

    public void Show() => _widget.Animation.Show();

    public void Hide() => _widget.Animation.Hide();

    public void SetView(TharnViewModel tharn, UpgradableProgression<TharnBalance> progression)
    {
        var (ui, faction) = (_tharnDb.GetUi(tharn.DbId), _tharnDb.GetFaction(tharn.DbId));
        _faction = faction?.Faction ?? FactionType.Default;
        _widget.SetView(ui?.DisplayName, ui?.DescriptionFull, tharn, RankProgression.Create(progression), faction);
    }
}

/// <summary>A rank and the levels that belong to it.</summary>
public readonly record struct RankLevels(int Rank, int First, int Last);

/// <summary>Which levels belong to which rank, from the lowest on.</summary>
public sealed record RankProgression(IReadOnlyList<RankLevels> Ranks)
{
    public int MinLevel => Ranks.Count > 0 ? Ranks[0].First : 0;

    public int MaxLevel => Ranks.Count > 0 ? Ranks[^1].Last : 0;

    /// <summary>A creature that never grows has no ranks to show.</summary>
    public static RankProgression Create(UpgradableProgression<TharnBalance> progression) => progression.LastLevel < 2
        ? new RankProgression([])
        : new RankProgression(
        [
            .. progression.Entries.GroupBy(static entry => entry.Balance.Grade)
                .Select(static rank =>
                    new RankLevels(rank.Key, rank.Min(static entry => entry.Level), rank.Max(static entry => entry.Level)))
                .OrderBy(static rank => rank.Rank),
        ]);
}
