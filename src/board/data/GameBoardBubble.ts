/*
 * Keeps the state of one floating bubble: its content, its position and a countdown that is
 * measured from a start time instead of being counted down. `countdown()` registers a listener for
 * ticks, which passes the remaining seconds to the content and bursts the bubble once its lifetime
 * is over. `pause()` and `resume()` carry the remaining seconds across a break. The timeout and
 * `unlock()` both end in `break()`, which announces the burst with an event that holds the
 * bubble's id and the id of the item to leave behind.
 */
import { create } from '@bufbuild/protobuf';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { type Point, ZERO } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';
import { AudioPath } from '#framework/generated/AudioPath';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { playSound } from '#framework/sound/playSound';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import * as pb from '#schema/pb';
import type { BaseItem } from '../items/BaseItem';
import { BubbleItem } from '../items/BubbleItem';
import { BUBBLE_LIFETIME_SECONDS, BURST_BUBBLE_ITEM_ID, BubbleBreakEvent } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';
import { BoardController } from '../registry/BoardController';
import { getOtherBoard } from '../registry/otherBoards';

/** An item in a bubble that floats above the board. After two minutes the bubble bursts and leaves another item. */
export class GameBoardBubble {
  readonly isBubble = true;
  /** True if the item was offered because an order needs it. Not saved. */
  smart = false;
  id = GameUtils.UUID();
  /** Position in board coordinates. */
  position: Point = ZERO;
  /**
   * Left behind when the time runs out. `unlock()` passes the bubble's own item instead.
   */
  defaultBreakItemId = BURST_BUBBLE_ITEM_ID;
  private readonly content: BubbleItem;
  /** Unix time in seconds from which the countdown is measured; 0 while it does not run. */
  private startCoolTimestamp = 0;
  /**
   * Seconds that were left at `pause()`. It has a meaning only while `pausing` is true.
   */
  private leftInterval = 0;
  private pausing = false;
  /**
   * Separate from `isCooldown`, because a loaded bubble can have a start time before its listener
   * is registered.
   */
  private isTicking = false;

  constructor(item: BaseItem | undefined) {
    this.content = new BubbleItem(item);
  }

  get item(): BubbleItem {
    return this.content;
  }

  get isCooldown(): boolean {
    return this.startCoolTimestamp > 0;
  }

  get isBubbleBreakOverTime(): boolean {
    return this.isCooldown && TickManager.timestamp >= this.startCoolTimestamp + BUBBLE_LIFETIME_SECONDS;
  }

  get isItemValid(): boolean {
    return this.content.isValid;
  }

  get freeBubbleLimit(): number {
    return packNumber('freeBubbles');
  }

  get isFree(): boolean {
    return BoardController.curBoardViewController?.hasFreeBubble ?? false;
  }

  countdown(): void {
    // A start time that was loaded or set by `resume()` is kept, so the countdown goes on instead
    // of starting again.
    if (!this.isCooldown) this.startCoolTimestamp = TickManager.timestamp;
    if (this.isTicking) return;
    this.isTicking = true;
    TickManager.registerTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  pause(): void {
    if (!this.isCooldown) return;
    this.pausing = true;
    // With a lifetime of 120 s, a start at 1000 and a pause at 1030, 90 s are left. A `resume()`
    // at 2000 sets the start to 1970, so the bubble bursts at 2090.
    this.leftInterval = BUBBLE_LIFETIME_SECONDS - (TickManager.timestamp - this.startCoolTimestamp);
    this.startCoolTimestamp = 0;
    this.stop();
  }

  resume(): void {
    if (!this.pausing) return;
    this.startCoolTimestamp = TickManager.timestamp - (BUBBLE_LIFETIME_SECONDS - this.leftInterval);
    this.leftInterval = 0;
    this.pausing = false;
    this.countdown();
  }

  /** Bursts the bubble and releases its item. */
  unlock(): void {
    const itemId = this.content.itemId ?? '';
    if (this.smart) trackEvent('unlock_smart_bubble', { item_id: itemId });
    this.break(itemId);
  }

  /** Counts a burst bubble. This count limits how many bubbles the player can open for free. */
  addBubbleTimes(board: BoardType): void {
    const other = getOtherBoard(board);
    // A board with its own counter counts the bubble there, and the player's count stays as it is.
    if (other?.countBubble) {
      other.countBubble();
      return;
    }
    const player = PlayerManager.instance?.userData.playerData;
    if (player) player.freeBubbleTimes = Math.min(player.freeBubbleTimes + 1, this.freeBubbleLimit);
  }

  serialization(): pb.UserBoardBubble {
    return create(pb.UserBoardBubbleSchema, {
      id: this.id,
      itemId: this.content.itemId ?? '',
      timestamp: this.startCoolTimestamp,
      x: Math.floor(this.position.x),
      y: Math.floor(this.position.y),
    });
  }

  static deserialization(record: pb.UserBoardBubble): GameBoardBubble {
    const bubble = new GameBoardBubble(ItemFactory.createItem(record.itemId));
    if (record.id) bubble.id = record.id;
    // Restores only the start time. The bubble doesn't tick until `countdown()` is called.
    bubble.startCoolTimestamp = record.timestamp ?? 0;
    bubble.position = { x: record.x ?? 0, y: record.y ?? 0 };
    return bubble;
  }

  private onTick(_elapsed: number, now: number): void {
    // A tick can come after the end, so the remaining time is kept from going below 0.
    this.content.onTick(Math.max(0, BUBBLE_LIFETIME_SECONDS - (now - this.startCoolTimestamp)));
    if (this.isBubbleBreakOverTime) this.break(this.defaultBreakItemId);
  }

  private break(itemId: string): void {
    // The timer is stopped and reset before the event goes out, so listeners see a bubble whose
    // countdown has ended.
    this.stop();
    // A later `resume()` must not start the countdown again.
    this.pausing = false;
    this.startCoolTimestamp = 0;
    EventManager.instance?.dispatchEvent(BubbleBreakEvent, { id: this.id, itemId });
    playSound(AudioPath.SFX_SPEECHBUBBLE);
  }

  private stop(): void {
    this.isTicking = false;
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.onTick, this);
  }
}
