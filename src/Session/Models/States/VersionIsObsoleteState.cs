namespace Session.Models;

/// <summary>The backend wants a newer client. There is no way on.</summary>
public sealed class VersionIsObsoleteState(ApplicationModelStateFactory factory) : ApplicationModelState(factory)
{
    public override ApplicationState State => ApplicationState.VersionIsObsolete;

    public override string UpdateURL => Services.Meta.UpdateLink;
}
