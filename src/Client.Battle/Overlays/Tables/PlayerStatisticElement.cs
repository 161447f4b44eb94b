using Client.Content;
using Client.View;
using Engine;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>One player's row: what the player did, with which creature.</summary>
public sealed class PlayerStatisticElement : Component, IPlayerStatisticElement, IComparable<PlayerStatisticElement>
{
    private const int OwnStyle = 0;
    private const int OtherStyle = 1;
    private const float OthersLevelAlpha = 0.65f;
    private const float LeastDamageChange = 0.01f;

    private uint _kills = uint.MaxValue;
    private uint _deaths = uint.MaxValue;
    private uint _assists = uint.MaxValue;
    private float _damage;
    private bool _hasAchievements;

    [Authored]
    private Text _killsLabel = null!;

    [Authored]
    private Text _deathLabel = null!;

    [Authored]
    private Text _assistsLabel = null!;

    [Authored]
    private Text _ratingLabel = null!;

    [Authored]
    private Image _tharnIcon = null!;

    /// <summary>No creature has been chosen yet.</summary>
    [Authored]
    private Image _unknownTharn = null!;

    [Authored]
    private Image _eliminated = null!;

    [Authored]
    private ColorStyleComponent _roleLayoutStyle = null!;

    [Authored]
    private ColorStyleComponent _nameStyle = null!;

    [Authored]
    private ColorStyleComponent _killStyle = null!;

    [Authored]
    private ColorStyleComponent _deathStyle = null!;

    [Authored]
    private ColorStyleComponent _assistsStyle = null!;

    [Authored]
    private ColorStyleComponent _ratingStyle = null!;

    /// <summary>Its place in the table, from 1.</summary>
    [Authored]
    private Text _placeLabel = null!;

    [Authored]
    private ColorStyleComponent _placeStyle = null!;

    /// <summary>Empty, the player's own, every second one.</summary>
    public ColorStyleComponent RowStyle = null!;
    public Image LeagueIcon = null!;
    public ColorStyleComponent LeagueIconStyle = null!;
    public Text PlayerName = null!;
    public PlayerMedals Medals = null!;
    public ColorStyleComponent LevelTextStyle = null!;
    public CanvasGroup LevelTextCanvas = null!;
    public Text LevelLabel = null!;

    /// <summary>A fixed place, where the result of the match gives one.</summary>
    public int? Order { get; set; }

    public bool Self { get; set; }

    public string ClientId { get; set; } = "";

    /// <summary>-1 for none; no creature has -2, so the first look is always drawn.</summary>
    public int TharnType { get; set; } = -2;

    public bool IsEliminated { get; set; }

    public bool HasChanges { get; set; }

    public void SetColor()
    {
        var style = Self ? OwnStyle : OtherStyle;
        _nameStyle.ApplyStyle(style);
        _killStyle.ApplyStyle(style);
        _deathStyle.ApplyStyle(style);
        _assistsStyle.ApplyStyle(style);
        _placeStyle.ApplyStyle(style);
        LevelTextCanvas.Alpha = Self ? 1 : OthersLevelAlpha;
    }

    public void InitRating(bool active) => _ratingLabel.SceneObject.Active = active;

    /// <summary>Medals and the change of rating; a row takes them once.</summary>
    public void SetAchievements(IReadOnlyList<Achievement> achievements, AchievementDb db)
    {
        if (_hasAchievements) return;
        _hasAchievements = true;
        foreach (var achievement in achievements) Medals.Add(achievement, db[achievement.Type]);
        SetRating(achievements.Sum(achievement => achievement.Reward.RatingImpact.Value));
    }

    public void SetRating(int rating)
    {
        _ratingLabel.Value = $"{rating:+#;-#;0}";
        _ratingStyle.ApplyStyle((Self ? 0 : 3) + (rating > 0 ? 1 : rating < 0 ? 2 : 0));
    }

    public void SetLeagueIcon(Sprite? icon, bool self)
    {
        (LeagueIcon.Sprite, LeagueIcon.SceneObject.Active) = (icon, icon is not null);
        LeagueIconStyle.ApplyStyle(self ? 1 : 0);
    }

    /// <param name="level">0 where nobody keeps accounts.</param>
    public void SetProgression(int level, bool isMaxed)
    {
        LevelLabel.Write(level);
        LevelTextCanvas.SceneObject.Active = level > 0;
        LevelTextStyle.ApplyStyle(isMaxed ? 1 : 0);
    }

    public void SetData(uint kills, uint death, uint assists, float damage)
    {
        Write(ref _kills, kills, _killsLabel);
        Write(ref _deaths, death, _deathLabel);
        Write(ref _assists, assists, _assistsLabel);
        if (Math.Abs(damage - _damage) <= LeastDamageChange) return;
        _damage = damage;
        HasChanges = true;
    }

    public void SetRoleSprite(Sprite? icon, int rank)
    {
        _tharnIcon.Sprite = icon;
        _roleLayoutStyle.ApplyStyle(rank);
        ShowRole(_tharnIcon);
    }

    public void SetWaitingForChooseTharn()
    {
        _roleLayoutStyle.ApplyStyle(0);
        ShowRole(_unknownTharn);
    }

    public void SetEliminated() => ShowRole(_eliminated);

    /// <param name="place">From 0.</param>
    public void SetPlace(int place)
    {
        Transform.SiblingIndex = place;
        _placeLabel.Write(place + 1);
    }

    public float KDA() => _kills + (0.5f * _assists) - (0.01f * _deaths);

    public int CompareTo(PlayerStatisticElement? other)
    {
        if (other is null) return 1;
        if (Order is { } own && other.Order is { } others) return others.CompareTo(own);
        var byDeeds = KDA().CompareTo(other.KDA());
        return byDeeds != 0 ? byDeeds : _damage.CompareTo(other._damage);
    }

    public void Dispose()
    {
        if (!IsDestroyed) SceneObject.DestroyNow();
    }

    protected override void OnEnabled()
    {
        if (Self) Medals.PlayGlare();
    }

    private void Write(ref uint field, uint value, Text label)
    {
        if (field == value) return;
        field = value;
        label.Write((int)value);
        HasChanges = true;
    }

    private void ShowRole(Image shown)
    {
        _tharnIcon.SceneObject.Active = shown == _tharnIcon;
        _unknownTharn.SceneObject.Active = shown == _unknownTharn;
        _eliminated.SceneObject.Active = shown == _eliminated;
        _roleLayoutStyle.SceneObject.Active = shown != _eliminated;
    }
}
