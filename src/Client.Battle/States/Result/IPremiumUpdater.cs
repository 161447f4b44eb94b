using Session.Models;

namespace Client.Battle;

/// <summary>Sells premium on the results of a match, which then pays as if the player had had it already.</summary>
public interface IPremiumUpdater
{
    /// <summary>A purchase has ended; whoever shows the rewards clears it.</summary>
    bool ForceUpdate { get; set; }

    void Initialize(string gameId);

    void Update(IApplicationModel applicationModel);

    void PostUpdate(IMetaData metaData);

    void OnExit();
}
