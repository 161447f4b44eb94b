using Engine;

namespace Tharnfall.Play;

/// <summary>One line in the middle of the window while the game gets ready.</summary>
internal sealed class LoadingText : IDisposable
{
    private readonly SceneObject _root;
    private readonly Text _text;

    /// <param name="library">Only authored files are needed.</param>
    public LoadingText(ContentLibrary library)
    {
        _root = library.Load<SceneObject>("uiroot.prefab").Instantiate();
        _root.KeepAcrossScenes();
        var line = library.Load<SceneObject>("words_title.prefab").Instantiate(_root.Transform);
        _text = line.GetComponent<Text>()!;
        _text.Horizontal = HorizontalAlignment.Center;
        (_text.Rect!.AnchorMin, _text.Rect.AnchorMax) = (new(0, 0.5f), new(1, 0.5f));
    }

    public string Value
    {
        set => _text.Value = value;
    }

    public bool IsShown
    {
        set => _root.Active = value;
    }

    public void Dispose() => _root.DestroyNow();
}
