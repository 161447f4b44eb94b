using Client.Purchases;
using Engine;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>
/// Photographs what an offer sells, for the places that its catalog items name on the card: a creature in all that it comes with, the
/// outline of one whose strands are sold, and abilities. What it has photographed once is there at once the next time.
/// </summary>
public sealed class OfferRenderContentHelper(IProfile3DView stage, IPhotoMaker photoMaker)
{
    private const int Width = 768, Height = 512;

    private readonly Dictionary<object, Sprite> _photos = [];

    /// <param name="callbacks">Hears of the photos. Process it each frame.</param>
    public void FillRenderContent(CallbackExecutor callbacks, OfferWidget card, OfferData offer)
    {
        if (stage.State == Profile3DState.Unloaded) return;
        if (offer.Rewards.OfType<TharnShardRewardContent>().FirstOrDefault() is { } strands)
        {
            if (strands.TharnBlueprint is not { } blueprint)
            {
                Log.Error($"Tharn with with tharn db id #{strands.TharnDbId} was not found in catalog. Origin: offer containing {strands.ShardCurrency}!");
                return;
            }

            ShowTharn(TharnRewardContent.Create(blueprint).GetRenderData(), strands.OfferRenderSlotId, FadeFxType.FadeShards);
        }

        if (offer.Rewards.OfType<TharnRewardContent>().FirstOrDefault() is { } creature)
            ShowTharn(creature.GetRenderData(), creature.OfferRenderSlotId, FadeFxType.None);
        else if (offer.Content.OfType<FakeTharnOfferContent>().FirstOrDefault() is { } fake && fake.RenderSlotId.TryGetValue(out var place))
            ShowTharn(fake.TharnRenderData, place, FadeFxType.None);
        foreach (var ability in offer.Rewards.OfType<AbilityRewardContent>())
        {
            Show(ability.OfferRenderSlotId, (ability.DbId, ability.Rarity),
                photo => photoMaker.MakeAbilityPhoto(ability.DbId, ability.Rarity, photo));
        }

        void ShowTharn(TharnRenderData look, int slot, FadeFxType fade) =>
            Show(slot, (look, fade), photo => photoMaker.MakeTharnPhoto(look, photo, fade));

        void Show(int slot, object subject, Func<Texture, IAsyncResult<Texture>> take)
        {
            if (!card.HasRenderSlot(slot)) return;
            if (_photos.TryGetValue(subject, out var known))
            {
                card.ShowPhoto(slot, known);
                return;
            }

            var photo = new Texture(Width, Height, new byte[Width * Height * 4]) { HasMipmaps = false };
            callbacks.AddCallback(new CallbackContainer<Texture>(take(photo), taken =>
            {
                if (taken is null) return;
                var picture = _photos[subject] = new Sprite(taken);
                // The card may show another offer by now.
                if (card.IsAlive() && card.OfferId == offer.Id) card.ShowPhoto(slot, picture);
            }));
        }
    }
}
