import type { BaseViewController } from './BaseViewController';

/** Hides a view and resolves when it has gone; at once when it is not there, or has not come yet. */
export function hideAndWait(controller: BaseViewController | undefined): Promise<void> {
  return new Promise((gone) => {
    const isThere = controller?.getView()?.isActive();
    controller?.hideView(gone);
    // Only what closes tells of its end.
    if (!isThere && !controller?.getView()?.isClosing) gone();
  });
}
