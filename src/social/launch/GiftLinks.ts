import { AsyncQueue } from '#framework/async/AsyncQueue';
import { type OpenedLink, openedLinks } from '#platform/openedLinks';

/**
 * Opens links with gifts from friends, one after another. A link is opened again until `openGift` has called
 * `openedLinks.removeGift`, also after a restart of the game.
 */
export class GiftLinks {
  private readonly queue = new AsyncQueue('The gift of a friend');
  /** Links that are in `queue`, by the ids of their gifts. */
  private readonly opening = new Map<string, Promise<unknown>>();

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
}
