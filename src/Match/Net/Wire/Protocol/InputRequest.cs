/*
 * Packs a player's samples bit by bit and reads them back into a list that the caller owns. Write
 * and Read must agree on order and widths, because the message holds no field names or sizes, only
 * the number of samples.
 */
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>A player's input for one or more ticks.</summary>
/// <param name="VerifiedTick">The newest state that the client has: the server builds the next one on it.</param>
public readonly record struct InputRequest(List<Sample> Inputs, int VerifiedTick) : IMessage
{
    private const int TickBits = 16;
    private const int AbilityBits = 3;
    /// <summary>
    /// Two ticks, five 32-bit components of the look point and move direction, the fire button and
    /// the abilities: 32 + 160 + 1 + 3 = 196 bits.
    /// </summary>
    private const int SampleBits = (2 * TickBits) + (5 * 32) + 1 + AbilityBits;

    public static byte Kind => (byte)ClientPacketContent.Input;

    /// <summary>Adds the samples to the list, all or none, and returns the newest state that the client has.</summary>
    public static int Read(BitUnpacker unpacker, List<Sample> toFill)
    {
        var verifiedTick = unpacker.UnpackSInt32(32);
        var count = (int)unpacker.UnpackUInt32(8);
        // Checked before the first Add, so a message that is too short leaves the list as it was.
        // Three samples need 588 bits; the count is at most 255, so the product can't overflow.
        DamagedMessageException.ThrowIf(count * SampleBits > unpacker.BitsLeft, "The message ends too early.");
        for (; count > 0; count--)
        {
            // An initializer runs from top to bottom, so the order of these members is the order
            // of the bits. Sorting them would break the format.
            toFill.Add(new Sample
            {
                PredictedTick = (int)unpacker.UnpackUInt32(TickBits),
                VerifiedTick = (int)unpacker.UnpackUInt32(TickBits),
                LookPoint = unpacker.UnpackVector3(),
                MoveDirection = unpacker.UnpackVector2(),
                FireButtonPressed = unpacker.UnpackBool(),
                AbilityButtonPressedMask = new BitMask { Mask = unpacker.UnpackUInt32(AbilityBits) },
            });
        }

        return verifiedTick;
    }

    public void Write(BitPacker packer)
    {
        packer.PackSInt32(VerifiedTick, 32);
        packer.PackUInt32((uint)Inputs.Count, 8);
        foreach (var sample in Inputs)
        {
            packer.PackUInt32(NotNegative(sample.PredictedTick, "Predicted"), TickBits);
            packer.PackUInt32(NotNegative(sample.VerifiedTick, "Verified"), TickBits);
            packer.PackVector3(sample.LookPoint);
            packer.PackVector2(sample.MoveDirection);
            packer.PackBool(sample.FireButtonPressed);
            packer.PackUInt32(sample.AbilityButtonPressedMask.Mask, AbilityBits);
        }
    }

    public override string ToString() =>
        $"VerifiedTick: {VerifiedTick} Input ticks: {string.Join(", ", Inputs.Select(sample => sample.PredictedTick))}";

    /// <summary>
    /// A plain cast would turn -1 into 4,294,967,295, far beyond the 16 bits that a tick has here.
    /// </summary>
    private static uint NotNegative(int tick, string name)
    {
        if (tick >= 0) return (uint)tick;
        Log.Warning($"{name} tick is negative ({tick}). Sending zero instead...");
        return 0;
    }
}
