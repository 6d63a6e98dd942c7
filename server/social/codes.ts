import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnRewardType,
  type NcCdKeyReward,
  NcCdKeyRewardSchema,
  NsCdKeyRewardSchema,
  NsStoreCardDataSchema,
  type RewardItem,
} from '#schema/pb';
import { isGranted } from '../accounts/isGranted';
import type { GameTables } from '../GameTables';
import { withCards } from '../orders/rights';
import { Refusal } from '../Refusal';
import { type HandlerResult, handle, type Request } from '../requests/Request';
import { withGrant } from '../save/grant';
import { SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import { goodsOf } from './Mail';

export const codes = [handle(NcCdKeyRewardSchema, redeem)];

/** Number of wrong codes that a player may try in an hour. */
const MAX_WRONG_CODES = 10;

/** Data from which a gift code is created. */
export interface CodeDraft {
  /** Id of a bundle in the tables. */
  readonly rewards: string;
  /** Number of players who can use the code. 0 if there is no limit. */
  readonly uses?: number;
  /** Days until the code expires. 0 if it never expires. */
  readonly days?: number;
  /** Each player can use only one code with the same `kind`. */
  readonly kind?: string;
}

export interface GiftCode {
  readonly code: string;
  readonly rewards: string;
  readonly uses: number;
  /** Unix time in seconds at which the code expires. 0 if it never expires. */
  readonly until: number;
  readonly kind: string;
  readonly usedBy: readonly string[];
}

const isCard = ({ type }: RewardItem): boolean => type === EnRewardType.REWARD_TYPE_HOTSALE_CARD;

const normalizeCode = (code: string): string => code.trim().toUpperCase();

export function giftCode(code: string, draft: CodeDraft, now: number, tables: GameTables): GiftCode {
  const { rewards, uses = 0, days = 0, kind = '' } = draft;
  const change = new SaveChange(new Map());
  const goods = goodsOf(rewards, tables);
  if (!normalizeCode(code) || goods.length === 0) throw new Error('A gift code needs a name and rewards');
  for (const reward of goods) if (!isCard(reward)) change.addReward(reward);
  const until = days > 0 ? now + days * 86_400 : 0;
  return { code: normalizeCode(code), rewards, uses, until, kind: kind || normalizeCode(code), usedBy: [] };
}

/** Grants the rewards of a gift code, once for each player. */
function redeem({ account, body, world, tables, random }: Request<NcCdKeyReward>): HandlerResult {
  const typed = normalizeCode(body.cdKey);
  const now = world.clock.now();
  const guesses = world.wrongCodes.get(account.uid);
  if (guesses && guesses.count >= MAX_WRONG_CODES) throw new Refusal(Code.CODE_NET_BUSY, 'too many wrong codes');
  const found = world.codes.find(({ code }) => code === typed);
  if (!found) {
    if (guesses) guesses.count++;
    else world.wrongCodes.set(account.uid, { count: 1 });
    throw new Refusal(Code.CODE_CD_KEY_INVALID, 'unknown gift code');
  }
  const { usedBy, until, uses, kind } = found;
  const claim = `code:${kind}`;
  // True for a player without the rewards if the server has crashed before it stored them.
  const isUser = usedBy.includes(account.uid);
  if (isGranted(account, claim))
    throw new Refusal(
      isUser ? Code.CODE_CD_KEY_USE_REPEAT : Code.CODE_CD_KEY_USE_TYPE_REPEAT,
      `${claim} was claimed before`,
    );
  if (!isUser && until > 0 && until <= now) throw new Refusal(Code.CODE_CD_KEY_TIME_OUT, `${typed} has expired`);
  if (!isUser && uses > 0 && usedBy.length >= uses)
    throw new Refusal(Code.CODE_CD_KEY_USE_LIMIT, `${typed} is used up`);

  const rewards = goodsOf(found.rewards, tables, random);
  const change = new SaveChange(account.save.parts);
  for (const reward of rewards) if (!isCard(reward)) change.addReward(reward);
  const storeCards = withCards(account.storeCards, rewards, now);
  const granted = withGrant({ ...account, storeCards }, change.changedParts(), claim);
  const parts = [
    make(NsCdKeyRewardSchema, { rewards, tag: kind }),
    servedSave(granted),
    ...(rewards.some(isCard) ? [make(NsStoreCardDataSchema, { list: granted.storeCards })] : []),
  ];
  return { parts, account: granted, ...(!isUser && { code: { ...found, usedBy: [...usedBy, account.uid] } }) };
}
