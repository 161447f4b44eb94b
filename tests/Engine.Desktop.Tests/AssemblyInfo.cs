// Quality presets hold for the whole process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
