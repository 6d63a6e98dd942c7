import { randomUUID } from 'node:crypto';
import { drawRandomAmounts } from '#common/rewards/bundles';
import type { RewardItem } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { GameTables } from '../GameTables';

export interface Mail {
  readonly id: string;
  readonly title: string;
  readonly content: string;
  /** Unix time in seconds at which the mail expires. 0 if it never expires. */
  readonly invalidTime: number;
  readonly rewards: readonly RewardItem[];
}

export interface MailDraft {
  readonly title: string;
  readonly content: string;
  /** Id of a bundle in the tables. Empty if the mail has no rewards. */
  readonly rewards?: string;
  /** Days until the mail expires. 0 if it never expires. */
  readonly days?: number;
}

const DAY = 86_400;
const KEPT_AFTER_EXPIRY = 30 * DAY;

/** Returns the rewards of a bundle, and draws the random ones. Empty if the id is unknown. */
export const goodsOf = (id: string, tables: GameTables, random = Math.random): RewardItem[] =>
  drawRandomAmounts(tables.bundle(id) ?? [], (item) => tables.row('randomitems', item), random);

export function mailOf({ title, content, rewards = '', days = 0 }: MailDraft, now: number, tables: GameTables): Mail {
  const goods = goodsOf(rewards, tables);
  if (rewards && goods.length === 0) throw new Error(`The bundle "${rewards}" is unknown or empty`);
  return { id: randomUUID(), title, content, invalidTime: days > 0 ? now + days * DAY : 0, rewards: goods };
}

export const isValidAt = (now: number, { invalidTime }: Mail): boolean => invalidTime === 0 || invalidTime > now;

/**
 * True if the mail must be kept. Expired mails are kept for 30 days, because the game may still show them and report
 * that they were taken.
 */
export const isKeptAt = (now: number, mail: Mail): boolean => isValidAt(now - KEPT_AFTER_EXPIRY, mail);

export const withMail = (account: Account, mail: Mail): Account => ({
  ...account,
  social: { ...account.social, mails: [...account.social.mails, mail] },
});
