using Tharn.Common.WorldState;

namespace Tharn.Sim;

/// <summary>One player's input for one tick.</summary>
public struct Sample
{
    public const int MaxSerializedSize = 32;
    public static readonly Sample InvalidInput = new() { VerifiedTick = -1 };

    /// <summary>The tick that this input is for.</summary>
    public int PredictedTick;

    /// <summary>The tick of the world that the player saw while pressing the buttons.</summary>
    public int VerifiedTick;
    public Vector3 LookPoint;
    public Vector2 MoveDirection;
    public bool FireButtonPressed;
    public BitMask AbilityButtonPressedMask;

    /// <summary>Repeats the sample before, because no fresh input existed for its tick.</summary>
    public bool IsExtrapolated;

    public readonly bool IsValid() => VerifiedTick != InvalidInput.VerifiedTick;

    public void CopyToComponent(Input row)
    {
        // Longer than 0.1: any stick position means full speed.
        if (MoveDirection.LengthSquared() > 0.1f * 0.1f) MoveDirection = Vector2.Normalize(MoveDirection);
        row.ClientTick = VerifiedTick;
        row.LookPoint = LookPoint;
        row.MoveDirection = MoveDirection;
        row.FireButtonPressed = FireButtonPressed;
        row.AbilityButtonPressedMask = AbilityButtonPressedMask;
    }

    /// <summary>Folds a later frame of the same tick into this sample.</summary>
    public void Compress(Sample later, float deltaTime)
    {
        PredictedTick = later.PredictedTick;
        VerifiedTick = later.VerifiedTick;
        LookPoint = later.LookPoint;
        MoveDirection += later.MoveDirection * deltaTime;
        FireButtonPressed |= later.FireButtonPressed;
        AbilityButtonPressedMask |= later.AbilityButtonPressedMask;
    }

    public override readonly string ToString() =>
        $"Sample [Predicted:{PredictedTick} Verified:{VerifiedTick}] {(IsExtrapolated ? "(ex)" : "")}";
}
