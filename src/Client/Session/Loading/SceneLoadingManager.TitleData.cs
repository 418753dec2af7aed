/*
 * Both loading steps return an already completed task, so awaiting them doesn't pause.
 */
namespace Duskhollow;

public sealed partial class SceneLoadingManager
{
    private bool isTitleDataIncomplete = true;

    private Task GetClientDataAsync() => Task.CompletedTask;

    private Task GetCatalogItems() => Task.CompletedTask;
}
