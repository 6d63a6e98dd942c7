/*
 * Builds and updates one row of symbol slots together with its prizes. The number of filled slots
 * is the shared state: it selects the slot where the next symbol lands, decides which icons are
 * visible and tells whether the row is full. A symbol is added first, then the caller checks for a
 * full row and celebrates it, which sets the number back to zero. The waits are tweens on the row
 * or its slots, so stopping those tweens ends them.
 */
import { amountText } from '#common/rewards/amountText';
import type { Prefab, SpriteFrame } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { setLabelTextOrHide } from '#framework/views/setLabelText';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { BingoResType } from './BingoData';

const SYMBOL_DISTANCE = 86;
/** Duration of the celebration if no other card follows. */
const CELEBRATION_SECONDS = 2;

export interface RowSettings {
  readonly symbol: BingoResType;
  /** Number of symbols that fill the row. */
  readonly symbolCount: number;
  readonly rewards: readonly RewardItem[];
  /**
   * Without a template the row has no slots, so it never counts as full.
   */
  readonly template: Prefab | undefined;
  readonly pictureOf: (name: string) => SpriteFrame | undefined;
}

/** Shows the row of one symbol, with the reward for filling it. */
export class SymbolRow {
  private readonly slots: readonly Node[];
  private filledCount = 0;
  /** Number of times that the row was filled by the cards that are being shown. */
  private celebrationCount = 0;

  constructor(
    private readonly node: Node,
    readonly settings: RowSettings,
  ) {
    const { symbol, symbolCount, rewards, template, pictureOf } = settings;
    const background = node.child('places');
    this.slots = Array.from({ length: template ? symbolCount : 0 }, (_, i) => {
      const slot = instantiate(template as Prefab);
      // Slots are centred in their own part of the row: x is 43 for the first, 129 for the second
      // and 215 for the third.
      slot.x = SYMBOL_DISTANCE * (i + 0.5);
      background?.addChild(slot);
      // Picture 1 is for a filled slot and picture 2 for an empty one. The show method switches
      // between them.
      for (const state of [1, 2]) {
        const sprite = slot.child(`icon${state}`)?.getComponent(Sprite);
        if (sprite) sprite.spriteFrame = pictureOf(`icon_${symbol}_${state}`);
      }
      return slot;
    });
    // Prizes and rewards are matched by index. With three prize nodes and two rewards, the third
    // node is hidden.
    node.child('prize')?.children.forEach((thing, i) => {
      const reward = rewards[i];
      thing.active = reward !== undefined;
      RewardManager.showReward(thing.child('reward')?.getComponent(Sprite), reward);
      setLabelTextOrHide(thing.child('amount'), amountText(reward));
    });
  }

  /** World position for the next symbol. */
  get nextPosition(): Point {
    // Falls back to the row itself if it has no free slot.
    return (this.slots[this.filledCount] ?? this.node).worldPosition;
  }

  /**
   * Sets the number outright, so it can also restore a saved state. With lit = 2, slots 0 and 1
   * look filled and the rest empty.
   */
  show(lit: number): void {
    this.filledCount = lit;
    this.slots.forEach((slot, i) => {
      const [full, empty] = [slot.child('icon1'), slot.child('icon2')];
      if (full) full.active = i < lit;
      if (empty) empty.active = i >= lit;
    });
  }

  async addSymbol(speed: number): Promise<void> {
    playSound(AudioPath.BINGO_INTO);
    // Taken before show raises the number, otherwise the flash would appear on the slot after the
    // new symbol.
    const slot = this.slots[this.filledCount];
    this.show(this.filledCount + 1);
    if (!slot) return;
    const flash = slot.child('spine');
    if (flash) {
      flash.active = true;
      const skeleton = flash.getComponent(Skeleton);
      if (skeleton) skeleton.timeScale = speed;
      void skeleton?.play('idle');
    }
    const shine = tween(slot).to(0.05, { scale: 1.1 }).to(0.09, { scale: 1 });
    // The pulse lasts 0.14 seconds, and the delay fills up the rest. At speed 1 the total is 0.8
    // seconds. At speed 3, 0.8 / 9 is less than 0.14, so the delay is 0.
    await shine.delay(Math.max(0, 0.8 / speed / speed - 0.14)).finished();
    if (flash) flash.active = false;
  }

  get isFull(): boolean {
    return this.slots.length > 0 && this.filledCount >= this.slots.length;
  }

  /** Celebrates the full row, then empties it. If another card follows, the row is emptied at once. */
  async celebrate(hasNext: boolean): Promise<void> {
    playSound(AudioPath.BINGO_BUTTERFLY_SHOW);
    this.celebrationCount++;
    const light = this.node.child('animation');
    if (light) light.active = true;
    light?.getComponent(Skeleton)?.setAnimation('idle', true);
    const count = this.node.child('count_value');
    if (hasNext && count) {
      setLabelTextOrHide(count, `/${this.celebrationCount}`);
      // An earlier fill may still be shrinking this label, and two tweens would compete for its
      // scale.
      engine.tweens.stopAllByTarget(count);
      count.scale = 3;
      tween(count).to(0.4, { scale: 1 }, { easing: 'circIn' }).start();
    } else {
      // Changes nothing on the node and serves as a timer that stopAnimations can end.
      await tween(this.node).delay(CELEBRATION_SECONDS).finished();
      if (light) light.active = false;
    }
    this.show(0);
  }

  /**
   * Restarts the celebration count for the next batch. The filled slots stay as they are until
   * show is called.
   */
  stopAnimations(): void {
    this.celebrationCount = 0;
    engine.tweens.stopAllByTarget(this.node);
    for (const slot of this.slots) engine.tweens.stopAllByTarget(slot);
    for (const name of ['animation', 'count_value']) {
      const node = this.node.child(name);
      if (node) node.active = false;
    }
  }
}
