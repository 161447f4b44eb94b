using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>One achievement and what it has paid. A click turns it over; its back says what it is given for.</summary>
public sealed class RewardCardWidget : UiAnimation
{
    private const float HalfTurnSeconds = 0.15f;

    private readonly SequenceSlot _sequence = new();

    public Button CardButton = null!;
    public SceneObject Front = null!;
    public SceneObject Back = null!;
    public CurrencyAmounts Rewards = null!;
    public Text LimitReached = null!;
    public Text CurrentAchievementName = null!;
    public Text CurrentAchievementValue = null!;
    public Text CurrentAchievementDescription = null!;
    public Image MedalImage = null!;
    public ColorStyleComponent MedalStyle = null!;

    /// <summary>Plain, the best of the match.</summary>
    public StateStyleComponent TextColors = null!;
    public SceneObject Rating = null!;
    public Text RatingText = null!;

    /// <summary>Gained, lost.</summary>
    public ColorStyleComponent RatingStyle = null!;

    public void SetRating(int rating)
    {
        (Rating.Active, RatingText.Value) = (rating != 0, $"{rating:+#;-#}");
        RatingStyle.ApplyStyle(rating > 0 ? 0 : 1);
    }

    public void Flip() => Restart(_sequence).Unscaled()
        .RotateLocal(Transform, new Vector3(0, 90, 0), HalfTurnSeconds).With.Scale(Transform, 1.1f, HalfTurnSeconds)
        .Call(() => (Front.Active, Back.Active) = (Back.Active, Front.Active))
        .RotateLocal(Transform, Vector3.Zero, HalfTurnSeconds).With.Scale(Transform, 1, HalfTurnSeconds);

    protected override void OnCreated() => CardButton.Clicked.AddListener(Flip);
}
