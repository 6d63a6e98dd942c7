import { Entry } from '#framework/Entry';
import { nextFramePromise } from '#framework/GameUtils';
import { PromiseError } from '#framework/PromiseError';
import { showAndWait } from '#framework/views/showAndWait';
import type {} from '#shell/prompt/CommonViewController';

/** Asks before an order takes its things; rejects when the player would rather keep them. What cannot ask lets the order go on. */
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
  // The answer comes when the question has gone altogether.
  await nextFramePromise();
  if (!isAgreed) throw new PromiseError('Cancel complet task!');
}
