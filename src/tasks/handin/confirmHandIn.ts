import { Listeners } from '#framework/Listeners';
import { Logger } from '#framework/Logger';
import type { BaseTask } from '../orders/BaseTask';
import type { TakePlan } from './planTake';

type Question = (order: BaseTask, plan: TakePlan) => Promise<void> | undefined;

const questions = new Listeners<Question>([
  'ChristmasTaskCompletePromptViewController',
  'BalloonTaskCompletePromptViewController',
]);

/**
 * Registers a prompt of a live event that can open before an order takes its items. If the player cancels, the promise
 * of `question` must reject.
 */
export const askBeforeHandIn = (name: string, question: Question): void => questions.set(name, question);

/** Opens the prompts of live events, one after another. Returns false if the player cancels one of them. */
export async function confirmHandIn(order: BaseTask, plan: TakePlan): Promise<boolean> {
  for (const ask of questions.inOrder) {
    const answer = startQuestion(ask, order, plan);
    if (answer && !(await isConfirmed(answer))) return false;
  }
  return true;
}

/** Opens the prompt of an event. Returns undefined if none has opened. */
function startQuestion(ask: Question, order: BaseTask, plan: TakePlan): Promise<void> | undefined {
  try {
    return ask(order, plan);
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
