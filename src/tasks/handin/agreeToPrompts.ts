import { Entry } from '#framework/Entry';
import type { TakePlan } from './planTake';

interface Prompt {
  readonly isCanShow?: boolean;
  /** Rejects when the player cancels. */
  showPrompt(): Promise<void>;
}

/** Live events may have something to say before an order takes its things. False when the player then cancels. */
export async function agreeToPrompts(plan: TakePlan): Promise<boolean> {
  const christmas = Entry.getController<Prompt>('ChristmasTaskCompletePromptViewController');
  const takesLimitedBalloon = plan.fromBoard.some(({ grid }) => grid.item?.payload.balloon?.isLimit);
  const balloon = takesLimitedBalloon && Entry.getController<Prompt>('BalloonTaskCompletePromptViewController');
  return (!christmas?.isCanShow || (await isConfirmed(christmas))) && (!balloon || (await isConfirmed(balloon)));
}

const isConfirmed = (prompt: Prompt): Promise<boolean> =>
  prompt.showPrompt().then(
    () => true,
    () => false,
  );
