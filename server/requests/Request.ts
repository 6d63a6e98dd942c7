import { type DescMessage, isMessage, type Message, type MessageShape } from '@bufbuild/protobuf';
import { idOfSchema } from '#schema/messages';
import type { EnMid, Operation } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { AccountStore } from '../accounts/AccountStore';
import type { GameTables } from '../GameTables';
import type { Rankings } from '../rank/Rankings';
import type { GiftCode } from '../social/codes';
import type { World } from '../World';

/** A checked request of one account; an uploaded save that came with it is already part of the account. */
export interface Request<Body extends Message | undefined = Message | undefined> {
  readonly account: Account;
  /** Absent for an id that travels without a message. */
  readonly body: Body;
  readonly world: World;
  readonly tables: GameTables;
  readonly rankings: Rankings;
  /** The others, to look at; what changes for them goes into the answer. */
  readonly players: Pick<AccountStore, 'find' | 'hasReceipt'>;
  /** From 0 to 1, without 1. Whatever is drawn by odds is drawn with it, so that tests can hold the odds. */
  readonly random: () => number;
}

export interface Answer {
  readonly parts: readonly Message[];
  /** The account as the request leaves it; absent when it changes nothing. */
  readonly account?: Account;
  /** Another player from whom something has come: it is gone there before it arrives here, whatever happens. */
  readonly giver?: Account;
  /** Likewise a code that was used. */
  readonly code?: GiftCode;
  readonly gains?: readonly Operation[];
}

/** Answers one kind of request; throws a Refusal to leave everything as it was. */
export type Handler = (request: Request) => Answer;

/** Answers a request that anybody may make, with or without an account. */
export type OpenHandler = (world: World) => Message;

/** Of a feature's list: a handler with the id of what it answers. */
export type Row = readonly [EnMid, Handler];

/** Makes such a row for a message. */
export function handle<Desc extends DescMessage>(
  schema: Desc,
  handler: (request: Request<MessageShape<Desc>>) => Answer,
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
