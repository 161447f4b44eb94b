using System.Numerics;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>An effect of the effect engine on a creature that never overlaps itself.</summary>
public sealed class FxEngineHitEffect(FxEngine engine, uint targetId, FxEngineLink fxLink, IFxSpawnPlaceCollection spawnPlaces, ITime time)
{
    private double _playEndTime;

    public bool IsPlaying => _playEndTime > time.ScaledTime;

    public void PlayEffect()
    {
        if (spawnPlaces.TryGet(targetId, out var place) != SpawnPlaceState.Ready) return;
        var bone = string.IsNullOrWhiteSpace(fxLink.BoneName) ? place!.CenterTransform ?? place.Root : place!.GetByBone(fxLink.BoneName);
        var handle = engine.SpawnEffect(fxLink.FxId, bone.Position, Vector3.Zero);
        if (handle >= 0 && fxLink.AttachToBoneTransform) engine.LinkTransform(handle, bone);
        _playEndTime = time.ScaledTime + fxLink.EffectDurationS;
    }
}
