using Client.Kit;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>One level of the season: what it gives to all, and what with the pass.</summary>
public sealed class BattlePassLevelRewardWidget : PoolObject
{
    public BattlePassRewardContainerWidget PaidRewardContainer = null!;
    public BattlePassRewardContainerWidget FreeRewardContainer = null!;

    [Authored]
    private Text _level = null!;

    /// <summary>1 once the level is reached.</summary>
    [Authored]
    private StateStyleComponent _look = null!;

    public void SetLevel(int level, bool isReached)
    {
        _level.Write(level);
        _look.ApplyStyle(isReached ? 1 : 0);
    }

    public override void Clear()
    {
        base.Clear();
        PaidRewardContainer.Clear();
        FreeRewardContainer.Clear();
    }
}

/// <summary>What one level gives in one row.</summary>
public sealed class BattlePassRewardContainerWidget : Component
{
    /// <summary>By <see cref="BattlePassRewardContainerState"/>.</summary>
    [Authored]
    private StateStyleComponent _state = null!;

    [Authored]
    private Button _notBoughtButton = null!;

    [Authored]
    private Button _claimButton = null!;

    /// <summary>The player has just bought the level.</summary>
    [Authored]
    private SceneObject _glareAnimation = null!;

    [Authored]
    private RectTransform _rewards = null!;

    /// <summary>What the button to collect takes of the rewards' height.</summary>
    [Authored]
    private float _claimHeight = 40;

    private float _height;

    public RewardRow Rewards => field ??= new RewardRow(_rewards);

    public void Show(BattlePassLevelRewardData data, bool isNew, Action claim, Action buy)
    {
        _state.ApplyStyle((int)data.State);
        _rewards.SizeDelta = _rewards.SizeDelta with
        {
            Y = data.State == BattlePassRewardContainerState.Claim
            ? _height - _claimHeight
            : _height
        };
        _claimButton.Does(claim);
        _notBoughtButton.Does(buy);
        _glareAnimation.Active = isNew;
    }

    public void Clear()
    {
        Rewards.Clear();
        _glareAnimation.Active = false;
        _claimButton.Clicked.RemoveAllListeners();
        _notBoughtButton.Clicked.RemoveAllListeners();
    }

    protected override void OnCreated() => _height = _rewards.SizeDelta.Y;
}
