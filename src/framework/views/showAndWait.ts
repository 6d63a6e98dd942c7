import type { BaseViewController } from './BaseViewController';
import { ViewAction, type ViewWatcher } from './ViewManager';

/** Opens a view and resolves when it has closed or could not be opened. */
export function showAndWait<Controller extends BaseViewController>(
  controller: Controller | undefined,
  arg?: Parameters<Controller['showView']>[0],
): Promise<void> {
  return new Promise((resolve) => {
    const views = controller?.viewManager;
    if (!views) return resolve();
    // True while the view is still closing from an earlier opening. The end of that closing must be ignored.
    let isEarlierClosing = controller.getView()?.isClosing === true;
    const end = (): void => {
      views.observeOffViewAction(controller, watcher);
      resolve();
    };
    const watcher: ViewWatcher = (_, action) => {
      const isEndOfEarlier = action === ViewAction.Hide && isEarlierClosing && controller.isViewVisible;
      isEarlierClosing = false;
      if (!isEndOfEarlier && (action === ViewAction.Hide || action === ViewAction.ShowFail)) end();
    };
    views.observeOnViewAction(controller, watcher);
    controller.showView(arg, () => {
      isEarlierClosing = false;
      if (!views.isShowing(controller)) end();
    });
    if (!controller.isViewVisible) end();
  });
}
