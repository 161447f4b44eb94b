using Engine;

namespace Client.View;

/// <summary>
/// Shows some objects on one family of devices and others on the other one. The client acts as on the first, whatever system it
/// runs on.
/// </summary>
public sealed class ObjectOsSwitcher : Component
{
    public List<SceneObject> Android = [];
    public List<SceneObject> IOS = [];

    protected override void OnCreated()
    {
        foreach (var target in Android) target.Active = true;
        foreach (var target in IOS) target.Active = false;
    }
}

/// <summary>Gives the style component on its object the look for the family of devices.</summary>
public sealed class StyleOsSwitcher : Component
{
    public string Android = "";
    public string IOS = "";

    protected override void OnCreated() => GetComponent<BaseStyleComponent>()?.ApplyStyle(Android);
}
