import type { Message } from '@bufbuild/protobuf';
import type { Operation } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { GameTables } from '../GameTables';
import type { World } from '../World';

/** A checked request of one account; an uploaded save that came with it is already part of the account. */
export interface Request<Body extends Message | undefined = Message | undefined> {
  readonly account: Account;
  /** Absent for an id that travels without a message. */
  readonly body: Body;
  readonly world: World;
  readonly tables: GameTables;
}

export interface Answer {
  readonly parts: readonly Message[];
  /** The account as the request leaves it; absent when it changes nothing. */
  readonly account?: Account;
  readonly gains?: readonly Operation[];
}

/** Answers one kind of request; throws a Refusal to leave everything as it was. */
export type Handler = (request: Request) => Answer;

/** Answers a request that anybody may make, with or without an account. */
export type OpenHandler = (world: World) => Message;
