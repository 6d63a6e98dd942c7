import type { BaseViewController } from './BaseViewController';

/**
 * Hides a view and resolves when it has closed, or at once if it is not open.
 * `hide` can be another function that closes the view.
 */
export function hideAndWait(
  controller: BaseViewController | undefined,
  hide = (gone: () => void) => controller?.hideView(gone),
): Promise<void> {
  return new Promise((gone) => {
    const isThere = controller?.getView()?.isActive();
    hide(gone);
    // `hide` calls its callback only if the view was open.
    if (!isThere && !controller?.getView()?.isClosing) gone();
  });
}
