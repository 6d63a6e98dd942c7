import { EnErrorCode } from '#schema/apiMsg';
import type { NcHead, NsBody } from '#schema/pb';
import { Recent } from './Recent';
import { Refusal } from './Refusal';
import { md5 } from './sign';

/** Seconds that a request without a seat may have been on its way. */
const FRESH = 300;

/** A request as it came first. */
export interface Seen {
  readonly digest: string;
  /** Of a request that changed something: sent again by a client in doubt, it gets this and acts no more. */
  answer?: Promise<NsBody[]>;
}

/**
 * Knows the signed requests of the last minutes. A sign proves who has made a request, but covers neither what it asks
 * nor when it is asked: whoever has caught one gets nowhere with it while it is known here. Later only TLS protects it.
 */
export class RequestBook {
  private readonly seen: Recent<Seen>;
  /** Seconds that the clock of a player's device is behind, as the last request through the seat told it. */
  private readonly clocks = new Map<string, number>();

  constructor(private readonly now: () => number) {
    this.seen = new Recent(2 * FRESH, now);
  }

  /** The entry of this request; one with an answer has been served. Throws a Refusal on an old or altered one. */
  enter(head: NcHead | undefined, bytes: Uint8Array, hasSeat: boolean): Seen {
    const { uid = '', msgId = '', cTime = 0 } = head ?? {};
    if (hasSeat) this.clocks.set(uid, this.now() - cTime);
    else if (!this.isFresh(uid, cTime)) throw new Refusal(EnErrorCode.CODE_INVALID_REQUEST, 'an old request');
    // Ids are short and come round, so they count together with their time.
    const key = `${uid}:${msgId}:${cTime}`;
    const digest = md5(Buffer.from(bytes).toString('latin1'));
    const earlier = this.seen.get(key);
    if (earlier && (!hasSeat || earlier.digest !== digest))
      throw new Refusal(EnErrorCode.CODE_INVALID_REQUEST, 'this request was used before');
    const entry = earlier ?? { digest };
    if (!earlier) this.seen.set(key, entry);
    return entry;
  }

  /** The clock of a device may be hours off, but not now like this and then like that. */
  private isFresh(uid: string, cTime: number): boolean {
    const age = this.now() - cTime;
    return [0, this.clocks.get(uid) ?? 0].some((behind) => Math.abs(age - behind) <= FRESH);
  }
}
