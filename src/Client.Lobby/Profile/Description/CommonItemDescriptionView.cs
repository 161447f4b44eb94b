using Client.Texts;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Tells of one kind of thing that creatures carry. All kinds share one block of the screen.</summary>
public class CommonItemDescriptionView<T>(CommonItemDescriptionWidget widget, EquipmentActionPanelView<T> actionPanel, ITharnDb tharnDb)
    : ICommonItemDescriptionView<T> where T : EquipmentContentViewModel
{
    private const int AsStrong = 0;
    private const int Stronger = 1;
    private const int Weaker = 2;
    private const int NothingToCompare = 3;

    IActionPanelEvents<T> ICommonItemDescriptionView<T>.ActionPanel => actionPanel;

    public EquipmentActionPanelView<T> ActionPanel => actionPanel;

    public void SetData(T data, ContentSlotViewModel<T> selectedSlot)
    {
        actionPanel.SetData(data, selectedSlot);
        widget.SetEmpty(false);
        if (tharnDb.FindDescription(data) is not { } ui)
        {
            Log.Error($"Db settings for {typeof(T).Name} was not found.\nDbId: {data.DbId}, ItemId: {data.Id.ItemId}, BlueprintId: {data.Id.ShopId}.");
            return;
        }

        widget.SetInfo(
            tharnDb.GetUi(data.TharnDbId)?.DisplayName, ui.DisplayName, data.Rarity,
            ui.RarityLocalizationKey(data.Rarity, data.SlotNumber), data.Power, data.IsEquipped);
        widget.Description.LocalizeChosen(ui.Description, data.DescriptionStat1, data.DescriptionStat2, data.DescriptionStat3);
        var comparison = selectedSlot.Content is not { } fitted || fitted.Id == data.Id ? NothingToCompare
            : data.Power == fitted.Power ? AsStrong
            : data.Power > fitted.Power ? Stronger
            : Weaker;
        widget.PowerState.ApplyStyle(comparison);
        // Simple modules trade one thing for another. A zero would say that they are worth nothing.
        widget.PowerState.SceneObject.Active = data.Power > 0 || comparison == Weaker;
        for (var index = 0; index < widget.Stats.Length; index++)
        {
            var row = widget.Stats[index];
            row.SceneObject.Active = index < data.Stats.Count && index < ui.Stats.Count;
            if (row.SceneObject.Active) row.SetValue(ui.Stats[index], NumericFormatExtension.Format(data.Stats[index]));
        }
    }

    public void Show() => widget.Animation.Show();

    public void Hide() => widget.Animation.Hide();

    public void SetEmpty() => widget.SetEmpty(true);
}

/// <inheritdoc cref="IAbilityDescriptionView"/>
public sealed class AbilityDescriptionView(
    CommonItemDescriptionWidget widget, EquipmentActionPanelView<AbilityViewModel> actionPanel, ITharnDb tharnDb)
    : CommonItemDescriptionView<AbilityViewModel>(widget, actionPanel, tharnDb), IAbilityDescriptionView;

/// <inheritdoc cref="IWeaponDescriptionView"/>
public sealed class WeaponDetailDescriptionView(
    CommonItemDescriptionWidget widget, EquipmentActionPanelView<WeaponDetailViewModel> actionPanel, ITharnDb tharnDb)
    : CommonItemDescriptionView<WeaponDetailViewModel>(widget, actionPanel, tharnDb), IWeaponDescriptionView;

/// <inheritdoc cref="IArmorDescriptionView"/>
public sealed class ArmorDetailDescriptionView(
    CommonItemDescriptionWidget widget, EquipmentActionPanelView<ArmorDetailViewModel> actionPanel, ITharnDb tharnDb)
    : CommonItemDescriptionView<ArmorDetailViewModel>(widget, actionPanel, tharnDb), IArmorDescriptionView;
