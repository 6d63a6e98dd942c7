import type { BaseViewController } from './BaseViewController';

/**
 * Hides a view and resolves when it has closed, or at once if it is not open.
 * `hide` can be another function that closes the view.
 */
export function hideAndWait(
  controller: BaseViewController | undefined,
  hide = (done: () => void) => controller?.hideView(done),
): Promise<void> {
  return new Promise((resolve) => {
    const isThere = controller?.getView()?.isActive();
    hide(resolve);
    // `hide` may not call its callback if the view was not open.
    if (!isThere && !controller?.getView()?.isClosing) resolve();
  });
}
