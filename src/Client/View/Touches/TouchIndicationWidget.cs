using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>
/// Shows where fingers touch the screen, for films and demonstrations: a ring at each new touch, and a trail behind the first finger.
/// </summary>
public sealed class TouchIndicationWidget : Component, ITouchIndication
{
    private const int TouchIndicatorMaxCount = 10;

    [Authored]
    private SceneObject _touchIndicatorPrefab = null!;

    [Authored]
    private TouchTrail _touchTrail = null!;

    private readonly List<TouchIndicationElementWidget> _instancedItems = [];
    private Canvas? _canvas;
    private int _currentIndex;
    private bool _enabled = true;

    /// <summary>Off in a fight, where fingers never leave the screen.</summary>
    bool ITouchIndication.Enabled
    {
        get => _enabled;
        set => _enabled = value;
    }

    protected override void OnUpdate()
    {
        var touches = Runtime.Input.Touches;
        if (!_enabled || touches.Length == 0
            || (_canvas ??= SceneObject.GetComponentInParent<Canvas>()) is not { ScaleFactor: > 0 } canvas)
        {
            return;
        }
        foreach (var touch in touches)
        {
            var position = touch.Position / canvas.ScaleFactor;
            if (touch.Phase == TouchPhase.Began) NextItem().Show(position);
            if (touch.FingerId != 0) continue;
            if (touch.Phase == TouchPhase.Began) _touchTrail.Begin();
            _touchTrail.Add(position);
        }
    }

    /// <summary>The oldest one is cut short when there are too many.</summary>
    private TouchIndicationElementWidget NextItem()
    {
        if (_instancedItems.Count < TouchIndicatorMaxCount)
            _instancedItems.Add(_touchIndicatorPrefab.Instantiate(Transform).GetComponent<TouchIndicationElementWidget>()!);
        var item = _instancedItems[_currentIndex];
        _currentIndex = (_currentIndex + 1) % TouchIndicatorMaxCount;
        return item;
    }
}

/// <summary>One ring, which grows and fades.</summary>
public sealed class TouchIndicationElementWidget : Component
{
    [Authored]
    private Image _image = null!;

    private Sequence? _sequence;

    public void Show(Vector2 position)
    {
        _sequence?.Kill();
        SceneObject.Active = true;
        (SceneObject.Rect!.AnchoredPosition, Transform.LocalScale, _image.Alpha) = (position, new Vector3(0.3f), 0.55f);
        _sequence = Sequence.New().Unscaled().Scale(Transform, 1, 0.5f).At(0.1f).Alpha(_image, 0, 0.5f).Hide(SceneObject);
    }
}
