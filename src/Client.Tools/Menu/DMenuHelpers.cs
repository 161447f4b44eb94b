namespace Client.Tools;

/// <summary>Dialogs that several menus need.</summary>
public static class DMenuHelpers
{
    /// <param name="currentList">Changes with every tick, also when the choice is cancelled: give it a copy.</param>
    public static DMenu SelectItemsFromList(
        string title, DMenu parent, IEnumerable<string> allItems, ICollection<string> currentList, Action? onOk, Action? onCancel = null) =>
        DMenu.Create(title).SetParent(parent).Content(menu =>
        {
            menu.List(list => list.ToggleItems(allItems, currentList)).AlignWith(menu, 0, 120);
            menu.OkCancelButtons(onOk, onCancel);
        });

    /// <summary>One switch for each thing, which puts it on the list or takes it off.</summary>
    public static void ToggleItems(
        this DElement parent, IEnumerable<string> allItems, ICollection<string> currentList, Func<string, string>? label = null)
    {
        foreach (var item in allItems)
        {
            parent.Toggle(label?.Invoke(item) ?? item, currentList.Contains(item), isOn =>
            {
                currentList.Remove(item);
                if (isOn) currentList.Add(item);
            });
        }
    }

    public static void OkCancelButtons(this DMenu rootMenu, Action? onOk, Action? onCancel = null)
    {
        var row = rootMenu.Horizontal();
        row.Button("OK", () => Answer(onOk));
        row.Button("Cancel", () => Answer(onCancel));

        void Answer(Action? action)
        {
            action?.Invoke();
            rootMenu.Close();
        }
    }
}
