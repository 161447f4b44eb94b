using System.Numerics;
using Client.Screens;
using Client.Texts;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Tharnfall.Gallery;

/// <summary>Five things on all sides of the screen, each of which explains itself with one kind of tooltip when it is pressed.</summary>
internal sealed class TooltipStage(ScreenStage screen, ICommonTooltipPopup popup)
{
    private readonly WindowTooltipOrientationSettings _sides =
        screen.Library.Load<WindowTooltipOrientationSettings>("windowtooltips.asset");

    public static string[] Kinds { get; } = ["item", "small", "premium", "pass", "shard"];

    public void Show(string kind)
    {
        Button[] things =
        [
            Add("ability-roar.svg", new(-440, 0), ShowItem), Add("currency-key.svg", new(0, 270), ShowSmall),
            Add("currency-amber.svg", new(440, 60), ShowPremium), Add("nav-pass.svg", new(0, -270), ShowPass),
            Add("currency-strand.svg", new(440, -100), ShowShard),
        ];
        Copy("veil.prefab");
        Sequence.New().Call(things[Array.IndexOf(Kinds, kind)].Click);
    }

    /// <summary>Below all that is there already.</summary>
    private SceneObject Copy(string template)
    {
        var copy = screen.Library.Load<SceneObject>(template).Instantiate(screen.UiRoot.Transform);
        copy.Transform.SiblingIndex = 0;
        return copy;
    }

    private Button Add(string sprite, Vector2 place, Action<RectTransform> show)
    {
        var button = Copy("iconbutton.prefab").GetComponent<Button>()!;
        var icon = button.GetComponentsInChildren<Image>()[^1];
        (button.Rect!.AnchoredPosition, button.Rect.Size) = (place, new Vector2(96));
        (icon.Sprite, icon.Rect!.Size) = (screen.Library.Load<Sprite>(sprite), new Vector2(48));
        button.Clicked.AddListener(() => show(button.Rect));
        return button;
    }

    private void ShowItem(RectTransform item)
    {
        var (tooltip, creature) = (popup.ItemTooltip, screen.Game.TharnDb.GetUi(10)!);
        tooltip.SetView(creature.DisplayName, 10, 4480, "slides.green.attack.text", null, true);
        tooltip.SetIcon(creature.TharnIcon);
        tooltip.SetTharnRankLabel(TharnRank.A);
        tooltip.SetTharnFactionLabel("faction/green/name", (int)FactionType.Green);
        tooltip.SetIsBetter(true);
        // As many as a creature of a faction has.
        tooltip.SetCommonItemStats(
            [.. Enumerable.Repeat(LocalizationKeys.TharnRewardTooltipStatDps, 7)], [.. Enumerable.Repeat<double>(21200, 7)]);
        tooltip.SetOwnershipBlock(true, true, false, creature.DisplayName);
        popup.ShowItemTooltip(item, _sides);
    }

    private void ShowSmall(RectTransform item)
    {
        popup.SmallTooltip.SetView(RewardColor.Key, LocalizationKeys.GachaKeysHint, LocalizationKeys.GachaKeys);
        popup.ShowSmallTooltip(item, _sides);
    }

    private void ShowPremium(RectTransform item)
    {
        popup.PremiumTooltip.SetStoreData(true, 2, 0.25);
        popup.ShowPremiumTooltip(item, _sides);
    }

    private void ShowPass(RectTransform item)
    {
        popup.BattlePassTooltip.Timer.Localize(LocalizationKeys.TimerDayHour, 48, 23);
        popup.ShowBattlePassTooltip(item, _sides);
    }

    private void ShowShard(RectTransform item)
    {
        popup.ShardTooltip.SetTharn("creature.clubtail", Rarity.Rare);
        popup.ShardTooltip.SetCount(300, 500, 1212);
        popup.ShowShardTooltip(item, _sides);
    }
}
