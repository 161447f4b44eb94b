using System.Numerics;
using Client.Texts;
using Engine;

namespace Client.Battle;

/// <summary>What a creature costs right now, and the moment in which it is free.</summary>
public sealed class TharnCardTokensWidget : Component
{
    private readonly SequenceSlot _sequenceCooldown = new();
    private bool _isFree;
    private int _shownSecond = -1;

    public RectTransform TharnTimerRect = null!;
    public RectTransform TharnFreeRect = null!;
    public CanvasGroup TharnFree = null!;
    public Text Price = null!;
    public Image Highlight = null!;
    public Text Timer = null!;

    public void InitPrice(int price)
    {
        _isFree = price == 0;
        if (_isFree)
        {
            TharnFreeRect.LocalScale = Vector3.One;
            TharnFreeRect.SceneObject.Active = true;
            TharnTimerRect.SceneObject.Active = false;
            return;
        }

        SetCooldownState();
        Price.Write(price);
    }

    public void UpdatePrice(int price)
    {
        if (price == 0 && !_isFree) PlayFree();
        if (price > 0)
        {
            SetCooldownState();
            Price.Write(price);
        }

        _isFree = price == 0;
    }

    /// <summary>Until the price is at its lowest; nothing to wait for at zero.</summary>
    public void UpdateTimer(TimeSpan spawnTimer)
    {
        var second = spawnTimer > TimeSpan.Zero ? (spawnTimer.Minutes * 60) + spawnTimer.Seconds : -1;
        if (second == _shownSecond) return;
        _shownSecond = second;
        Timer.WriteNumbers(second < 0 ? "" : LocalizationWrapper.FindPattern(LocalizationKeys.SpawnTimer),
            [spawnTimer.Minutes, spawnTimer.Seconds]);
    }

    public void SetCooldownState()
    {
        TharnFreeRect.SceneObject.Active = false;
        TharnTimerRect.SceneObject.Active = true;
        Highlight.SceneObject.Active = false;
    }

    public void Deactivate() => TharnFreeRect.SceneObject.Active = TharnTimerRect.SceneObject.Active = false;

    protected override void OnDisabled() => _sequenceCooldown.Kill(complete: true);

    private void PlayFree() => _sequenceCooldown.Restart()
        .Call(TharnFreeRect, static free => free.LocalScale = Vector3.Zero)
        .Show(TharnFreeRect.SceneObject).Hide(TharnTimerRect.SceneObject).Show(Highlight.SceneObject)
        .Alpha(Highlight, 0.2f, 0.25f).Ease(EaseKind.InOutQuad).With.Alpha(TharnFree, 1, 0.1f).With.Scale(TharnFreeRect, 1, 0.1f)
        .Wait(0.75f)
        .Alpha(Highlight, 0, 0.25f).Ease(EaseKind.InOutQuad);
}
