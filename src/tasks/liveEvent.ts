import { Entry } from '#framework/Entry';

type Tests = Record<string, unknown> & { readonly activity?: { isOpenCanPlay(): boolean } };

/** The answer of an event's controller to a yes-or-no question, asked by its name; no event, no. */
export function answers(controller: string, question: string): boolean {
  const found = Entry.getController<Tests>(controller);
  const answer = found?.[question];
  return (typeof answer === 'function' ? answer.call(found) : answer) === true;
}

/** The event is within its play window, and its own gate is open. */
export const isPlayable = (controller: string, gate: string): boolean =>
  answers(controller, gate) && Entry.getController<Tests>(controller)?.activity?.isOpenCanPlay() === true;
