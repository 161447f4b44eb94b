using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="ITharnStatsView"/>
public sealed class TharnStatsView : ITharnStatsView
{
    private readonly TharnStatsWidget _tharnStatsWidget;
    private readonly ITharnDb _tharnDb;

    public TharnStatsView(TharnStatsWidget widget, ITharnDb tharnDb, IProfileMessage message)
    {
        (_tharnStatsWidget, _tharnDb) = (widget, tharnDb);
        widget.ButtonPower.Clicked.AddListener(() =>
            message.SendMessage("tharn.profile.stat.power.title", "tharn.profile.stat.power.body"));
        widget.ButtonStats.Clicked.AddListener(widget.Switch);
    }

    public void SetTharnData(TharnViewModel tharn)
    {
        _tharnStatsWidget.SetActive(true);
        _tharnStatsWidget.SetTharnStats(
            tharn.Power, tharn.Stats, tharn.NextLevelPower.FullPower, tharn.NextLevelStats, _tharnDb.GetFaction(tharn.DbId));
    }

    public void SetEmpty() => _tharnStatsWidget.SetActive(false);

    public void SetConfirmation(bool active, bool isUpgrade)
    {
        if (!active) _tharnStatsWidget.EndConfirmation(isUpgrade);
        else if (isUpgrade) _tharnStatsWidget.SetConfirmation();
    }
}
