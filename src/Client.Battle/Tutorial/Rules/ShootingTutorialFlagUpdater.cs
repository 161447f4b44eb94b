using Client.View;
using Common.ECS;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Marks the enemies within the weapon's range; done when the player has hurt one of them enough.</summary>
internal sealed class ShootingTutorialFlagUpdater(BattleTutorialServices services)
    : FlagUpdater(services.Model, TutorialFlagType.Shooting), IUpdateImplementer<ITargetTutorialFlagWidget>, IDisposable
{
    private readonly CollectionUpdater<ITargetTutorialFlagWidget> _marks = new(16);
    private readonly Dictionary<uint, float> _damage = [];
    private Situation _situation;

    public ITable GetTable() => _situation.World.Avatar;

    /// <summary>The fallen keep their mark, unseen, so that none is made in the middle of a fight.</summary>
    public bool HasEntityWithId(uint entityId, int entityIndex) => _situation.IsEnemy(entityId);

    public CreationResult<ITargetTutorialFlagWidget> Factory(uint entityId, int entityIndex) =>
        new(true, services.Window.CreateTargetEnemyFlag());

    public void Update(uint entityId, int entityIndex, ITargetTutorialFlagWidget view)
    {
        var isMarked = IsShown && _situation.IsInRange(entityId) && services.Visibility.IsDirectlyVisible(entityId);
        view.SetActive(isMarked);
        if (!isMarked) return;
        var (world, rules) = (_situation.World, _situation.Model.GameState.RuleBook);
        if (rules.DropTeamMember[world.Avatar[entityId]!.SelectedDropTeamMemberId] is { } member)
            services.Window.Refresh(view, member.TharnDbId);
        view.UpdateWidget(world.CTransform[entityId]!.Position, _situation.Position, services.Camera.BattleCamera, false);
    }

    public void Dispose(uint entityId, ITargetTutorialFlagWidget view) => view.Dispose();

    public void Dispose() => _marks.Dispose(this);

    protected override bool Applies(in Situation situation)
    {
        _situation = situation;
        _marks.ProcessUpdate(this);
        return situation.HasEnemyInRange;
    }

    protected override bool IsDone(in Situation situation)
    {
        var isDone = false;
        foreach (var damage in situation.Model.NewOutgoingDamage)
        {
            if (situation.World.Avatar[damage.TargetId] is null) continue;
            // Whoever fires at several in turn has learnt it too.
            var sum = _damage[damage.TargetId] = _damage.GetValueOrDefault(damage.TargetId) + damage.Amount;
            isDone |= situation.IsShareOfHealth(damage.TargetId, sum, situation.Db.BotDamagePercentage);
        }

        return isDone;
    }
}
