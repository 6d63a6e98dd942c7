import { readJson } from '../loadTables';
import type { Inspection } from './Inspection';
import { checkBundle } from './passes';

interface Mail {
  readonly id: string;
  readonly title: string;
  readonly content: string;
  readonly rewards?: string;
}

/** Maximum number of characters in a title and in a line of a mail. */
const [MAX_TITLE, MAX_LINE] = [10, 24];
const MAX_REWARDS = 5;

/** Checks the mails, and the rewards for invitations and club tasks. */
export function checkLetters(inspection: Inspection): void {
  const { rows, report, checkText } = inspection;
  for (const { id, inviteReward } of rows('friendInvites'))
    checkBundle(`invitation ${id}`, inviteReward, MAX_REWARDS, inspection);
  for (const { id, Reward, TaskTitle } of rows('gamecircleTaskss')) {
    checkBundle(`club task ${id}`, Reward, MAX_REWARDS, inspection);
    checkText(`club task ${id}`, TaskTitle, 16);
  }
  const mails: readonly Mail[] = readJson('mails.json');
  for (const { id, title, content, rewards } of mails) {
    const where = `mail ${id}`;
    if ([...title].length > MAX_TITLE) report(where, `its title is longer than ${MAX_TITLE} characters`);
    if (content.split('\n').some((line) => [...line].length > MAX_LINE))
      report(where, `a line is longer than ${MAX_LINE} characters`);
    if (rewards) checkBundle(where, rewards, MAX_REWARDS, inspection);
  }
}
