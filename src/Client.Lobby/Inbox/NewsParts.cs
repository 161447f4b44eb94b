using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>
/// The pictures and buttons that a news item brings with it. They come when they are loaded, unless the next item is shown by then.
/// </summary>
public sealed class NewsParts(IPrefabsProvider prefabsProvider, SceneObject screen)
{
    private readonly List<SceneObject> _parts = [];
    private int _item;

    public void Clear()
    {
        _item++;
        foreach (var part in _parts) part.Destroy();
        _parts.Clear();
    }

    /// <param name="template">Nothing happens without one.</param>
    /// <param name="pressed">For a button.</param>
    public async void Add(string? template, Transform parent, Action? pressed = null)
    {
        if (string.IsNullOrEmpty(template)) return;
        var item = _item;
        if (await prefabsProvider.GetPrefabTask(template, screen) is not { } loaded || item != _item || screen.IsDestroyed) return;
        var part = loaded.Instantiate(parent);
        _parts.Add(part);
        if (pressed is not null) part.GetComponent<Button>()?.Clicked.AddListener(pressed);
    }
}
