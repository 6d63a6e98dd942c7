import { EnErrorCode } from '#schema/apiMsg';
import type { NcHead, NsBody } from '#schema/pb';
import { ExpiringMap } from './ExpiringMap';
import { Refusal } from './Refusal';
import { md5 } from './sign';

/** Largest age of a request over HTTP, in seconds. */
const MAX_AGE_SECONDS = 300;

/** A request that the server remembers, to recognise it if it comes again. */
export interface SeenRequest {
  readonly digest: string;
  /**
   * The response, if the request has changed something. If the request comes again through a server room, it gets this
   * response and is not handled twice.
   */
  response?: Promise<NsBody[]>;
}

/**
 * Remembers signed requests for ten minutes. If one of them is sent again over HTTP, it is refused, because an attacker
 * may have intercepted it.
 * The signature does not cover the body of a request. Only TLS protects it.
 */
export class SeenRequests {
  private readonly seen: ExpiringMap<SeenRequest>;
  /**
   * Seconds by which each player's device clock is behind the server. Measured with each request through the server
   * room.
   */
  private readonly clockOffsets = new Map<string, number>();

  constructor(private readonly now: () => number) {
    this.seen = new ExpiringMap(2 * MAX_AGE_SECONDS, now);
  }

  /**
   * Returns the entry of this request. If it has a `response`, the request was handled before. Throws if the request
   * must be refused.
   */
  register(head: NcHead | undefined, bytes: Uint8Array, isFromRoom: boolean): SeenRequest {
    const { uid = '', msgId = '', cTime = 0 } = head ?? {};
    if (isFromRoom) this.clockOffsets.set(uid, this.now() - cTime);
    else if (!this.isFresh(uid, cTime)) throw new Refusal(EnErrorCode.CODE_INVALID_REQUEST, 'the request is too old');
    // Message ids are short and repeat, so the key contains the time, too.
    const key = `${uid}:${msgId}:${cTime}`;
    const digest = md5(Buffer.from(bytes).toString('latin1'));
    const earlier = this.seen.get(key);
    if (earlier && (!isFromRoom || earlier.digest !== digest))
      throw new Refusal(EnErrorCode.CODE_INVALID_REQUEST, 'this request was used before');
    const entry = earlier ?? { digest };
    if (!earlier) this.seen.set(key, entry);
    return entry;
  }

  /**
   * True if the request's time is close to the current time of the server, or of the player's device (see
   * `clockOffsets`).
   */
  private isFresh(uid: string, cTime: number): boolean {
    const age = this.now() - cTime;
    return [0, this.clockOffsets.get(uid) ?? 0].some((behind) => Math.abs(age - behind) <= MAX_AGE_SECONDS);
  }
}
