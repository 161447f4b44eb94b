using Engine;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>
/// Everything of a match that flashes, flies, burns and bangs. Make the engine first, since <see cref="BattleWorldServices"/> wants it too;
/// then build this over the battle's world, and update it in each frame after that.
/// </summary>
public sealed class BattleEffects : IDisposable
{
    private readonly FxEngine _engine;
    private readonly BattleWorld _world;
    private readonly FxProvider _fxProvider;
    private readonly FxView _fxView;
    private readonly BodyFxView _bodyFxView;
    private readonly BiteAbilityUpdater _biteUpdater;
    private bool _hasShownAids;
    private bool _isOver;

    public BattleEffects(FxEngine engine, BattleWorld world, BattleWorldServices services, GameState gameState)
    {
        (_engine, _world) = (engine, world);
        _fxProvider = new FxProvider(services.TharnDb, services.Resources);
        _fxView = new FxView(engine, _fxProvider, services.Time, services.Physics, world.Bodies, world.SpawnPlaces, services.TharnDb);
        _fxView.Prepare(gameState);
        _bodyFxView = new BodyFxView(engine, _fxProvider);
        _biteUpdater = new BiteAbilityUpdater(
            _fxProvider.GetCommonPrefabFx(SectorViewUpdater.FileName)!, _fxProvider.GetCommonPrefabFx(AbilityTargetUpdater.FileName)!);
    }

    /// <summary>One engine serves a client for as long as its battle camera lives.</summary>
    public static FxEngine CreateEngine(IResourceProvider resources, Camera camera)
    {
        var referrer = new SceneObject("FxEngineReferrer");
        referrer.KeepAcrossScenes();
        var template = resources.GetPrefabSync(FxEngine.FileName, referrer)
            ?? throw new InvalidOperationException("There is no effect engine.");
        var copy = template.Instantiate();
        copy.KeepAcrossScenes();
        var engine = copy.GetComponent<FxEngine>()!;
        engine.Initialize(camera);
        return engine;
    }

    /// <summary>What helps the player to aim. It is hidden in every frame whose <see cref="Update"/> does not follow this.</summary>
    public void UpdateAids(GameStateModel model)
    {
        _biteUpdater.PostUpdate(model.GameState, model.ClientId);
        _hasShownAids = true;
    }

    /// <param name="model">What is shown in this frame.</param>
    /// <param name="interpolationTime">Where the frame lies between two ticks, from 0 to 1.</param>
    public void Update(GameStateModel model, float interpolationTime = 1)
    {
        if (_isOver) return;
        if (!_hasShownAids) _biteUpdater.Deactivate();
        _hasShownAids = false;
        _bodyFxView.Update(model, _world.Bodies);
        _fxView.Update(model.GameState, model.ClientId, _world.CameraUpdater.AimPoint, _world.SpawnPlaces, interpolationTime);
    }

    /// <summary>Nothing flies or burns until the next <see cref="Update"/>.</summary>
    public void EndShots() => _fxView.EndShots();

    /// <summary>Nothing flies or flashes any more. Time may stand still by then, and it would hang in the air.</summary>
    public void End()
    {
        if (_isOver) return;
        _isOver = true;
        _engine.SceneObject.Active = false;
        _fxView.Dispose();
    }

    public void Dispose()
    {
        End();
        _engine.SceneObject.Active = true;
        _biteUpdater.Dispose();
        _fxProvider.Dispose();
    }
}
