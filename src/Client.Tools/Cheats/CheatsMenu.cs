using System.Numerics;
using Client.View;
using Engine;

namespace Client.Tools;

/// <summary>
/// A floating button that opens what developers have for the running game. Anybody can add a button there with <see cref="RegisterCheat"/>.
/// It exists only in debug builds; without it, registrations are dropped.
/// </summary>
public sealed class CheatsMenu : Component
{
    public const string DefaultGroup = "";

    private const int MenuWidth = 1000;
    private const int MenuHeight = 800;
    private const int Cell = 120;

    [ThreadStatic]
    private static CheatsMenu? _instance;

    private readonly OrderedDictionary<string, List<CheatItem>> _cheats = [];
    private DMenu? _cheatsView;
    private bool _dragging;

    /// <summary>Of the floating button.</summary>
    public Canvas canvas = null!;
    public Button button = null!;

    /// <summary>What lies over the scene for players.</summary>
    [NotAuthored]
    public SceneObject? GameInterface;

    private readonly record struct CheatItem(string Name, Action<DMenu> Action);

    /// <param name="group">Opens a menu of its own; empty for the first page.</param>
    /// <param name="cheat">The button's words.</param>
    /// <param name="action">Gets the menu in which the button is.</param>
    public static void RegisterCheat(string? group, string cheat, Action<DMenu> action)
    {
        if (!_instance.IsAlive()) return;
        group ??= DefaultGroup;
        if (!_instance._cheats.TryGetValue(group, out var items)) _instance._cheats.Add(group, items = []);
        items.Add(new CheatItem(cheat, action));
    }

    /// <summary>For a menu beside the floating button.</summary>
    public static (int X, int Y) PositionNextToTheButton() => _instance.IsAlive() ? _instance.GetPositionNextToTheButton() : (0, 0);

    public static void HideGameInterface() => SetGameInterface(false);

    /// <summary>Answers whether there is one.</summary>
    public static bool ShowGameInterface() => SetGameInterface(true);

    protected override void OnCreated()
    {
        if (_instance.IsAlive() && _instance != this)
        {
            SceneObject.Destroy();
            return;
        }

        _instance = this;
        SceneObject.KeepAcrossScenes();
        foreach (var group in GetComponentsInChildren<CheatsGroup>(true)) group.RegisterCheats();
        InitCheatsMenu();
        // In a fight the mouse aims, and can't press the button.
        KeyStep.Add(SceneObject, () =>
        {
            if (Runtime.Input.WasPressed(Key.F4)) Toggle();
        });
    }

    private static bool SetGameInterface(bool isActive)
    {
        if (!_instance.IsAlive() || !_instance.GameInterface.IsAlive()) return false;
        _instance.GameInterface.Active = isActive;
        return true;
    }

    private void InitCheatsMenu()
    {
        var (rect, start, pointer) = (button.Rect!, Vector2.Zero, Vector2.Zero);
        var drag = button.AddComponent<DragTrigger>();
        drag.Start = now => (_dragging, start, pointer) = (true, rect.AnchoredPosition, now);
        drag.Now = now => rect.AnchoredPosition = start + ((now - pointer) / canvas.ScaleFactor);
        drag.End = () => _dragging = false;
        button.Clicked.AddListener(() =>
        {
            if (!_dragging) Toggle();
        });
    }

    private void Toggle()
    {
        if (_cheatsView is not null)
        {
            _cheatsView.Close();
            return;
        }

        var size = Runtime.Screen.Size / canvas.ScaleFactor;
        _cheatsView = DMenu.Create("Cheats").SetMinSize(400, 300)
            .SetPosition((int)(size.X - MenuWidth) / 2, (int)(size.Y - MenuHeight) / 2, MenuWidth, MenuHeight)
            .OnClose(() => _cheatsView = null)
            .Content(menu =>
            {
                var grid = menu.Grid().SetElementSize(Cell, Cell);
                foreach (var (group, items) in _cheats)
                {
                    if (group == DefaultGroup) AddButtons(grid, items, menu);
                    else grid.Button(group, () => OpenGroup(group, items, menu));
                }
            });
    }

    private static void OpenGroup(string group, List<CheatItem> items, DMenu parent) => DMenu.Create(group).SetParent(parent)
        .Content(menu => AddButtons(menu.Grid().SetElementSize(Cell, Cell), items, menu));

    private static void AddButtons(DElement parent, List<CheatItem> items, DMenu menu)
    {
        foreach (var (name, action) in items) parent.Button(name, () => action(menu));
    }

    private (int X, int Y) GetPositionNextToTheButton()
    {
        var at = button.Rect!.AnchoredPosition;
        var (x, y) = ((int)at.X, -(int)at.Y);
        return (canvas.ScaleFactor * (x + 800) > Runtime.Screen.Width ? x - 860 : x, y);
    }
}

/// <summary>Brings cheats along: put it below the cheats menu.</summary>
public abstract class CheatsGroup : Component
{
    public abstract void RegisterCheats();
}
