namespace Client.View;

/// <summary>Holds the current view state.</summary>
public sealed class ApplicationView : BaseViewState
{
    /// <param name="createFirst">Makes the first state once this one can take it.</param>
    public ApplicationView(Func<BaseViewState> createFirst, BaseViewStateArgs viewArgs) : base(viewArgs)
    {
        BecomeContext();
        SetNewState(createFirst());
    }

    public override string StateId => "ApplicationView";
}
