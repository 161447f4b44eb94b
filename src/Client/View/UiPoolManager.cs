using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.View;

/// <summary>Loads the templates of what lobby screens show many times over, and hands out copies by template name.</summary>
public sealed class UiPoolManager : PoolManager, IUiPoolManager
{
    public const string RewardItemContainer = "rewarditem.prefab";
    public const string CurrencyReward = "currency.prefab";
    public const string TharnReward = "tharn.prefab";
    public const string JokerReward = "joker.prefab";
    public const string TharnShardReward = "TharnShard.prefab";
    public const string PremiumItem = "premiumitem.prefab";
    public const string BattlePassReward = "reward_battlepass.prefab";
    public const string BattlePassPointsReward = "reward_battlepasspoints.prefab";
    public const string LevelReward = "levelreward.prefab";
    public const string BattlePassLevelReward = "battlepasslevelreward.prefab";
    public const string ItemContainerWidget = "inventoryitemcontainer.prefab";
    public const string EmptySlotWidget = "universalemptyslot.prefab";
    public const string TharnWidgetSmall = "smalltharnslot.prefab";
    public const string TharnWidgetLarge = "bigtharnslot.prefab";
    public const string DetailWidget = "detail.prefab";
    public const string AbilityWidget = "ability.prefab";
    public const string SquadMember = "squadmember.prefab";

    private static readonly string[] _templates =
    [
        RewardItemContainer, CurrencyReward, TharnReward, JokerReward, TharnShardReward,
        PremiumItem, BattlePassReward, BattlePassPointsReward, LevelReward,
        BattlePassLevelReward, ItemContainerWidget, EmptySlotWidget, TharnWidgetSmall,
        TharnWidgetLarge, DetailWidget, AbilityWidget, SquadMember,
    ];

    private readonly Dictionary<string, IAsyncResult<SceneObject>?> _resourcesRequests = new(StringComparer.OrdinalIgnoreCase);
    private readonly HashSet<string> _reported = [];

    public UiPoolManager(string poolName, Transform parent, IPrefabsProvider prefabsProvider, bool editorMode) : base(poolName, editorMode)
    {
        // Off, so that nothing below it is seen.
        Root.SceneObject.Active = false;
        Root = Root.SceneObject.AddComponent<RectTransform>();
        Root.SetParent(parent, false);
        foreach (var template in _templates) _resourcesRequests[template] = prefabsProvider.GetPrefabAsync(template, Root.SceneObject);
    }

    public bool IsReady
    {
        get
        {
            foreach (var (name, request) in _resourcesRequests)
            {
                if (request is { AsyncResultType: AsyncResultType.InProgress }) return false;
                // Without it a screen misses a part; waiting for it would keep the player out for ever.
                if (request is not { AsyncResultType: AsyncResultType.Complete } && _reported.Add(name))
                    Log.Error($"The pooled template \"{name}\" can't be loaded.");
            }

            return true;
        }
    }

    public T Get<T>(string templateName, Transform? parent, bool active) where T : PoolObject
    {
        if (_resourcesRequests.GetValueOrDefault(templateName) is not { AsyncResultType: AsyncResultType.Complete, Result: { } template })
            template = Bare(typeof(T), templateName);
        return GetFromPool<T>(template, parent, active)
            ?? throw new InvalidOperationException($"\"{templateName}\" carries no {typeof(T).Name}.");
    }

    private SceneObject Bare(Type widget, string templateName)
    {
        var template = BareTemplates.Make(widget);
        _resourcesRequests[templateName] = AsyncResult<SceneObject>.Completed(template);
        return template;
    }
}
