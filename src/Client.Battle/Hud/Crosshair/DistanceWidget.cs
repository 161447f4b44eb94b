using Client.Texts;
using Engine;

namespace Client.Battle;

/// <summary>How far it is to what the player aims at.</summary>
public sealed class DistanceWidget : Component
{
    [Authored]
    private Text _text = null!;

    [Authored]
    private DistanceAnimation _distanceAnimation = null!;

    private LocalizedText _words = null!;

    public void SetDistance(float distance) => _words.SetNumber(LocalizationKeys.BattleHudDistance, (int)MathF.Ceiling(distance));

    public void SetDefault() => _distanceAnimation.SetDefault();

    public void SetActive() => _distanceAnimation.SetActive();

    public void Hide() => _distanceAnimation.Hide();

    protected override void OnCreated() => _words = _text.Localized();
}
