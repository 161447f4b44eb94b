using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The creature's numbers beside it. A press unfolds their names for a while.</summary>
public sealed class TharnStatsWidget : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private TharnStatWidget _power = null!;

    [Authored]
    private TharnStatWidget _health = null!;

    [Authored]
    private TharnStatWidget _healthFaction = null!;

    [Authored]
    private TharnStatWidget _damage = null!;

    [Authored]
    private TharnStatWidget _damageFaction = null!;

    [Authored]
    private TharnStatWidget _range = null!;

    [Authored]
    private TharnStatWidget _speed = null!;

    [Authored]
    private TharnStatWidget _lives = null!;

    [Authored]
    private TharnStatsAnimation _animation = null!;

    /// <summary>Seconds for which the names stay.</summary>
    [Authored]
    private float _statsHeaderDuration = 4;

    private bool _isExpanded;

    public Button ButtonPower = null!;
    public Button ButtonStats = null!;

    private TharnStatWidget[] Rows => [_health, _healthFaction, _damage, _damageFaction, _range, _speed, _lives];

    /// <param name="newPower">At the next level.</param>
    /// <param name="newStats">At the next level.</param>
    /// <param name="faction">Two rows are its own; null where the content has none.</param>
    public void SetTharnStats(int power, TharnStatsData stats, int newPower, TharnStatsData newStats, FactionSettings? faction)
    {
        Expand(false);
        _power.SetValue(power, newPower);
        _health.SetValue(stats.HP, newStats.HP);
        _damage.SetValue(stats.DPS, newStats.DPS);
        _range.SetValue(stats.Range, newStats.Range);
        _speed.SetValue(stats.Speed, newStats.Speed);
        _lives.SetValue(stats.Lives, newStats.Lives);
        var (type, ui) = (faction is { HasFaction: true } ? faction.Faction : FactionType.Default, faction?.UiSettings);
        _healthFaction.SetFaction(type, ui?.DefenceIcon, ui?.DefenceParam);
        _healthFaction.SetValue(stats.FactionHp, newStats.FactionHp);
        _damageFaction.SetFaction(type, ui?.AttackIcon, ui?.AttackParam);
        _damageFaction.SetValue(stats.FactionDMG, newStats.FactionDMG);
    }

    /// <summary>Shows what the next level brings.</summary>
    public void SetConfirmation()
    {
        foreach (var row in Rows.Prepend(_power)) row.SetConfirmation();
    }

    /// <param name="isPaid">The new numbers are the creature's own from now on.</param>
    public void EndConfirmation(bool isPaid)
    {
        foreach (var row in Rows.Prepend(_power)) row.EndConfirmation(isPaid);
    }

    public void Switch() => Expand(!_isExpanded);

    public void SetActive(bool isActive)
    {
        ButtonPower.SceneObject.Active = ButtonStats.SceneObject.Active = isActive;
        _animation.SetOpen(isActive);
    }

    private void Expand(bool isExpanded)
    {
        if (isExpanded == _isExpanded) return;
        _isExpanded = isExpanded;
        foreach (var row in Rows) row.SetHeader(isExpanded);
        if (isExpanded) Restart(_sequence).Wait(_statsHeaderDuration).Call(() => Expand(false));
        else _sequence.Kill();
    }
}
