using Xunit.Sdk;
using Xunit.v3;

// there is one game, one platform and one set of statics in a process
[assembly: Parallelization(Mode = ParallelMode.None)]
