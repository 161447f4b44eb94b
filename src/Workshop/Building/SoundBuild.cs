using Engine;

namespace Workshop;

/// <summary>Writes the sounds and pieces of music that the texts under <c>sounds</c> and <c>music</c> describe.</summary>
internal static class SoundBuild
{
    /// <summary>Each sound becomes <c>NAME.wav</c>, one with several takes <c>NAME_1.wav</c> and so on.</summary>
    public static void MakeSounds(BuildJob job)
    {
        foreach (var (name, plan) in job.Describe<Dictionary<string, SoundPlan>>())
        {
            if (plan.Tones.Length == 0) throw new DescriptionException($"The sound \"{name}\" has no tones.");
            for (var take = 0; take < plan.Takes; take++)
                Write(job, plan.Takes == 1 ? name : $"{name}_{take + 1}", Synthesizer.Play(plan, take));
        }
    }

    /// <summary>Each layer becomes <c>PIECE_LAYER.wav</c>.</summary>
    public static void MakeMusic(BuildJob job)
    {
        var plan = job.Describe<MusicPlan>();
        var instruments = job.Describe<Dictionary<string, Tone[]>>("music/band", "instruments");
        foreach (var (layer, parts) in plan.Layers) Write(job, $"{job.Name}_{layer}", Sequencer.Play(plan, instruments, parts));
    }

    private static void Write(BuildJob job, string name, float[] samples) =>
        job.Write(name + ".wav", stream => stream.Write(SoundClip.FromSamples(samples, Synthesizer.Rate).Data));
}
