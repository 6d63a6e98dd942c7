import type { NcHead, NsBody } from '#schema/pb';
import { md5 } from './sign';

const KEPT = 500;

/** Knows the requests that changed something, so that one sent again by a client in doubt acts only once. */
export class RepeatedRequests {
  private readonly answers = new Map<string, NsBody[]>();

  find(head: NcHead | undefined, bytes: Uint8Array): NsBody[] | undefined {
    return this.answers.get(keyOf(head, bytes));
  }

  remember(head: NcHead | undefined, bytes: Uint8Array, answer: NsBody[]): void {
    this.answers.set(keyOf(head, bytes), answer);
    const oldest = this.answers.keys().next();
    if (this.answers.size > KEPT && !oldest.done) this.answers.delete(oldest.value);
  }
}

/** Request ids are short and come round: only the whole message tells a repetition from a new request. */
function keyOf(head: NcHead | undefined, bytes: Uint8Array): string {
  return `${head?.uid}:${head?.msgId}:${head?.cTime}:${md5(Buffer.from(bytes).toString('latin1'))}`;
}
