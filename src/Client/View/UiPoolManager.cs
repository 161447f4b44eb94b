using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.View;

/// <summary>Loads the templates of what lobby screens show many times over, and hands out copies by template name.</summary>
public sealed class UiPoolManager : PoolManager, IUiPoolManager
{
    private static readonly string[] _templates =
    [
        PrefabNames.RewardItemContainer, PrefabNames.CurrencyReward, PrefabNames.TharnReward, PrefabNames.JokerReward, PrefabNames.TharnShardReward,
        PrefabNames.PremiumItem, PrefabNames.BattlePassReward, PrefabNames.BattlePassPointsReward, PrefabNames.LevelReward,
        PrefabNames.BattlePassLevelReward, PrefabNames.ItemContainerWidget, PrefabNames.EmptySlotWidget, PrefabNames.TharnWidgetSmall,
        PrefabNames.TharnWidgetLarge, PrefabNames.DetailWidget, PrefabNames.AbilityWidget, PrefabNames.SquadMember,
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
        return GetFromPool<T>(template, parent, active) ?? throw new InvalidOperationException($"\"{templateName}\" carries no {typeof(T).Name}.");
    }

    private SceneObject Bare(Type widget, string templateName)
    {
        var template = BareTemplates.Make(widget);
        _resourcesRequests[templateName] = AsyncResult<SceneObject>.Completed(template);
        return template;
    }
}
