using Engine;

namespace Client.Battle;

/// <summary>The tables of both teams.</summary>
public sealed class CombatStatisticsWidget : Component
{
    /// <summary>Head and marks of the rating column, which only a finished match has.</summary>
    [Authored]
    private SceneObject[] _rating = [];

    public PlayerStatisticElement PlayerStatElementPrefab = null!;
    public RectTransform AllyRootElements = null!;
    public RectTransform EnemyRootElements = null!;

    /// <summary>Button i opens popup i.</summary>
    public Button[] IconButtons = [];
    public SceneObject[] IconPopups = [];

    public void InitCombat() => SetActiveRating(false);

    public void InitPostCombat() => SetActiveRating(true);

    protected override void OnCreated()
    {
        InitCombat();
        for (var index = 0; index < IconButtons.Length; index++) IconButtons[index].Opens(IconPopups[index]);
    }

    private void SetActiveRating(bool isActive)
    {
        foreach (var part in _rating) part.Active = isActive;
    }
}
