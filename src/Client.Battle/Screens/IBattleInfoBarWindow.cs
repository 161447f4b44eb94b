using Tharn.Common;

namespace Client.Battle;

/// <summary>The bar along the top: scores, lives, time, tokens. Several battle screens have one.</summary>
public interface IBattleInfoBarWindow
{
    bool MenuClick { get; }

    bool SettingsClick { get; }

    bool BackClick { get; }

    void Init(MatchMode mode, int maxScore);

    void InitTokens();

    void InitLives();

    void SetPlayerInfo(string playerName, int level, bool isMaxLevel, string leagueId);

    void UpdateTokens(int tokenCount);

    void UpdateScore(int allyScore, int enemyScore, int maxScore);

    void UpdateTimer(float secondsToEnd, bool showTimerLarge, bool showTips);

    void UpdateLives(int deadAllyCount, int totalAllyCount, int deadEnemyCount, int totalEnemyCount);
}
