namespace Engine.Desktop;

/// <summary>Hides the whole interface for measurements, and brings back what it hid.</summary>
internal sealed class InterfaceSwitch(Runtime runtime, bool isHidden)
{
    private readonly List<CanvasGroup> _disabledCanvasGroups = [];
    private bool _isHidden = isHidden;

    public void Update(bool hides)
    {
        if (hides == _isHidden) return;
        _isHidden = hides;
        if (hides) Hide();
        else Show();
    }

    private void Hide()
    {
        foreach (var scene in runtime.Scenes.All.Append(runtime.Scenes.Persistent))
        {
            foreach (var root in scene.Roots)
                _disabledCanvasGroups.AddRange(root.GetComponentsInChildren<CanvasGroup>().Where(group => group.Alpha > 0));
        }

        foreach (var group in _disabledCanvasGroups) group.Alpha = 0;
    }

    private void Show()
    {
        foreach (var group in _disabledCanvasGroups)
        {
            if (group.IsAlive()) group.Alpha = 1;
        }

        _disabledCanvasGroups.Clear();
    }
}
