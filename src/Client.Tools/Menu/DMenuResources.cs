/*
 * Keeps the templates from which menu elements are instantiated and hands them out through
 * Instance. OnEnabled has to run before the first menu is made, or Instance throws.
 */
using Engine;

namespace Client.Tools;

/// <summary>Holds the templates of which developers' menus are made. There is one for each program.</summary>
public sealed class DMenuResources : Component
{
    /// <summary>
    /// Each thread sees its own value, so menus must be made on the thread that enabled the
    /// templates.
    /// </summary>
    [ThreadStatic]
    private static DMenuResources? _instance;

    public SceneObject viewPrefab = null!;
    public SceneObject labelPrefab = null!;
    public SceneObject togglePrefab = null!;
    public SceneObject buttonPrefab = null!;
    public SceneObject sliderPrefab = null!;
    public SceneObject scrollViewPrefab = null!;
    public SceneObject gridLayoutPrefab = null!;
    public SceneObject horizontalLayoutPrefab = null!;
    public SceneObject verticalLayoutPrefab = null!;
    public SceneObject tableValuePrefab = null!;

    /// <summary>Of this thread's runtime.</summary>
    public static DMenuResources Instance =>
        _instance.IsAlive()
            ? _instance
            : throw new InvalidOperationException("Developers' menus need their templates: nobody has loaded them.");

    protected override void OnEnabled()
    {
        // The first living holder stays and a later one destroys its own object; a destroyed
        // holder is replaced.
        if (_instance.IsAlive() && _instance != this) SceneObject.Destroy();
        else _instance = this;
    }
}
