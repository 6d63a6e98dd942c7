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
import { hasArrived } from '../accounts/hasArrived';
import type { GameTables } from '../GameTables';
import { cardsOf, withCards } from '../orders/rights';
import { Refusal } from '../Refusal';
import { type Answer, handle, type Request } from '../requests/Request';
import { isGranted, withGrant } from '../save/applyUpload';
import { Part, SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import { goodsOf } from './Mail';

export const codes = [handle(NcCdKeyRewardSchema, redeem)];

/** An hour; whoever tries more of them is guessing. */
const MOST_WRONG = 10;

/** A code as it was written. */
export interface CodeDraft {
  /** A bundle of the tables. */
  readonly rewards: string;
  /** How many players can use it; 0 is everybody. */
  readonly uses?: number;
  /** 0 holds for ever. */
  readonly days?: number;
  /** Of several codes of a kind each player can use one. */
  readonly kind?: string;
}

export interface GiftCode {
  readonly code: string;
  readonly rewards: string;
  readonly uses: number;
  /** Seconds; 0 holds for ever. */
  readonly until: number;
  readonly kind: string;
  readonly usedBy: readonly string[];
}

const isCard = ({ type }: RewardItem): boolean => type === EnRewardType.REWARD_TYPE_HOTSALE_CARD;

/** As people copy it: with spaces around it, in small letters. */
const plain = (code: string): string => code.trim().toUpperCase();

export function giftCode(code: string, draft: CodeDraft, now: number, tables: GameTables): GiftCode {
  const { rewards, uses = 0, days = 0, kind = '' } = draft;
  const change = new SaveChange(new Map());
  const goods = goodsOf(rewards, tables);
  if (!plain(code) || goods.length === 0) throw new Error('A code has a name and brings something');
  for (const reward of goods) if (!isCard(reward)) change.addReward(reward);
  const until = days > 0 ? now + days * 86_400 : 0;
  return { code: plain(code), rewards, uses, until, kind: kind || plain(code), usedBy: [] };
}

/** Pays a code into the save that came along, once for each player. */
function redeem({ account, body, world, tables, random }: Request<NcCdKeyReward>): Answer {
  const typed = plain(body.cdKey);
  const now = world.clock.now();
  const guesses = world.wrongCodes.get(account.uid);
  if (guesses && guesses.count >= MOST_WRONG) throw new Refusal(Code.CODE_NET_BUSY, 'too many wrong codes');
  const found = world.codes.find(({ code }) => code === typed);
  if (!found) {
    if (guesses) guesses.count++;
    else world.wrongCodes.set(account.uid, { count: 1 });
    throw new Refusal(Code.CODE_CD_KEY_INVALID, 'no such code');
  }
  const { usedBy, until, uses, kind } = found;
  const claim = `code:${kind}`;
  // A use whose answer got lost was taken back with its goods, and can be made again.
  const isUser = usedBy.includes(account.uid);
  if (isGranted(account, claim))
    throw new Refusal(isUser ? Code.CODE_CD_KEY_USE_REPEAT : Code.CODE_CD_KEY_USE_TYPE_REPEAT, `${claim} was paid`);
  if (!isUser && until > 0 && until <= now) throw new Refusal(Code.CODE_CD_KEY_TIME_OUT, `${typed} has expired`);
  if (!isUser && uses > 0 && usedBy.length >= uses)
    throw new Refusal(Code.CODE_CD_KEY_USE_LIMIT, `${typed} is used up`);

  const rewards = goodsOf(found.rewards, tables, random);
  const change = new SaveChange(account.save.parts);
  for (const reward of rewards) if (!isCard(reward)) change.addReward(reward);
  // Cards are no part of the save: whoever has had them once keeps them when its goods are taken back.
  const hadCards = `${claim}:cards`;
  const isFirst = rewards.some(isCard) && !hasArrived(account, hadCards);
  const storeCards = isFirst ? withCards(account.storeCards, rewards, now) : account.storeCards;
  const claimed = isFirst ? [...account.claimed, hadCards] : account.claimed;
  const paid = withGrant({ ...account, storeCards, claimed }, change.changed(), claim);
  const parts = [
    make(NsCdKeyRewardSchema, { rewards, tag: kind }),
    servedSave(paid, [Part.Resources, Part.Property]),
    ...(rewards.some(isCard) ? [make(NsStoreCardDataSchema, { list: cardsOf(paid) })] : []),
  ];
  return { parts, account: paid, ...(!isUser && { code: { ...found, usedBy: [...usedBy, account.uid] } }) };
}
