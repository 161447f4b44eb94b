namespace Common.ECS;

/// <summary>A row whose fields can be taken over from another one. The generator writes it for every row of the schema.</summary>
public interface IRow<in T> : IComponent
{
    void CopyFrom(T other);
}
