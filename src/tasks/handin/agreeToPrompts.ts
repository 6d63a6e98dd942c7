import { Entry } from '#framework/Entry';
import { TIMED_KINDS } from '../bar/timedOrders';
import type { BaseTask } from '../orders/BaseTask';
import type { TakePlan } from './planTake';

/** Live events may have something to say before an order takes its things. False when the player then cancels. */
export async function agreeToPrompts({ taskType }: BaseTask, plan: TakePlan): Promise<boolean> {
  // Timed orders have no time for it.
  const isTimed = TIMED_KINDS.includes(taskType);
  const christmas = isTimed ? undefined : Entry.getController('ChristmasTaskCompletePromptViewController');
  const takesLimitedBalloon = plan.fromBoard.some(({ grid }) => grid.item?.payload.balloon?.isLimit);
  const balloon = takesLimitedBalloon && Entry.getController('BalloonTaskCompletePromptViewController');
  return (!christmas?.isCanShow || (await isConfirmed(christmas))) && (!balloon || (await isConfirmed(balloon)));
}

/** A prompt rejects when the player cancels. */
const isConfirmed = (prompt: { showPrompt(): Promise<void> }): Promise<boolean> =>
  prompt.showPrompt().then(
    () => true,
    () => false,
  );
