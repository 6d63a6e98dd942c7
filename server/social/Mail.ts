import { randomUUID } from 'node:crypto';
import { drawSurprises } from '#common/rewards/bundles';
import type { RewardItem } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { GameTables } from '../GameTables';

export interface Mail {
  readonly id: string;
  readonly title: string;
  readonly content: string;
  /** Seconds; 0 never expires. */
  readonly invalidTime: number;
  readonly rewards: readonly RewardItem[];
}

/** What somebody writes. */
export interface MailDraft {
  readonly title: string;
  readonly content: string;
  /** A bundle of the tables, or "". */
  readonly rewards?: string;
  /** 0 waits for ever. */
  readonly days?: number;
}

const DAY = 86_400;
const GRACE = 30 * DAY;

/** The goods of a bundle, its surprises drawn; none for an unknown one. */
export const goodsOf = (id: string, tables: GameTables, random = Math.random): RewardItem[] =>
  drawSurprises(tables.bundle(id) ?? [], (item) => tables.row('randomitems', item), random);

export function mailOf({ title, content, rewards = '', days = 0 }: MailDraft, now: number, tables: GameTables): Mail {
  const goods = goodsOf(rewards, tables);
  if (rewards && goods.length === 0) throw new Error(`The bundle "${rewards}" holds nothing`);
  return { id: randomUUID(), title, content, invalidTime: days > 0 ? now + days * DAY : 0, rewards: goods };
}

export const isValidAt = (now: number, { invalidTime }: Mail): boolean => invalidTime === 0 || invalidTime > now;

/** The game still shows a mail that has run out meanwhile, and closes it when it has been taken. */
export const isKeptAt = (now: number, mail: Mail): boolean => isValidAt(now - GRACE, mail);

export const withMail = (account: Account, mail: Mail): Account => ({
  ...account,
  social: { ...account.social, mails: [...account.social.mails, mail] },
});
