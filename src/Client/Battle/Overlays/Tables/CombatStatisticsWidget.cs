/*
 * Shows the team tables' surroundings and the record holders of a match. CombatStatisticsWidget
 * switches the rating column and connects icon buttons to their popups. CombatTopRanksWidget hands
 * the four records in its data to four TopRanksRecordWidgets, which remember what they last showed
 * and skip unchanged input.
 */
using Client.Battle.Hud;
using Client.Screens;
using Client.View.Styles;
using Engine;

namespace Client.Battle.Overlays;

/// <summary>The tables of both teams.</summary>
public sealed class CombatStatisticsWidget : Component
{
    /// <summary>Head and marks of the rating column, which only a finished match has.</summary>
    [Authored]
    private SceneObject[] _rating = [];

    public PlayerStatisticElement? PlayerStatElementPrefab;
    public RectTransform AllyRootElements = null!;
    public RectTransform EnemyRootElements = null!;

    /// <summary>Button i opens popup i.</summary>
    public Button[] IconButtons = [];
    /// <summary>
    /// Needs at least as many entries as IconButtons, because OnCreated reads it with the button's
    /// index.
    /// </summary>
    public SceneObject[] IconPopups = [];

    public void SetActiveRating(bool isActive)
    {
        foreach (var part in _rating) part.Active = isActive;
    }

    protected override void OnCreated()
    {
        for (var index = 0; index < IconButtons.Length; index++)
        {
            // The local variable gives each listener its own popup. A captured index would have
            // reached IconButtons.Length by the time of a click.
            var popup = IconPopups[index];
            IconButtons[index].Clicked.AddListener(() => popup.Active = true);
        }
    }
}

/// <summary>The best of the match in one thing.</summary>
public sealed class TopRanksRecordWidget : Component
{
    /// <summary>
    /// Style index for a record without a holder, after 0 for the local player, 1 for an ally and 2
    /// for others.
    /// </summary>
    private const int Nobody = 3;

    public ColorStyleComponent? GlowStyle;
    public ColorStyleComponent NameStyle = null!;
    public new Text Name = null!;
    public Text Value = null!;

    private float _value = -1;
    /// <summary>
    /// Null until the first Show, so even an empty name differs from it and gets drawn.
    /// </summary>
    private string? _name;

    public void Show(TopInfo info)
    {
        if (info.Value == _value && info.Name == _name) return;
        (_value, _name) = (info.Value, info.Name);
        var isHeld = info.Name.Length > 0;
        Name.Value = isHeld ? info.Name : "n/a";
        // The cast drops the fraction, so 1234.9 is shown as 1234. An empty name means no holder
        // and shows 0, whatever the value is.
        Value.Value = isHeld ? Numerals.Of((int)info.Value) : "0";
        var style = !isHeld ? Nobody : info.Color switch
        {
            PlayerColorType.Local => 0,
            PlayerColorType.Ally => 1,
            _ => 2,
        };
        GlowStyle?.ApplyStyle(style);
        NameStyle.ApplyStyle(style);
    }
}

public sealed class CombatTopRanksWidget : Component
{
    public TopRanksRecordWidget TopDamageWidget = null!;
    public TopRanksRecordWidget TopStreakWidget = null!;
    public TopRanksRecordWidget TopDamageToTowersWidget = null!;
    public TopRanksRecordWidget TopTowerDestroyWidget = null!;

    public void Update(CombatRanksData data)
    {
        TopDamageWidget.Show(data.TopDamage);
        TopStreakWidget.Show(data.BestStreak);
        TopDamageToTowersWidget.Show(data.TopTowerDamage);
        TopTowerDestroyWidget.Show(data.TopTowersDestroyed);
    }
}
