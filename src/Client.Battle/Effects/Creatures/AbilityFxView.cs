using Client.View;
using Common.ECS;
using Engine;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// Shows the stages of abilities. What an ability is in when it is first seen shows nothing; every change after that does.
/// </summary>
public sealed class AbilityFxView(IFxProvider fxProvider, ITharnBodyView tharnBodyView, IFxPool pool)
    : IUpdateImplementer<AbilityFxView.AbilityData>, IDisposable
{
    private const int MostAbilities = 64;

    private readonly CollectionUpdater<AbilityData> _collectionUpdater = new(MostAbilities);
    private readonly Spares<AbilityData> _spares = new(MostAbilities, static () => new AbilityData());
    private GameState _gs = null!;
    private uint _clientId;
    private ITharnWorld _world = null!;
    private IFxSpawnPlaceCollection _fxSpawns = null!;

    public void Update(GameState gs, uint clientId, IFxSpawnPlaceCollection fxSpawns, ITharnWorld world)
    {
        (_gs, _clientId, _fxSpawns, _world) = (gs, clientId, fxSpawns, world);
        _collectionUpdater.ProcessUpdate(this);
    }

    public void Dispose() => _collectionUpdater.Dispose(this);

    ITable IUpdateImplementer<AbilityData>.GetTable() => _gs.WorldState.Ability;

    bool IUpdateImplementer<AbilityData>.HasEntityWithId(uint entityId, int entityIndex) => true;

    CreationResult<AbilityData> IUpdateImplementer<AbilityData>.Factory(uint entityId, int entityIndex)
    {
        if (!TryGetAbilityData(_gs.WorldState.Ability.CmpAt(entityIndex), out var data)) return CreationResult<AbilityData>.None;
        var view = _spares.Take();
        view.Shown = data;
        return view;
    }

    void IUpdateImplementer<AbilityData>.Update(uint entityId, int entityIndex, AbilityData view)
    {
        var ability = _gs.WorldState.Ability.CmpAt(entityIndex);
        if (!tharnBodyView.FindBody(ability.AvatarId).IsAlive || !TryGetAbilityData(ability, out var data)) return;
        var isVisible = AvatarHelpers.IsVisibleByEnemy(_gs, _clientId, ability.AvatarId);
        if (data == view.Shown)
        {
            view.FxBehaviour?.SetVisibility(isVisible);
            return;
        }

        Release(view);
        view.Shown = data;
        var fx = fxProvider.GetAbilityFx(data.TharnType)?.Find(data.AbilityStage, data.AbilityType);
        if (fx is null || _fxSpawns.TryGet(ability.AvatarId, out var place) != SpawnPlaceState.Ready) return;
        if (fxProvider.Find<AbilityFxBehavior>(fx.Prefab) is not { } prefab) return;
        // What is over at once is seen or missed. The moment of vanishing itself is no secret.
        if (prefab.PlayAndDestroy && !isVisible && data.AbilityType != AbilityType.Invisibility) return;
        var effect = pool.Get(prefab);
        effect.PutOn(place!, fx.BoneName);
        effect.Init(_gs, _world);
        effect.SceneObject.Active = true;
        effect.Play();
        if (effect.PlayAndDestroy) pool.DeferredReturn(effect);
        else (view.FxBehaviour = effect).SetVisibility(isVisible);
    }

    void IUpdateImplementer<AbilityData>.Dispose(uint entityId, AbilityData view)
    {
        Release(view);
        _spares.Return(view);
    }

    private void Release(AbilityData view)
    {
        // Also when the creature falls: a corpse must not go on roaring.
        if (view.FxBehaviour is { CallStop: true } lasting) lasting.Stop();
        if (view.FxBehaviour is { } old) pool.DeferredReturn(old);
        view.FxBehaviour = null;
    }

    private bool TryGetAbilityData(Ability ability, out AbilityFxData data)
    {
        var tharnId = CreatureContent.TharnDbIdOf(_gs, ability.AvatarId);
        if (_gs.RuleBook.AbilityRules[ability.RulesId] is { } rules)
        {
            data = new AbilityFxData(tharnId, rules.Type, ability.Stage);
            return true;
        }

        data = default;
        var world = _gs.WorldState;
        Log.Error(
            $"Can't find ability in rulebook! TharnType: {tharnId} AbilityRulesId: {ability.RulesId} Rules exist: False Ability stage: {ability.Stage} "
            + $"Avatar state: {world.BlockedTransform[ability.AvatarId] is not null} {world.CTransform[ability.AvatarId] is not null}");
        return false;
    }

    /// <summary>An ability and the effect that goes on for its stage.</summary>
    public sealed class AbilityData
    {
        public AbilityFxData Shown;
        public AbilityFxBehavior? FxBehaviour;
    }

    public readonly record struct AbilityFxData(int TharnType, AbilityType AbilityType, AbilityStage AbilityStage);
}
