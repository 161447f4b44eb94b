using Client.Texts;
using Client.View;
using Tharn.Common;
using Tharn.Content;

namespace Client.Battle;

/// <summary>
/// Scores, time, and tokens or lives, for every screen whose template has a <see cref="BattleInfoBarWidget"/>. Made for one match.
/// </summary>
public sealed class BattleInfoBarWindow : IBattleInfoBarWindow
{
    /// <summary>Nearer to the end the time counts seconds and beats.</summary>
    private const float LastSeconds = 15;

    private const float LastSecondsSize = 42f / 37;
    private const float TimerStep = 0.4f;

    private readonly BattleInfoBarWidget _widget;
    private readonly ITharnDb _db;
    private readonly UIMessage _menuClick = new();
    private readonly UIMessage _settingsClick = new();
    private readonly UIMessage _closeClick = new();
    private readonly float _timeSize;
    private int _lastAllyScore;
    private int _lastEnemyScore;
    private float _lastSecondsToEnd = float.PositiveInfinity;
    private LifeCollection? _allyLives;
    private LifeCollection? _enemyLives;

    public BattleInfoBarWindow(BattleInfoBarWidget widget, ITharnDb db)
    {
        (_widget, _db, _timeSize) = (widget, db, widget.Time.FontSize);
        widget.Settings?.Clicked.AddListener(_settingsClick.Set);
        widget.MenuButton?.Clicked.AddListener(_menuClick.Set);
        widget.Close?.Clicked.AddListener(_closeClick.Set);
    }

    public bool MenuClick => _menuClick.TryGet();

    public bool SettingsClick => _settingsClick.TryGet();

    public bool BackClick => _closeClick.TryGet();

    public void Init(MatchMode mode, int maxScore)
    {
        _widget.Goal.Localize(LocalizationKeys.BattleHudTargetValue, maxScore);
        _widget.ModeTipsWidget?.SetData(mode, maxScore);
    }

    public void InitTokens() => ShowLives(false);

    public void InitLives()
    {
        ShowLives(true);
        _allyLives = new LifeCollection(_widget.AllyLifePrefab, false);
        _enemyLives = new LifeCollection(_widget.EnemyLifePrefab, true);
    }

    public void SetPlayerInfo(string playerName, int level, bool isMaxLevel, string leagueId)
    {
        _widget.PlayerName?.WriteTyped(playerName);
        _widget.PlayerLevel?.Write(level);
        _widget.PlayerLevelStyle?.ApplyStyle(isMaxLevel ? 1 : 0);
        if (_widget.LeagueIcon is not { } league) return;
        league.Sprite = leagueId.Length > 0 ? _db.GetLeagueSettings(leagueId)?.SmallIcon : null;
        league.SceneObject.Active = league.Sprite is not null;
    }

    public void UpdateTokens(int tokenCount) => _widget.TokensWidget.Show(tokenCount);

    public void UpdateScore(int allyScore, int enemyScore, int maxScore)
    {
        if (allyScore == _lastAllyScore && enemyScore == _lastEnemyScore) return;
        _widget.AllyScore.SetLeadership(allyScore > enemyScore);
        _widget.EnemyScore.SetLeadership(enemyScore > allyScore);
        if (allyScore != _lastAllyScore) _widget.AllyScore.SetScore(allyScore, maxScore);
        if (enemyScore != _lastEnemyScore) _widget.EnemyScore.SetScore(enemyScore, maxScore);
        (_lastAllyScore, _lastEnemyScore) = (allyScore, enemyScore);
    }

    public void UpdateTimer(float secondsToEnd, bool showTimerLarge, bool showTips)
    {
        if (Math.Abs(_lastSecondsToEnd - secondsToEnd) <= TimerStep) return;
        _lastSecondsToEnd = secondsToEnd;
        if (_widget.LargeTime is { } large) large.Active = showTimerLarge;
        if (_widget.BattleInfo is { } info) info.Active = !showTimerLarge;
        _widget.ModeTipsWidget?.ShowTips(showTips);
        var seconds = (int)secondsToEnd;
        if (showTimerLarge) _widget.TimeLarge?.Write(seconds % 60, "00");
        var isNearEnd = secondsToEnd <= LastSeconds;
        if (isNearEnd) _widget.Time.Write(Math.Max(seconds, 0), "00");
        else _widget.Time.Write((seconds / 60 * 100) + (seconds % 60), "00:00");
        _widget.Time.Color = isNearEnd ? _widget.DrawTimeColor : _widget.DefaultTimeColor;
        _widget.Time.FontSize = isNearEnd ? _timeSize * LastSecondsSize : _timeSize;
        if (isNearEnd) _widget.TimerPlay();
        else _widget.TimerStop();
    }

    public void UpdateLives(int deadAllyCount, int totalAllyCount, int deadEnemyCount, int totalEnemyCount)
    {
        _allyLives?.Update(deadAllyCount, totalAllyCount);
        _enemyLives?.Update(deadEnemyCount, totalEnemyCount);
    }

    private void ShowLives(bool show)
    {
        if (_widget.TokensRoot is { } tokens) tokens.Active = !show;
        if (_widget.AllyLivesRoot is { } allies) allies.Active = show;
        if (_widget.EnemyLivesRoot is { } enemies) enemies.Active = show;
    }

    /// <summary>A mark for each player of a team. Lost ones stay, and change their look.</summary>
    private sealed class LifeCollection(ColorStyleComponent? template, bool growsToFront)
    {
        private readonly List<ColorStyleComponent> _lives = new(12);
        private int _deadCount;

        public void Update(int deadCount, int totalCount)
        {
            if (template is null) return;
            while (_lives.Count < totalCount)
            {
                var life = template.SceneObject.Instantiate(template.Transform.Parent);
                life.Active = true;
                if (growsToFront) life.Transform.SiblingIndex = 0;
                _lives.Add(life.GetComponent<ColorStyleComponent>()!);
            }

            for (var index = _deadCount; index < Math.Min(deadCount, _lives.Count); index++) _lives[index].ApplyStyle(0);
            _deadCount = deadCount;
        }
    }
}
