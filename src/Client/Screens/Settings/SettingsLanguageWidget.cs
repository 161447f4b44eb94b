using Client.Texts;
using Engine;

namespace Client.Screens;

/// <summary>The current language on a button that opens the list of all, with the current one first.</summary>
public sealed class SettingsLanguageWidget : Component
{
    private readonly List<SettingsLanguageToggleWidget> _languages = [];

    /// <summary>Copied for each language.</summary>
    public SettingsLanguageToggleWidget LanguageItem = null!;
    public Button OpenDropdown = null!;

    /// <summary>Everything around the open list.</summary>
    public Button Close = null!;
    public Text SelectedLanguageText = null!;
    public SceneObject Dropdown = null!;
    public RectTransform ItemsContainer = null!;

    /// <param name="chosen">Gets the id of the language that the player clicks.</param>
    public void Fill(IReadOnlyList<EnabledLanguage> languages, Action<string> chosen)
    {
        foreach (var language in languages)
        {
            var item = LanguageItem.SceneObject.Instantiate(ItemsContainer).GetComponent<SettingsLanguageToggleWidget>()!;
            (item.Id, item.Text.Value, item.SceneObject.Active) = (language.Id, language.Name, true);
            item.Button.Clicked.AddListener(() =>
            {
                chosen(language.Id);
                Select(language.Id);
                Dropdown.Active = false;
            });
            _languages.Add(item);
        }

        OpenDropdown.Clicked.AddListener(() => Dropdown.Active = true);
        Close.Clicked.AddListener(() => Dropdown.Active = false);
    }

    /// <summary>A language that is not in the list changes nothing.</summary>
    public void Select(string id)
    {
        if (Find(id) is not { } selected) return;
        foreach (var language in _languages)
        {
            language.SetSelected(language == selected);
            if (language != selected) language.Transform.SetAsLastSibling();
        }

        SelectedLanguageText.Value = selected.Text.Value;
    }

    protected override void OnEnabled() => Dropdown.Active = false;

    private SettingsLanguageToggleWidget? Find(string id)
    {
        foreach (var language in _languages)
        {
            if (language.Id == id) return language;
        }

        return null;
    }
}
