import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';

/** Parameters in the link of a card from a friend. */
export interface CardLink {
  readonly recordId: string;
  readonly cardId: string;
}

const KEY = 'card_gifts_waiting';
/** Maximum number of stored links. The oldest ones are dropped. */
const MAX_LINKS = 20;
/** Seconds until a failed link is tried again. The pause doubles after each attempt, up to `longest`. */
const RETRY_SECONDS = { first: 60, longest: 3600 } as const;

/** Stores the links of gifts that the player can't claim yet, on this device. */
export class StoredGiftLinks {
  private readonly pauses = new Map<string, { readonly seconds: number; readonly end: number }>();

  get all(): readonly CardLink[] {
    const { links } = PrefUtils.getObject<{ links: readonly CardLink[] }>(KEY);
    return Array.isArray(links) ? links : [];
  }

  add(link: CardLink): void {
    PrefUtils.setObject(KEY, { links: [...this.linksWithout(link.recordId), link].slice(-MAX_LINKS) });
  }

  delayRetry(recordId: string): void {
    const { seconds: last = RETRY_SECONDS.first / 2 } = this.pauses.get(recordId) ?? {};
    const seconds = Math.min(2 * last, RETRY_SECONDS.longest);
    this.pauses.set(recordId, { seconds, end: TickManager.timestamp + seconds });
  }

  isDelayed(recordId: string): boolean {
    return (this.pauses.get(recordId)?.end ?? 0) > TickManager.timestamp;
  }

  has(recordId: string): boolean {
    return this.all.some((each) => each.recordId === recordId);
  }

  remove(recordId: string): void {
    if (this.has(recordId)) PrefUtils.setObject(KEY, { links: this.linksWithout(recordId) });
  }

  private linksWithout(recordId: string): readonly CardLink[] {
    return this.all.filter((each) => each.recordId !== recordId);
  }
}
