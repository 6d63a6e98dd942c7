import { AudioPath } from '#framework/generated/AudioPath';
import type { GameBoardBubble } from '../data/GameBoardBubble';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import type { BalloonPayload } from '../marks/BalloonPayload';
import type { ButterFlyPayload } from '../marks/ButterFlyPayload';
import { ItemPayload } from '../marks/ItemPayload';
import type { PutResult } from './PutResult';

/** Result of a merge. The view animates it. */
export class MergeResult {
  /** The dragged item as it was before the merge. */
  dragItem: BaseItem | undefined;
  targetItem: BaseItem | undefined;
  nextItemId: string | undefined;
  dragGrid: GameBoardGrid | undefined;
  /** The cell of the new item. */
  targetGrid: GameBoardGrid | undefined;
  /** Id of the item that the merge offers in a bubble, if it offers one. */
  bubbleItemId: string | undefined;
  /** True if the bubble is offered because an order needs its item. */
  smart = false;
  readonly giftStarItemId: string[] = [];
  blastItemId: string | undefined;
  audio: string = AudioPath.SFX_COLLECTITEM1;
  /** Marks of live events for the new item. */
  readonly marks = new ItemPayload();
  /** Neighbour cells whose boxes the merge has opened. */
  uncoveredGrids: readonly GameBoardGrid[] = [];
  /** The bubble that was added to the board; undefined if there is none. */
  bubble: GameBoardBubble | undefined;
  /** Where the additional items of the merge were put. */
  gifts: readonly PutResult[] = [];
  second: PutResult | undefined;

  private constructor(readonly isSuccess: boolean) {}

  static get success(): MergeResult {
    return new MergeResult(true);
  }

  static get failure(): MergeResult {
    return new MergeResult(false);
  }

  get hasBubble(): boolean {
    return Boolean(this.bubbleItemId);
  }

  get hasGiftStar(): boolean {
    return this.giftStarItemId.length > 0;
  }

  get hasBlast(): boolean {
    return Boolean(this.blastItemId);
  }

  get butterFly(): ButterFlyPayload | undefined {
    return this.marks.butterFly;
  }

  get balloon(): BalloonPayload | undefined {
    return this.marks.balloon;
  }

  get hasButterFly(): boolean {
    return this.marks.hasButterFly;
  }

  get hasBalloon(): boolean {
    return this.marks.hasBalloon;
  }

  setDragItem(item: BaseItem | undefined): this {
    this.dragItem = item;
    return this;
  }

  setTargetItem(item: BaseItem | undefined): this {
    this.targetItem = item;
    return this;
  }

  setNextItemId(id: string | undefined): this {
    this.nextItemId = id;
    return this;
  }

  setDragGrid(grid: GameBoardGrid | undefined): this {
    this.dragGrid = grid;
    return this;
  }

  setTargetGrid(grid: GameBoardGrid | undefined): this {
    this.targetGrid = grid;
    return this;
  }

  setBubbleItemId(id: string | undefined): this {
    this.bubbleItemId = id;
    return this;
  }

  setSmart(smart: boolean): this {
    this.smart = smart;
    return this;
  }

  setBlastItemId(id: string | undefined): this {
    this.blastItemId = id;
    return this;
  }

  setAudio(audio: string): this {
    this.audio = audio;
    return this;
  }

  pushGiftStarItemId(id: string): this {
    this.giftStarItemId.push(id);
    return this;
  }
}
