using Engine;
using Nexarch.Domain.Model.Experiments;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics;
using Map = Tharn.Sim.Physics.Objects.Map;

namespace Client.Battle;

/// <summary>What the seen world of a match is made from. The camera outlives the match.</summary>
public sealed record BattleWorldServices
{
    /// <summary>Kept in step with the shown state by the gameplay model.</summary>
    public required ITharnWorld Physics { get; init; }

    /// <summary>In the scene that players see: see <see cref="MapView"/>.</summary>
    public required Map Map { get; init; }

    public required IBattleCameraView Camera { get; init; }

    public required ITharnDb TharnDb { get; init; }

    public required IResourceProvider Resources { get; init; }

    public required ITime Time { get; init; }

    public required TharnCatalog Catalog { get; init; }

    public required IPlayerControlsWindow Controls { get; init; }

    public required KeyboardControls Keyboard { get; init; }

    /// <summary>Decide whether shots find their target by themselves.</summary>
    public ExperimentsSnapshot? Experiments { get; init; }

    public IFxEngine FxEngine { get; init; } = NoFxEngine.Instance;
}

/// <summary>Spawns nothing, for worlds that are seen without effects.</summary>
public sealed class NoFxEngine : IFxEngine
{
    public static readonly NoFxEngine Instance = new();

    public int SpawnEffect(int fx, System.Numerics.Vector3 position, System.Numerics.Vector3 rotation) => -1;

    public void KillEffect(int handle)
    {
    }
}
