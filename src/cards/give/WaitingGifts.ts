import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';

/** A friend's card, as its link names it. */
export interface CardLink {
  readonly recordId: string;
  readonly cardId: string;
}

const KEY = 'card_gifts_waiting';
/** More than friends send to somebody who cannot have any yet. */
const MOST = 20;
/** Seconds until a card that did not come is asked for again: twice as long each time. */
const PAUSE = { first: 60, longest: 3600 } as const;

/** Cards of friends that came too early: their links wait on this device until the player can have them. */
export class WaitingGifts {
  private readonly pauses = new Map<string, { readonly seconds: number; readonly end: number }>();

  get all(): readonly CardLink[] {
    const { links } = PrefUtils.getObject<{ links: readonly CardLink[] }>(KEY);
    return Array.isArray(links) ? links : [];
  }

  add(link: CardLink): void {
    PrefUtils.setObject(KEY, { links: [...this.without(link.recordId), link].slice(-MOST) });
  }

  putOff(recordId: string): void {
    const { seconds: last = PAUSE.first / 2 } = this.pauses.get(recordId) ?? {};
    const seconds = Math.min(2 * last, PAUSE.longest);
    this.pauses.set(recordId, { seconds, end: TickManager.timestamp + seconds });
  }

  isPutOff(recordId: string): boolean {
    return (this.pauses.get(recordId)?.end ?? 0) > TickManager.timestamp;
  }

  has(recordId: string): boolean {
    return this.all.some((each) => each.recordId === recordId);
  }

  remove(recordId: string): void {
    if (this.has(recordId)) PrefUtils.setObject(KEY, { links: this.without(recordId) });
  }

  private without(recordId: string): readonly CardLink[] {
    return this.all.filter((each) => each.recordId !== recordId);
  }
}
