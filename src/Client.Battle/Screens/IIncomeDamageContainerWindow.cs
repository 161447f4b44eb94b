using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Shows from where the player is being hit.</summary>
public interface IIncomeDamageContainerWindow : IExtendedWindow
{
    IDamageEffectWidget Create(Camera battleCamera, IncomingDamageId damageId);

    void Return(IDamageEffectWidget widget);

    void SetDanger(bool inDanger);
}

/// <summary>Points at an attacker for a moment after a hit.</summary>
public interface IDamageEffectWidget
{
    bool IsAlive { get; }

    IncomingDamageId Id { get; }

    void Play();

    void UpdatePosition(Vector3 sourcePosition);
}

public readonly record struct IncomingDamageId(uint SourceId, IncomingDamageType Type);

public enum IncomingDamageType
{
    Regular = 0,
    Weak = 1,
    Strong = 2,
}
