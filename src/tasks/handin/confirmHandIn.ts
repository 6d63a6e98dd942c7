import { Listeners } from '#framework/hooks/Listeners';
import { Logger } from '#framework/host/Logger';
import type { BaseTask } from '../orders/BaseTask';
import type { TakePlan } from './planTake';

type PromptOpener = (order: BaseTask, plan: TakePlan) => Promise<void> | undefined;

const questions = new Listeners<PromptOpener>([
  'ChristmasTaskCompletePromptViewController',
  'BalloonTaskCompletePromptViewController',
]);

/**
 * Registers a prompt of a live event that can open before an order takes its items. If the player cancels, the promise
 * of `question` must reject.
 */
export const askBeforeHandIn = (name: string, question: PromptOpener): void => questions.set(name, question);

/** Opens the prompts of live events, one after another. Returns false if the player cancels one of them. */
export async function confirmHandIn(order: BaseTask, plan: TakePlan): Promise<boolean> {
  for (const openPrompt of questions.inOrder) {
    const answer = startQuestion(openPrompt, order, plan);
    if (answer && !(await isConfirmed(answer))) return false;
  }
  return true;
}

/** Opens the prompt of an event. Returns undefined if none has opened. */
function startQuestion(openPrompt: PromptOpener, order: BaseTask, plan: TakePlan): Promise<void> | undefined {
  try {
    return openPrompt(order, plan);
  } catch (error) {
    Logger.error(`An event failed to open its prompt before order ${order.markStr}.`, error);
    return undefined;
  }
}

const isConfirmed = (answer: Promise<void>): Promise<boolean> =>
  answer.then(
    () => true,
    () => false,
  );
