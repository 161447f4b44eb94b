using Client.Kit;
using Client.Texts;
using Session.Models;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Battle;

/// <summary>One creature of the team with what it costs, or an empty place.</summary>
public sealed class TharnCardWindow(TharnCardWidget widget, int index, ITharnDb tharnDb, TharnSelectColors colors) : ITharnCardWindow
{
    private const float OpeningStep = 0.05f;
    private const float EmptyAlpha = 0.53f;

    public TharnCardWidget Widget => widget;

    public bool IsSelected
    {
        get => widget.Toggle.IsOn;
        set => widget.Toggle.IsOn = value;
    }

    public bool IsSelectable
    {
        get => widget.Toggle.Interactable;
        set => widget.Toggle.Interactable = value;
    }

    public void InitTharnStats(TharnCardData data, CallbackExecutor callbacks, IPhotoMaker photoMaker)
    {
        ShowSlot(true);
        var render = data.TharnRenderData;
        var settings = tharnDb.GetUi(render.TharnDbId);
        if (string.IsNullOrEmpty(tharnDb.GetRender(render.TharnDbId)?.OfferRenderPrefabName))
        {
            Log.Error($"OfferRenderPrefabName is missing in {settings?.DisplayName}. Fallback to tharnId = 0.");
            render = render with { TharnDbId = 0 };
        }

        var photo = photoMaker.MakeTharnPhoto(render, widget.Tharn.Texture2D);
        callbacks.AddCallback(new CallbackContainer(photo, () => widget.Tharn.Show(photo.Result)));
        widget.OriginName = LocalizationWrapper.Localize(settings?.DisplayName);
        widget.Name.Value = widget.OriginName;
        widget.TimeOpen = index * OpeningStep;
        widget.Level.Localize(LocalizationKeys.Level, data.Level);
        widget.MaxExpColor?.ApplyStyle(data.IsMaxLevelInRank ? 1 : 0);
        widget.Power.Write(data.Power);
        widget.Xp.FillAmount = data.ExpRatio;
        widget.Rank?.ApplyStyle(data.Rank);
        foreach (var style in widget.ExpBarColors) style.ApplyStyle(data.IsMaxLevelInProgression || data.IsMaxLevelInRank ? 1 : 0);
        var faction = tharnDb.GetFaction(render.TharnDbId) is { HasFaction: true } found ? found : null;
        widget.FactionLayout.SceneObject.Active = faction is not null;
        if (faction is not null)
        {
            widget.Faction.Sprite = faction.SmallIcon;
            widget.Faction.Enabled = faction.SmallIcon is not null;
            widget.FactionLayout.ApplyStyle((int)faction.Faction);
        }

        var items = widget.Abilities.Abilities;
        for (var item = 0; item < items.Length; item++) InitAbility(items[item], item < data.Abilities.Count ? data.Abilities[item] : null);
    }

    public void InitEmptySlot(DropTeamSlotLevel? place)
    {
        IsSelectable = false;
        ShowSlot(false);
        var isLocked = place is { State: SlotState.Locked };
        (widget.LockedSign.Active, widget.FreeSign.Active) = (isLocked, !isLocked);
        if (place is { State: SlotState.Locked, Lock: { } reason }) widget.EmptyWords.Localize(reason.TextKey, reason.Number);
        else widget.EmptyWords.Localize(isLocked ? LocalizationKeys.TharnSlotLocked : LocalizationKeys.DropteamTharnSlotEmpty);
    }

    public void InitTokens(int price)
    {
        widget.Lives.Deactivate();
        widget.Tokens.InitPrice(price);
    }

    public void InitLives(int maxLives)
    {
        widget.Tokens.Deactivate();
        widget.Lives.InitLives(maxLives);
    }

    public void UpdateTokens(bool canAfford, int price, TimeSpan spawnTimer)
    {
        UpdateCard(canAfford);
        widget.Tokens.UpdatePrice(price);
        widget.Tokens.Price.Color = !canAfford ? colors.CantAffordPrice : IsSelected ? colors.HighlightedPrice : colors.NormalPrice;
        widget.Tokens.UpdateTimer(spawnTimer);
    }

    public void UpdateLives(int currentLives, TimeSpan spawnTimer)
    {
        var waits = spawnTimer > TimeSpan.Zero;
        UpdateCard(!waits && currentLives > 0);
        if (waits) widget.Lives.UpdateTimer(spawnTimer);
        else widget.Lives.UpdateLives(currentLives, IsSelected);
    }

    public void UpdateCard(bool canSpawn)
    {
        IsSelectable = canSpawn;
        widget.Name.Value = widget.OriginName;
        widget.Name.Color = !canSpawn ? colors.CantAffordName : IsSelected ? colors.HighlightedName : colors.NormalName;
        widget.ShowLook(IsSelected, canSpawn);
    }

    private void ShowSlot(bool isFull)
    {
        widget.FullSlot.Active = isFull;
        widget.EmptySlot.Active = !isFull;
        widget.CanvasAlpha = isFull ? 1 : EmptyAlpha;
    }

    private void InitAbility(AbilityItemWidget item, TharnCardAbilityData? ability)
    {
        item.SceneObject.Active = ability is not null && ability.State != AbilityMetaState.Unavailable;
        if (ability is null) return;
        if (ability.State == AbilityMetaState.Locked) item.SetLockedView();
        else if (ability.State == AbilityMetaState.Active && tharnDb.GetAbilitySettings(ability.AbilityDbId) is { } settings)
            item.SetView(settings.UiSettings?.Icon, ability.Rarity);
    }
}
