import type { Message } from '@bufbuild/protobuf';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { PlayerManager } from '#data/PlayerManager';
import type { ShareType } from '#framework/constants/GameEnum';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TipsManager } from '#framework/views/TipsManager';
import type { ShareMessage } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';

/**
 * For each content, the id of the gift that the player has not shared yet. As long as the server has not sent this id, the
 * ids of all older gifts.
 */
type UnsharedGifts = Readonly<Record<string, string | readonly string[]>>;

/** Response to the request for a new gift. */
type NewGift = Message & { readonly recordId: string };

/** Something that players give to friends. `content` is the id of a card, or the number of a jigsaw piece. */
interface GiftKind {
  readonly name: 'card' | 'jigsaw';
  /** Returns the number of copies that the player can give away. */
  countSpares(content: string): number;
  /** Returns the ids of all gifts with this content that friends can still claim, or undefined if the request failed. */
  loadOpenGifts(content: string): Promise<readonly string[] | undefined>;
  /** Text keys for the error codes with which the server refuses to create a gift. */
  readonly refusalTexts: Readonly<Record<number, string>>;
}

function showFailure(text: string): undefined {
  TipsManager.instance?.show(text);
}

/**
 * Gives cards or jigsaw pieces to friends. The server first takes one from the player and creates a gift. Then the player
 * shares the link of this gift.
 *
 * If the player has not shared a gift, the next attempt shares it instead of creating another one. Unshared gifts are
 * stored on this device, because the phone can end the game before the link is shared.
 */
export class GiftSender {
  /** Ids of the gifts that the player has decided not to share since the start of the game, by their contents. */
  private readonly keptIds = new Map<string, string>();

  constructor(private readonly kind: GiftKind) {}

  /** True if the player has a copy to give away, or may have an unshared gift. */
  canGive(content: string): boolean {
    return this.mayHaveUnshared(content) || this.kind.countSpares(content) > 0;
  }

  /** True if there may be an unshared gift with this content. Only the server's list can confirm it. */
  mayHaveUnshared(content: string): boolean {
    return content in this.unshared;
  }

  /** Returns the id of an unshared gift that can be shared without a request. */
  keptId(content: string): string | undefined {
    return this.keptIds.get(content);
  }

  /**
   * Returns the id of a gift to share. Only calls `create` if the player has shared all others with this content. If there
   * is nothing to share, tells the player and returns undefined.
   */
  async findOrCreate(content: string, create: () => Promise<string | undefined>): Promise<string | undefined> {
    if (this.mayHaveUnshared(content)) {
      const openIds = await this.kind.loadOpenGifts(content);
      if (!openIds) return showFailure('UI_wlyc');
      const recordId = this.findUnshared(content, openIds);
      if (recordId) return recordId;
      this.end(content);
    }
    return this.kind.countSpares(content) > 0 ? create() : showFailure('gift_none_left');
  }

  /** Creates a gift with `request`, and returns its id. If that fails, tells the player and returns undefined. */
  async create(content: string, request: () => Promise<ClaimResult<NewGift>>): Promise<string | undefined> {
    const { kind } = this;
    const olderIds = await kind.loadOpenGifts(content);
    if (!olderIds) return showFailure('UI_wlyc');
    this.store({ ...this.unshared, [content]: olderIds });
    const sparesBefore = kind.countSpares(content);
    const claim = await request();
    if (claim.outcome === 'granted') {
      const { recordId } = claim.content;
      this.store({ ...this.unshared, [content]: recordId });
      return recordId;
    }
    if (claim.outcome === 'refused') {
      this.end(content);
      return showFailure(kind.refusalTexts[claim.code] ?? 'card_request_refused');
    }
    // If only the response was lost, the server's list contains the gift.
    const isCreated = kind.countSpares(content) < sparesBefore;
    const openIds = isCreated ? await kind.loadOpenGifts(content) : undefined;
    return this.findUnshared(content, openIds ?? []) ?? showFailure('UI_wlyc');
  }

  /**
   * Opens the platform's window for sharing. The same link can be shared several times, but only one friend can claim the
   * gift. Resolves when the player has shared the link or has closed the window.
   */
  async share(content: string, recordId: string, message: ShareMessage, type: ShareType): Promise<void> {
    const { platform } = PlatformManager.instance;
    if (!platform?.enableShare()) return;
    const isShared = await platform.share(message, type);
    if (!this.isUnshared(content, recordId)) return;
    if (isShared) this.end(content);
    else {
      this.keptIds.set(content, recordId);
      TipsManager.instance?.show('gift_not_shared');
    }
  }

  private findUnshared(content: string, openIds: readonly string[]): string | undefined {
    return openIds.find((id) => this.isUnshared(content, id));
  }

  private isUnshared(content: string, recordId: string): boolean {
    const gift = this.unshared[content];
    return typeof gift === 'string' ? gift === recordId : gift?.includes(recordId) === false;
  }

  /** Call this when there is no unshared gift with this content. */
  private end(content: string): void {
    const { [content]: _, ...others } = this.unshared;
    this.store(others);
    this.keptIds.delete(content);
  }

  private get key(): string {
    return `unshared_${this.kind.name}_${PlayerManager.instance?.userData.userId ?? ''}`;
  }

  private get unshared(): UnsharedGifts {
    return PrefUtils.getObject<Record<string, string | readonly string[]>>(this.key) as UnsharedGifts;
  }

  private store(unshared: UnsharedGifts): void {
    PrefUtils.setObject(this.key, unshared);
  }
}
