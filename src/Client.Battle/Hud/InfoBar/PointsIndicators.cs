using Engine;

namespace Client.Battle;

/// <summary>Pops up the points that the player earns, those for kills and those for towers apart.</summary>
public sealed class PointsIndicatorControllerWidget : Component
{
    [Authored]
    private PointsIndicatorWidget? _killPoints = null;

    [Authored]
    private PointsIndicatorWidget? _capturePoints = null;

    /// <summary>Kinds without a pop-up show nothing.</summary>
    public void ShowPoints(AdditionalPointType type, int value)
    {
        if (type == AdditionalPointType.KillPoints) _killPoints?.TryShow(value);
        else if (type == AdditionalPointType.TowerCapturedPoints) _capturePoints?.TryShow(value);
    }

    protected override void OnCreated()
    {
        _killPoints?.Init();
        _capturePoints?.Init();
    }
}

/// <summary>One pop-up; values that come while it shows wait for their turn.</summary>
public sealed class PointsIndicatorWidget : Component
{
    private readonly Queue<int> _showQueue = new(4);

    [Authored]
    private Text _value = null!;

    [Authored]
    private VictoryPointAnimation _victoryPointAnimation = null!;

    public void Init()
    {
        _victoryPointAnimation.ReadyToShowEvent = () =>
        {
            if (_showQueue.TryDequeue(out var next)) Show(next);
        };
        _victoryPointAnimation.Init();
    }

    public void TryShow(int value)
    {
        if (_victoryPointAnimation.CanShow) Show(value);
        else _showQueue.Enqueue(value);
    }

    /// <summary>What is left of one life has no place in the next.</summary>
    protected override void OnDisabled() => _showQueue.Clear();

    private void Show(int value)
    {
        _value.Write(value, "+0");
        _victoryPointAnimation.Show();
    }
}
