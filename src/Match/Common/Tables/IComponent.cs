namespace Common.ECS;

/// <summary>A row or list item of a table: plain fields that go back to their first values before the row is used again.</summary>
public interface IComponent
{
    void Reset();
}
