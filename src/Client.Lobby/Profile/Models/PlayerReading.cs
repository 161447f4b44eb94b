using Tharn.Meta;

namespace Client.Lobby;

/// <summary>What the lobby asks of a player again and again.</summary>
internal static class PlayerReading
{
    extension(TharnPlayerSnapshot player)
    {
        /// <summary>The account level that the player has been shown; the first where the catalog has none.</summary>
        public int Level => player.Profile.Progression.Map(progression => progression.CurrentLevel).GetOrElse(1);

        /// <summary>The account level that this player needs; 0 for none.</summary>
        public int Resolve(RequiredPlayerLevel level) => level.Resolve(player.Experiments).GetOrElse(0);

        /// <summary>What this player pays; null for what is not for sale.</summary>
        public PriceData? Resolve(PriceResolver price) =>
            PriceData.FromMoney(player.Wallet, price.Resolve(player.Experiments.GetExperimentGroup));
    }
}
