import type { EnErrorCode } from '#schema/apiMsg';
import type { EnMid } from '#schema/pb';
import type { Account } from './accounts/Account';

type MessageFilter = EnMid | undefined;

/** Simulates failures for tests: slow storage, refused requests, and responses that are lost or delayed. */
export class Faults {
  private readonly refusals: { readonly mid: MessageFilter; readonly code: EnErrorCode }[] = [];
  private readonly losses: MessageFilter[] = [];
  private delay = 0;
  private storageDelay = 0;
  private readonly oldAccounts = new Map<string, Account>();
  private heldResponses: (() => void)[] | undefined;

  refuseNext(code: EnErrorCode, mid?: EnMid): void {
    this.refusals.push({ mid, code });
  }

  /** The server handles the next matching request, but does not send the response. */
  loseNextResponse(mid?: EnMid): void {
    this.losses.push(mid);
  }

  delayResponses(milliseconds: number): void {
    this.delay = milliseconds;
  }

  delayStorage(milliseconds: number): void {
    this.storageDelay = milliseconds;
  }

  holdResponses(): void {
    this.heldResponses ??= [];
  }

  releaseResponses(): void {
    const held = this.heldResponses ?? [];
    this.heldResponses = undefined;
    for (const send of held) send();
  }

  clear(): void {
    this.refusals.length = 0;
    this.losses.length = 0;
    this.delay = 0;
    this.storageDelay = 0;
    this.releaseResponses();
  }

  /** Resolves after the simulated delay of the storage. `old` is the account before the change that is stored. */
  async waitForStorage(old: Account): Promise<void> {
    if (this.storageDelay === 0) return;
    this.oldAccounts.set(old.uid, old);
    await new Promise((resolve) => setTimeout(resolve, this.storageDelay));
    if (this.oldAccounts.get(old.uid) === old) this.oldAccounts.delete(old.uid);
  }

  /** Returns the account without a change that `waitForStorage` delays. */
  storedAccount(account: Account): Account {
    return this.oldAccounts.get(account.uid) ?? account;
  }

  /**
   * Returns the error code with which this request must be refused, and removes it from the list. undefined if the
   * request is not refused.
   */
  takeRefusal(mid: EnMid): EnErrorCode | undefined {
    const at = this.refusals.findIndex((each) => each.mid === undefined || each.mid === mid);
    return at < 0 ? undefined : this.refusals.splice(at, 1)[0]?.code;
  }

  /**
   * Sends the response at once, after the simulated delay, or when `releaseResponses` is called. Does nothing if the
   * response is to be lost.
   */
  sendResponse(mid: EnMid, send: () => void): void {
    const at = this.losses.findIndex((each) => each === undefined || each === mid);
    if (at >= 0) {
      this.losses.splice(at, 1);
      return;
    }
    if (this.heldResponses) this.heldResponses.push(send);
    else if (this.delay > 0) setTimeout(send, this.delay);
    else send();
  }
}
