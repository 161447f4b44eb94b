using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>One life of a creature.</summary>
public sealed class TharnCardLifeIconWidget : Component
{
    public BaseStyleComponent IconColorStyle = null!;
    public SceneObject StrikeThrough = null!;
}

/// <summary>How often a creature may still enter this battle, or how long until it may again.</summary>
public sealed class TharnCardLivesWidget : Component
{
    private const int Available = 0;
    private const int Next = 1;
    private const int Lost = 2;

    private readonly Queue<TharnCardLifeIconWidget> _lives = new(5);
    private int _shownSecond = -1;
    private int _nextStyle = -1;

    public SceneObject CooldownRoot = null!;
    public Text CooldownText = null!;
    public SceneObject LivesRoot = null!;

    /// <summary>The copies lie beside it.</summary>
    public TharnCardLifeIconWidget LifeIconPrefab = null!;
    public SceneObject NoLivesOverlay = null!;

    public void InitLives(int maxLives)
    {
        for (var count = 0; count < maxLives; count++)
        {
            var life = LifeIconPrefab.SceneObject.Instantiate(LifeIconPrefab.Transform.Parent).GetComponent<TharnCardLifeIconWidget>()!;
            life.IconColorStyle.ApplyStyle(Available);
            life.StrikeThrough.Active = false;
            life.SceneObject.Active = true;
            _lives.Enqueue(life);
        }
    }

    public void UpdateLives(int currentLives, bool isSelected)
    {
        CooldownRoot.Active = false;
        while (_lives.Count > currentLives)
        {
            var lost = _lives.Dequeue();
            lost.IconColorStyle.ApplyStyle(Lost);
            lost.StrikeThrough.Active = true;
            _nextStyle = -1;
            if (_lives.Count > 0) continue;
            NoLivesOverlay.Active = true;
            LivesRoot.Active = false;
        }

        if (_lives.Count == 0) return;
        LivesRoot.Active = true;
        var style = isSelected ? Next : Available;
        if (style == _nextStyle) return;
        _nextStyle = style;
        _lives.Peek().IconColorStyle.ApplyStyle(style);
    }

    public void UpdateTimer(TimeSpan spawnTimer)
    {
        LivesRoot.Active = false;
        CooldownRoot.Active = true;
        var second = (spawnTimer.Minutes * 60) + spawnTimer.Seconds;
        if (second == _shownSecond) return;
        _shownSecond = second;
        CooldownText.Localize("timer.minute.second", spawnTimer.Minutes, spawnTimer.Seconds);
    }

    public void Deactivate() => LivesRoot.Active = CooldownRoot.Active = NoLivesOverlay.Active = false;
}
