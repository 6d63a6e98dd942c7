import type { EnErrorCode } from '#schema/apiMsg';
import type { EnMid } from '#schema/pb';

type Wanted = EnMid | undefined;

/** Troubles on demand: the next message of an id, or the next of any, is refused, answered late or never answered. */
export class Faults {
  private readonly refusals: { readonly mid: Wanted; readonly code: EnErrorCode }[] = [];
  private readonly losses: Wanted[] = [];
  private delay = 0;
  private held: (() => void)[] | undefined;

  refuseNext(code: EnErrorCode, mid?: EnMid): void {
    this.refusals.push({ mid, code });
  }

  /** The request has its effect, its answer gets lost. */
  loseNextAnswer(mid?: EnMid): void {
    this.losses.push(mid);
  }

  delayAnswers(milliseconds: number): void {
    this.delay = milliseconds;
  }

  holdAnswers(): void {
    this.held ??= [];
  }

  releaseAnswers(): void {
    const held = this.held ?? [];
    this.held = undefined;
    for (const answer of held) answer();
  }

  clear(): void {
    this.refusals.length = 0;
    this.losses.length = 0;
    this.delay = 0;
    this.releaseAnswers();
  }

  /** The code with which this message is to be refused, if any. */
  takeRefusal(mid: EnMid): EnErrorCode | undefined {
    const at = this.refusals.findIndex((each) => each.mid === undefined || each.mid === mid);
    return at < 0 ? undefined : this.refusals.splice(at, 1)[0]?.code;
  }

  /** Sends the answer now, later or never. */
  answer(mid: EnMid, send: () => void): void {
    const at = this.losses.findIndex((each) => each === undefined || each === mid);
    if (at >= 0) {
      this.losses.splice(at, 1);
      return;
    }
    if (this.held) this.held.push(send);
    else if (this.delay > 0) setTimeout(send, this.delay);
    else send();
  }
}
