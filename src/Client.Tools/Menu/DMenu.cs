/*
 * Builds a floating window from the view template and links it to the window whose place it takes.
 * Create makes and names it, SetParent lays it over another and hides that one, and the element
 * calls of the base fill it below Root. SetSize, which dragging the resize area also uses, and
 * CopyTransform tell the resize listeners, by which layouts follow the window. Close works from
 * the deepest child upwards and hands position and size back to each parent as that is shown
 * again.
 */
using System.Numerics;
using Client.Cheats;
using Engine;

namespace Client.Tools;

/// <summary>
/// A developers' window that floats over the game: it can be moved, resized and folded up. A child takes its parent's place until it is
/// closed.
/// </summary>
public sealed class DMenu : DElement
{
    private readonly Canvas _canvas;
    private readonly SceneObject _root;
    private readonly RectTransform _area;
    private readonly RectTransform _resizeArea;
    private readonly Text? _titleText;
    private readonly Button _closeButton;
    private readonly Button _minimizeButton;
    /// <summary>
    /// The template's own size until SetMinSize is called. It limits dragging alone: SetSize from
    /// code can go below it.
    /// </summary>
    private Vector2 _minSize;
    private Action<DMenu>? _onClose;
    private Action<int, int>? _onResize;
    private DMenu? _parent;
    private DMenu? _child;

    private DMenu() : base(Prefabs.viewPrefab, null)
    {
        Self.KeepAcrossScenes();
        // Paired with the call in Close, so the count falls once for each menu closed.
        CheatWindow.CountMenu(true);
        _canvas = Self.GetComponent<Canvas>()!;
        (_root, _area, _resizeArea) = (GetChild("Root"), GetChild("Area").Rect!, GetChild("ResizeArea").Rect!);
        _titleText = GetChild<Text>(Self, "TitleBarText");
        (_closeButton, _minimizeButton) = (GetChild<Button>(Self, "CloseButton")!, GetChild<Button>(Self, "MinimizeButton")!);
        _closeButton.Clicked.AddListener(Close);
        _minimizeButton.Clicked.AddListener(Minimize);
        _minSize = _area.Size;
        DragBy(GetChild("TitleBar").Rect!, () => _area.AnchoredPosition, (start, moved) => _area.AnchoredPosition = start + moved);
        // A pointer moving down has a negative Y, hence the minus: from a height of 300, a move of
        // -40 gives 340. A result below the minimum becomes the minimum.
        DragBy(_resizeArea, () => _area.Size,
            (start, moved) => SetSize(Math.Max(_minSize.X, start.X + moved.X), Math.Max(_minSize.Y, start.Y - moved.Y)));
    }

    public override SceneObject Root => _root;

    /// <summary>
    /// Cuts off the fraction, so listeners get 400 for 400.7.
    /// </summary>
    public int Width => (int)_area.Size.X;

    public int Height => (int)_area.Size.Y;

    public static DMenu Create(string name) => new DMenu().SetName(name);

    public DMenu SetName(string name)
    {
        Self.Name = name;
        if (_titleText is not null) _titleText.Value = name;
        return this;
    }

    /// <summary>Takes the place of another menu, which is hidden meanwhile.</summary>
    public DMenu SetParent(DMenu? parent)
    {
        _parent = parent;
        if (parent is null) return this;
        parent._child = this;
        CopyTransform(parent);
        parent.Hide();
        return this;
    }

    public void CopyTransform(DMenu other)
    {
        if (_area.IsDestroyed || other._area.IsDestroyed) return;
        (_area.AnchoredPosition, _area.SizeDelta) = (other._area.AnchoredPosition, other._area.SizeDelta);
        _onResize?.Invoke(Width, Height);
    }

    public void Hide() => SetActive(false);

    public void Show() => SetActive(true);

    /// <summary>Also closes what was opened from it.</summary>
    public void Close()
    {
        // A second call ends here, which matters because a parent keeps its reference to a child
        // that is already closed.
        if (Self.IsDestroyed) return;
        // The child goes first, since it copies its place into this menu, which then passes it on
        // to its own parent.
        _child?.Close();
        // Must come before Destroy: CopyTransform does nothing once either area is gone.
        _parent?.CopyTransform(this);
        _parent?.Show();
        CheatWindow.CountMenu(false);
        _onClose?.Invoke(this);
        Self.Destroy();
    }

    public DMenu Content(Action<DMenu> builder)
    {
        builder(this);
        return this;
    }

    public DMenu OnClose(Action action) => OnClose(_ => action());

    /// <summary>
    /// Replaces the earlier action, while OnResize adds to those there. It runs after the parent is
    /// back and before this menu is destroyed.
    /// </summary>
    public DMenu OnClose(Action<DMenu> action)
    {
        _onClose = action;
        return this;
    }

    public DMenu SetSize(float width, float height)
    {
        SetSize(_area, width, height);
        _onResize?.Invoke(Width, Height);
        return this;
    }

    /// <param name="x">From the left edge.</param>
    /// <param name="y">Downwards from the upper edge.</param>
    public DMenu SetPosition(float x, float y, float width, float height)
    {
        _area.AnchoredPosition = new Vector2(x, -y);
        SetSize(_area, width, height);
        return this;
    }

    /// <summary>Of what can be dragged.</summary>
    public DMenu SetMinSize(float width, float height)
    {
        _minSize = new Vector2(width, height);
        return this;
    }

    public DMenu SetStyle(bool closeButton, bool minimizeButton, bool resizeArea)
    {
        (_closeButton.Enabled, _minimizeButton.Enabled, _resizeArea.SceneObject.Active) = (closeButton, minimizeButton, resizeArea);
        return this;
    }

    public DMenu OnResize(Action<int, int> action)
    {
        _onResize += action;
        return this;
    }

    private void SetActive(bool isActive)
    {
        if (!Self.IsDestroyed) Self.Active = isActive;
    }

    private void DragBy(RectTransform handle, Func<Vector2> read, Action<Vector2, Vector2> move)
    {
        // Both are taken when a drag begins, and each move is reckoned from there, not from the
        // last one. Dividing by the scale turns pixels into canvas units: at a scale of 2, 100
        // pixels move the window by 50.
        var (pointer, start) = (Vector2.Zero, Vector2.Zero);
        MakeDraggable(handle, now => (pointer, start) = (now, read()), now => move(start, (now - pointer) / _canvas.ScaleFactor));
    }

    /// <summary>Leaves nothing but the button that brings it back, where the minimize button was.</summary>
    private void Minimize()
    {
        // Only what is active now is noted, so that restoring doesn't show what was hidden before.
        // The copy of the button is made after this and so isn't folded away with the rest.
        var folded = new List<SceneObject>();
        foreach (var child in Self.Transform.Children)
        {
            if (child.SceneObject.Active) folded.Add(child.SceneObject);
        }

        var restore = _minimizeButton.SceneObject.Instantiate(Self.Transform);
        // It belongs to the same corner of the window as the menu.
        (restore.Rect!.AnchorMin, restore.Rect.AnchorMax) = (_area.AnchorMin, _area.AnchorMax);
        restore.Transform.Position = _minimizeButton.Transform.Position;
        foreach (var child in folded) child.Active = false;
        restore.GetComponent<Button>()!.Clicked.AddListener(() =>
        {
            foreach (var child in folded) child.Active = true;
            restore.Destroy();
        });
    }
}
