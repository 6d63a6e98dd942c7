import { AsyncQueue } from '#framework/async/AsyncQueue';
import { type OpenedLink, openedLinks } from '#platform/openedLinks';

/** A gift that was refused because the server did not list its event run. */
interface UnlistedGift {
  readonly eventId: string;
  readonly query: OpenedLink['query'];
}

/**
 * Opens links with gifts from friends, one after another. A link is opened again until `openGift` has called
 * `openedLinks.removeGift`, also after a restart of the game.
 */
export class GiftLinks {
  private readonly queue = new AsyncQueue('The gift of a friend');
  /** Links that are in `queue`, by the ids of their gifts. */
  private readonly opening = new Map<string, Promise<unknown>>();
  private unlisted: readonly UnlistedGift[] = [];

  constructor(
    private readonly activity: string,
    private readonly openGift: (link: OpenedLink) => Promise<void>,
  ) {}

  get all(): readonly OpenedLink[] {
    return openedLinks.gifts(this.activity);
  }

  /** Opens these links. Resolves when all of them were handled or postponed, and their windows have closed. */
  async open(links: readonly OpenedLink[]): Promise<void> {
    await Promise.all(
      links.map((link) => {
        const { recordId = '' } = link.query;
        const flow =
          this.opening.get(recordId) ??
          this.queue.enqueue(() => this.openGift(link)).finally(() => this.opening.delete(recordId));
        this.opening.set(recordId, flow);
        return flow;
      }),
    );
  }

  /**
   * Removes the link of an event run that the server does not list. Remembers it until the end of the game, because the
   * list can be older than the link.
   */
  removeUnlisted(recordId: string, eventId: string): void {
    const query = this.all.find((link) => link.query.recordId === recordId)?.query;
    if (query) this.unlisted = [...this.unlisted, { eventId, query }];
    openedLinks.removeGift(recordId);
  }

  /** Restores the links of an event run that `removeUnlisted` has removed. Call this when an event run has opened. */
  restoreListed(eventId: string): void {
    for (const gift of this.unlisted) if (gift.eventId === eventId) openedLinks.add(gift.query);
    this.unlisted = this.unlisted.filter((gift) => gift.eventId !== eventId);
  }
}
