import { type DescMessage, isMessage, type Message, type MessageShape } from '@bufbuild/protobuf';
import { idOfSchema } from '#schema/messages';
import type { EnMid, Operation } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { AccountStore } from '../accounts/AccountStore';
import type { GameTables } from '../GameTables';
import type { Rankings } from '../rank/Rankings';
import type { GiftCode } from '../social/codes';
import type { World } from '../World';

/** A checked request of one account. If the body has a `saveData`, this save is already in `account`. */
export interface Request<Body extends Message | undefined = Message | undefined> {
  readonly account: Account;
  /** Message of the request. undefined if this type of request has none. */
  readonly body: Body;
  readonly world: World;
  readonly tables: GameTables;
  readonly rankings: Rankings;
  /**
   * The accounts of all players, read-only. To change another player's account, return the changed account as `giver`.
   */
  readonly players: Pick<AccountStore, 'find' | 'hasReceipt'>;
  /** Returns a random number from 0 to 1, without 1. Use it for all draws, so that tests can control them. */
  readonly random: () => number;
}

export interface HandlerResult {
  readonly parts: readonly Message[];
  /** The changed account. A handler that changes nothing can leave it out. */
  readonly account?: Account;
  /**
   * Changed account of another player who has given something to this player. It is stored first, so that a crash
   * cannot duplicate what was given.
   */
  readonly giver?: Account;
  /** A gift code that was used. It is stored before the account. */
  readonly code?: GiftCode;
  readonly gains?: readonly Operation[];
}

/** Answers one type of request. Throws a `Refusal` to refuse it. */
export type Handler = (request: Request) => HandlerResult;

/** Answers a request that needs no account. */
export type OpenHandler = (world: World) => Message;

export type HandlerRow = readonly [EnMid, Handler];

/** Creates a row for the list of handlers. The id of the request follows from `schema`. */
export function handle<Desc extends DescMessage>(
  schema: Desc,
  handler: (request: Request<MessageShape<Desc>>) => HandlerResult,
): [EnMid, Handler] {
  return [
    idOfSchema(schema),
    (request) => {
      const { body } = request;
      if (!isMessage(body, schema))
        throw new Error(`${schema.typeName} expected, got ${body?.$typeName ?? 'no message'}`);
      return handler({ ...request, body });
    },
  ];
}
