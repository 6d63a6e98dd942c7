import type { BaseViewController } from './BaseViewController';

/**
 * Hides a view and resolves when it has gone; at once when it is not there, or has not come yet. Some have several ways
 * of closing: `hide` is the one that is meant.
 */
export function hideAndWait(
  controller: BaseViewController | undefined,
  hide = (gone: () => void) => controller?.hideView(gone),
): Promise<void> {
  return new Promise((gone) => {
    const isThere = controller?.getView()?.isActive();
    hide(gone);
    // Only what closes tells of its end.
    if (!isThere && !controller?.getView()?.isClosing) gone();
  });
}
