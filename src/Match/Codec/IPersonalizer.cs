namespace Common.ECS;

/// <summary>Says which rows of a table a client must not get. Name one in the table's <c>Sent</c> mark.</summary>
public interface IPersonalizer<in TSet>
{
    /// <summary>True when the client does not get the row.</summary>
    /// <param name="tableSet">The set that is written.</param>
    /// <param name="componentId">The entity of the row.</param>
    /// <param name="component">The row, or the entity's list.</param>
    /// <param name="clientId">The world-state entity of the client's avatar.</param>
    bool DontPack(TSet tableSet, uint componentId, object component, uint clientId);
}
