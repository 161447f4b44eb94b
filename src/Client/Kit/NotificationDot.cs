using Engine;

namespace Client.Kit;

/// <summary>A lime scute on a corner: something waits inside. It has a number only where the count matters.</summary>
public sealed class NotificationDot : Component
{
    [Authored]
    private Text _count = null!;

    [Authored]
    private SceneObject _plain = null!;

    [Authored]
    private SceneObject _numbered = null!;

    public void Show(bool isShown) => Show(isShown, false);

    /// <summary>Hidden at 0.</summary>
    public void Show(int count)
    {
        Show(count > 0, true);
        _count.Write(count);
    }

    private void Show(bool isShown, bool hasNumber)
    {
        SceneObject.Active = isShown;
        (_plain.Active, _numbered.Active) = (!hasNumber, hasNumber);
    }
}
