import { runs } from '../calendar';
import { CONDITIONS, type Letter } from '../mails';
import type { Inspection } from './Inspection';
import { checkBundle } from './passes';

/** Maximum number of characters in a title and in a line of a mail. */
const [MAX_TITLE, MAX_LINE] = [10, 24];
const MAX_REWARDS = 5;
const FIELDS: readonly string[] = [
  'id',
  'when',
  'sentFor',
  'title',
  'content',
  'rewards',
  'days',
] satisfies readonly (keyof Letter)[];

/** Bundle of the first day of the sign-in. The other six days have the next ids. */
const FIRST_SIGN_IN_BUNDLE = 231037;
/** Maximum number of rewards for which the window has space, by day. */
const SIGN_IN_REWARDS = [2, 2, 2, 2, 2, 2, 3];

/** Checks the rewards for sign-ins, invitations and club tasks. */
export function checkRewards(inspection: Inspection): void {
  const { rows, checkText } = inspection;
  SIGN_IN_REWARDS.forEach((most, i) => {
    checkBundle(`sign-in day ${i + 1}`, String(FIRST_SIGN_IN_BUNDLE + i), most, inspection);
  });
  for (const { id, inviteReward } of rows('friendInvites'))
    checkBundle(`invitation ${id}`, inviteReward, MAX_REWARDS, inspection);
  for (const { id, Reward, TaskTitle } of rows('gamecircleTaskss')) {
    checkBundle(`club task ${id}`, Reward, MAX_REWARDS, inspection);
    checkText(`club task ${id}`, TaskTitle, 16);
  }
}

/** Checks the mails of mails.json. */
export function checkLetters(mails: readonly Letter[], inspection: Inspection): void {
  for (const mail of mails) {
    if (mails.some((other) => other !== mail && other.id === mail.id))
      inspection.report(`mail ${mail.id}`, 'another mail has this id, so players get only one of them');
    checkLetter(mail, inspection);
  }
}

function checkLetter(letter: Letter, inspection: Inspection): void {
  const { id, when, sentFor, title, content, rewards } = letter;
  const report = (what: string) => inspection.report(`mail ${id}`, what);
  for (const field of Object.keys(letter))
    if (!FIELDS.includes(field)) report(`has the unknown field "${field}", only ${FIELDS.join(', ')} are possible`);
  const conditions = Object.entries(when ?? {});
  if (!conditions.length && !sentFor) report('is never sent, because it has no condition (when)');
  for (const [name, value] of conditions)
    if (!CONDITIONS.some((each) => each === name) || !(Number(value) > 0))
      report(`has the unknown condition ${name}: ${value}. content/mails.ts lists the possible ones`);
  if (when?.event && !runs.some((run) => run.type === when.event || run.id === when.event))
    report(`belongs to event ${when.event}, which is not in events.json`);
  if ([...title].length > MAX_TITLE) report(`its title is longer than ${MAX_TITLE} characters`);
  if (content.split('\n').some((line) => [...line].length > MAX_LINE))
    report(`a line is longer than ${MAX_LINE} characters`);
  if (rewards) checkBundle(`mail ${id}`, rewards, MAX_REWARDS, inspection);
}
