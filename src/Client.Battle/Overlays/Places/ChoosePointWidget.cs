using System.Numerics;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The root of the screen on which a player chooses where the creature enters. H chooses the home; the space bar goes.</summary>
public sealed class ChoosePointWidget : Component
{
    public Button ChangeTharn = null!;
    public Image? TharnIcon;
    public PrerenderImage? TharnPhoto;
    public Text? TharnName;
    public ColorStyleComponent? TharnRank;
    public Button GoToBattle = null!;
    public BattleInfoBarWidget BattleInfoBarWidget = null!;
    public MiniMapContentWidget Map = null!;
    public TutorialFlagWidget? Tutorial;
    public TutorialFlagWidget? TutorialTooltip;

    protected override void OnCreated() => KeyStep.Add(SceneObject, ReadKeys);

    private void ReadKeys()
    {
        if (Runtime.Input.WasPressed(Key.H)) Map.AllyHome.Button.Click();
        if (Runtime.Input.WasPressed(Key.Space) || Runtime.Input.WasPressed(Key.Enter)) GoToBattle.Press();
    }
}

/// <summary>A large map with its markers; the picture comes from the arena.</summary>
public sealed class MiniMapContentWidget : Component
{
    /// <summary>As large as what the picture shows.</summary>
    public RectTransform BaseSize = null!;
    public RectTransform Picture = null!;
    public RectTransform ControlPointsContainer = null!;
    public RectTransform PlayersContainer = null!;
    public BaseWidget AllyHome = null!;
    public BaseWidget EnemyHome = null!;
}

/// <summary>Turns and closes in when its place is chosen.</summary>
internal static class SelectionRing
{
    public static void Play(SequenceSlot slot, Image selector)
    {
        selector.Alpha = 0;
        selector.Transform.LocalScale = new Vector3(2);
        selector.Transform.LocalRotation = Rotations.FromEuler(0, 0, 180);
        selector.SceneObject.Active = true;
        slot.Restart()
            .Alpha(selector, 1, 0.5f).With.Scale(selector.Transform, 1, 0.15f)
            .With.RotateLocal(selector.Transform, Quaternion.Identity, 0.7f).Ease(EaseKind.OutQuad);
    }

    public static void Stop(SequenceSlot slot, Image selector)
    {
        slot.Kill();
        selector.SceneObject.Active = false;
    }
}

/// <summary>A team's home on the map.</summary>
public sealed class BaseWidget : Component, IBaseWidget
{
    private readonly SequenceSlot _chooseSequence = new();

    public Button Button = null!;

    [Authored]
    private Image _selector = null!;

    [Authored]
    private Image _baseImage = null!;

    [Authored]
    private Color _baseColor = Color.White;

    [Authored]
    private Color _selectedColor = Color.White;

    public void Select()
    {
        _baseImage.Color = _selectedColor;
        SelectionRing.Play(_chooseSequence, _selector);
    }

    public void Deselect()
    {
        _baseImage.Color = _baseColor;
        SelectionRing.Stop(_chooseSequence, _selector);
    }

    protected override void OnCreated() => Button.Clicked.AddListener(Select);

    protected override void OnDestroyed() => _chooseSequence.Kill();
}

/// <summary>A creature on the large map, with its face.</summary>
public sealed class SpawnPointPlayerWidget : MinimapPlayerBase
{
    private ComponentPool<SpawnPointPlayerWidget>? _pool;

    [Authored]
    private Image _playerIcon = null!;

    public void SetPool(ComponentPool<SpawnPointPlayerWidget> pool) => _pool = pool;

    public void SetTharnIcon(Sprite? icon)
    {
        _playerIcon.Sprite = icon;
        _playerIcon.Enabled = icon is not null;
    }

    public override void Dispose() => _pool?.Return(this);
}
