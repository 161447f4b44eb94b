using Client.View;
using Engine;

namespace Client.Kit;

/// <summary>One tab of a <see cref="TabBar"/>.</summary>
public sealed class TabWidget : Component
{
    /// <summary>0 at rest, 1 chosen.</summary>
    [Authored]
    private StateStyleComponent _look = null!;

    public Button Button = null!;

    public Text Label = null!;

    public NotificationDot Dot = null!;

    public void SetSelected(bool isSelected) => _look.ApplyStyle(isSelected ? 1 : 0);
}
