import { PlayerManager } from '#data/PlayerManager';
import { PrefUtils } from '#framework/host/PrefUtils';

/** For each content, such as the id of a card, the ids of the gifts that are older than the unshared one. */
type OlderGifts = Readonly<Record<string, readonly string[]>>;

/**
 * Finds gifts that the server has created, but that the player has not shared yet. Their links can still be shared, so
 * the player must not give away another card or piece instead. Stored on this device, because the phone can end the game
 * between the request and the window for sharing.
 */
export class UnsharedGifts {
  /** Ids of the gifts that the player has decided not to share since the start of the game, by their contents. */
  private readonly keptIds = new Map<string, string>();

  constructor(private readonly kind: 'card' | 'jigsaw') {}

  /** Call this before the request for a new gift. `olderIds` are the ids of all gifts with the same content. */
  begin(content: string, olderIds: readonly string[]): void {
    this.store({ ...this.olderGifts, [content]: olderIds });
  }

  /** True if there may be an unshared gift with this content. `find` needs the server's list to be certain. */
  has(content: string): boolean {
    return content in this.olderGifts;
  }

  /** Returns the id of the unshared gift. `openIds` are the ids of all gifts with this content that nobody has claimed. */
  find(content: string, openIds: readonly string[]): string | undefined {
    const olderIds = this.olderGifts[content];
    return olderIds && openIds.find((id) => !olderIds.includes(id));
  }

  /** Returns the id of an unshared gift without the server's list. undefined if the list is needed to find it. */
  keptId(content: string): string | undefined {
    return this.keptIds.get(content);
  }

  /** Call this when the window for sharing has closed. `isShared` is false if the player has sent the gift to nobody. */
  recordShare(content: string, recordId: string, isShared: boolean): void {
    const olderIds = this.olderGifts[content];
    if (!olderIds || olderIds.includes(recordId)) return;
    if (isShared) this.end(content);
    else this.keptIds.set(content, recordId);
  }

  /** Call this when there is no unshared gift with this content. */
  end(content: string): void {
    const { [content]: olderIds, ...others } = this.olderGifts;
    if (olderIds) this.store(others);
    this.keptIds.delete(content);
  }

  private get key(): string {
    return `unshared_${this.kind}_${PlayerManager.instance?.userData.userId ?? ''}`;
  }

  private get olderGifts(): OlderGifts {
    return PrefUtils.getObject<Record<string, readonly string[]>>(this.key) as OlderGifts;
  }

  private store(olderGifts: OlderGifts): void {
    PrefUtils.setObject(this.key, olderGifts);
  }
}
