import { PrefUtils } from '#framework/PrefUtils';

/** A friend's card, as its link names it. */
export interface CardLink {
  readonly recordId: string;
  readonly cardId: string;
}

const KEY = 'card_gifts_waiting';
/** More than friends send to somebody who cannot have any yet. */
const MOST = 20;

/** Cards of friends that came too early: their links wait on this device until the player can have them. */
export class WaitingGifts {
  get all(): readonly CardLink[] {
    const { links } = PrefUtils.getObject<{ links: readonly CardLink[] }>(KEY);
    return Array.isArray(links) ? links : [];
  }

  add(link: CardLink): void {
    PrefUtils.setObject(KEY, { links: [...this.without(link.recordId), link].slice(-MOST) });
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
