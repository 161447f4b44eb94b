namespace Engine;

/// <summary>Is on or off, and changes when clicked. In a group at most one is on.</summary>
public class Toggle : Control, IPointerClick
{
    private bool _isOn;

    public AuthoredEvent<bool> Changed = new();

    /// <summary>Seen only while the toggle is on.</summary>
    public Graphic? Mark;

    public ToggleGroup? Group;

    [Authored]
    public bool IsOn
    {
        get => _isOn;
        set => Set(value, true);
    }

    public void SetIsOnWithoutNotify(bool isOn) => Set(isOn, false);

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsActiveAndEnabled && IsInteractable) IsOn = !IsOn;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Group?.Add(this);
        ShowMark();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Group?.Remove(this);
    }

    private void Set(bool isOn, bool notifies)
    {
        if (isOn == _isOn) return;
        if (!isOn && IsActiveAndEnabled && Group is { AllowsNone: false } && Group.IsOnlyOne(this)) return;
        _isOn = isOn;
        if (!IsActiveAndEnabled) return;
        ShowMark();
        if (isOn) Group?.SwitchOthersOff(this, notifies);
        if (notifies) Changed.Invoke(isOn);
    }

    private void ShowMark()
    {
        if (Mark is not null) Mark.Enabled = _isOn;
    }
}

/// <summary>Lets at most one of its toggles be on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> _toggles = [];

    public bool AllowsNone;

    public Toggle? Active => _toggles.Find(toggle => toggle.IsOn);

    internal void Add(Toggle toggle)
    {
        if (!_toggles.Contains(toggle)) _toggles.Add(toggle);
        if (toggle.IsOn) SwitchOthersOff(toggle, false);
    }

    internal void Remove(Toggle toggle) => _toggles.Remove(toggle);

    internal bool IsOnlyOne(Toggle toggle)
    {
        foreach (var other in _toggles)
        {
            if (other != toggle && other.IsOn) return false;
        }

        return true;
    }

    internal void SwitchOthersOff(Toggle chosen, bool notifies)
    {
        for (var index = 0; index < _toggles.Count; index++)
        {
            var other = _toggles[index];
            if (other == chosen || !other.IsOn) continue;
            if (notifies) other.IsOn = false;
            else other.SetIsOnWithoutNotify(false);
        }
    }
}
