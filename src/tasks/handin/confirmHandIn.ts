import { Listeners } from '#framework/Listeners';
import { Logger } from '#framework/Logger';
import type { BaseTask } from '../orders/BaseTask';
import type { TakePlan } from './planTake';

type Question = (order: BaseTask, plan: TakePlan) => Promise<void> | undefined;

const questions = new Listeners<Question>([
  'ChristmasTaskCompletePromptViewController',
  'BalloonTaskCompletePromptViewController',
]);

/** A live event may have something to say before an order takes its things. It rejects when the player then cancels. */
export const askBeforeHandIn = (name: string, question: Question): void => questions.set(name, question);

/** False when the player cancels. */
export async function confirmHandIn(order: BaseTask, plan: TakePlan): Promise<boolean> {
  for (const ask of questions.inOrder) {
    const answer = startQuestion(ask, order, plan);
    if (answer && !(await isConfirmed(answer))) return false;
  }
  return true;
}

/** An event that fails to ask keeps nobody from handing in. */
function startQuestion(ask: Question, order: BaseTask, plan: TakePlan): Promise<void> | undefined {
  try {
    return ask(order, plan);
  } catch (error) {
    Logger.error(`An event failed to ask before the order ${order.markStr}.`, error);
    return undefined;
  }
}

const isConfirmed = (answer: Promise<void>): Promise<boolean> =>
  answer.then(
    () => true,
    () => false,
  );
