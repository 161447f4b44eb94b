/*
 * Goes straight on to the proxy lookup when entered, so nothing waits here.
 */
namespace Session.Models;

/// <summary>Where the session begins.</summary>
public sealed class InitMetaState(MetaModel model) : MetaModelStateBase(model)
{
    public override MetaState State => MetaState.Init;

    public override void OnEnter() => SetNewState(new ProxyMetaState(Model));
}
