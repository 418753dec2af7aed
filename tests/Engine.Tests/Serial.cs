using Xunit.Sdk;
using Xunit.v3;

// there is one game at a time
[assembly: Parallelization(Mode = ParallelMode.None)]
