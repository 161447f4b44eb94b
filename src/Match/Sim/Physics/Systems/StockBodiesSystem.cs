namespace Tharn.Sim.Physics;

/// <summary>Has a body made for everything that the players bring along, as soon as the rule book names it.</summary>
public sealed class StockBodiesSystem(ITharnWorld physics) : PhysicsSystem
{
    private Common.RuleBook.TableSet? _rules;
    private int _members;

    public override void Execute(GameState gs)
    {
        var (members, summons) = (gs.RuleBook.DropTeamMember, gs.RuleBook.SummonRules);
        if (_rules == gs.RuleBook && _members == members.Count) return;
        (_rules, _members) = (gs.RuleBook, members.Count);
        foreach (var kind in members.CountBy(member => member.Row.TharnDbId)) physics.Stock(kind.Key, kind.Value);
        foreach (var kind in summons.CountBy(summon => summon.Row.SummonType)) physics.Stock(kind.Key, kind.Value);
    }
}
