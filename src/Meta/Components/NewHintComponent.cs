namespace Tharn.Meta;

/// <summary>The "new" mark on a thing, until the player has looked at it.</summary>
public sealed class NewHintComponent<TEntity>(TEntity entity) : ComponentBase<TEntity>(entity)
    where TEntity : Entity<TEntity>
{
    private static readonly BundlePath ViewedAttr = "viewed";

    public bool IsViewed
    {
        get => IsMarked(ViewedAttr);
        set => Mutable.Attributes.Set(ViewedAttr, value);
    }

    public void MarkAsViewed()
    {
        if (!IsViewed) IsViewed = true;
    }
}
