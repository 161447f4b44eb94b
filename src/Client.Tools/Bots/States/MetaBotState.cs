using Engine;
using Session.Models;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;

namespace Client.Tools;

/// <summary>What a load-test bot is about. It only looks at where its client stands, and asks it to go on.</summary>
public abstract class MetaBotState(LoadTally tally) : GenericContext.State<MetaBotState>
{
    protected LoadTally Tally => tally;

    public abstract void Update(TimeData timeData, ApplicationModel applicationModel, BotDecisionMaker decisions);
}

/// <summary>
/// The bot's own state machine: a name first, and then one match after the other with a walk through the lobby between them.
/// </summary>
public sealed class MetaBotModel : MetaBotState
{
    public MetaBotModel(LoadTally tally) : base(tally)
    {
        BecomeContext();
        SetNewState(new InitMetaBotState(tally));
    }

    public override void Update(TimeData timeData, ApplicationModel applicationModel, BotDecisionMaker decisions) =>
        Execute.Update(timeData, applicationModel, decisions);
}
