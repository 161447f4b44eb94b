using System.Net;
using Session.Models;
using Tharn.Meta;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;

namespace Client.Tools;

/// <summary>Signs in, and takes a name by which people know that this is no person.</summary>
public sealed class InitMetaBotState(LoadTally tally) : MetaBotState(tally)
{
    private readonly double _since = tally.Now;
    private string _name = "";
    private Task<MetaResponse>? _task;

    public override void OnEnter() => _name = $"MmSpamBot-{Dns.GetHostName()}-{Path.GetRandomFileName()[..8]}";

    public override void Update(TimeData timeData, ApplicationModel applicationModel, BotDecisionMaker decisions)
    {
        if (applicationModel.Execute.MetaData is not { State: MetaState.Connected } metaData) return;
        if (_task is null)
        {
            _name = new PlayerNameValidator(metaData.Catalog.ValidPlayerNameCharRanges).MakeValid(_name);
            _task = metaData.SetNameAsync(_name);
        }

        if (!_task.IsCompleted) return;
        var isNamed = _task.Result.IsSuccess;
        _task = null;
        if (!isNamed) return;
        Tally.AddPlayer(_since);
        SetNewState(new ConnectToGameMetaBotState(Tally));
    }
}
