/*
 * Joins an ability's rules with its icon and texts in one database element, which describes itself
 * as an item through the UI half.
 */
using Engine;
using Tharn.Sim.Rules;
using AbilityType = Tharn.Common.AbilityType;

namespace Tharn.Content;

public sealed class TharnAbilitySettings : DbElement, IItemUiDescription
{
    public AbilitySettings? LogicSettings;
    public AbilityUiSettings? UiSettings;

    /// <summary>
    /// Throws while LogicSettings is null, whereas Logic hands the null on.
    /// </summary>
    public AbilityType Type => LogicSettings!.Type;

    public AbilitySettings? Logic => LogicSettings;

    public AbilityUiSettings? Ui => UiSettings;

    string IItemUiDescription.DisplayName => UiSettings!.Name;

    string IItemUiDescription.Description => UiSettings!.Description;

    IReadOnlyList<string> IItemUiDescription.Stats => UiSettings!.Parameters;
}

public sealed class AbilityUiSettings : Asset
{
    public Sprite? Icon;
    /// <summary>
    /// Hides the inherited Name, so a reference typed as Asset doesn't reach this text.
    /// </summary>
    [Names(Named.Text)] public new string Name = "";
    [Names(Named.Text)] public string Description = "";
    [Names(Named.Text)] public string[] Parameters = [];
}
