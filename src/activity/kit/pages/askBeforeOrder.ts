import { PromiseError } from '#framework/async/PromiseError';
import { Entry } from '#framework/Entry';
import { nextFramePromise } from '#framework/utils/GameUtils';
import { showAndWait } from '#framework/views/showAndWait';
import type {} from '#shell/prompt/CommonViewController';

/**
 * Asks the player for confirmation before an order is handed in. Rejects if the player declines or closes the prompt.
 */
export async function askBeforeOrder(tip: string, greenBtnText: string): Promise<void> {
  let isAgreed = true;
  await showAndWait(Entry.getController('CommonViewController'), {
    tip,
    greenBtnText,
    redBtnText: 'UI_order_wait',
    isShowRedBtn: true,
    greenBtnCall: () => {},
    closeCall: () => {
      isAgreed = false;
    },
  });
  // Waits for `closeCall`, which is called asynchronously.
  await nextFramePromise();
  if (!isAgreed) throw new PromiseError('Cancel complet task!');
}
