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
import { playSound } from '#framework/playSound';
import { setLabelTextOrHide } from '#framework/views/setLabelText';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { BingoResType } from './BingoData';

const SYMBOL_DISTANCE = 86;
/** Duration of the celebration if no other card follows. */
const CELEBRATION_SECONDS = 2;

export interface RowLook {
  readonly symbol: BingoResType;
  /** Number of symbols that fill the row. */
  readonly places: number;
  readonly prize: readonly RewardItem[];
  readonly template: Prefab | undefined;
  readonly pictureOf: (name: string) => SpriteFrame | undefined;
}

/** Shows the row of one symbol, with the reward for filling it. */
export class SymbolRow {
  private readonly places: readonly Node[];
  private filledCount = 0;
  /** Number of times that the row was filled by the cards that are being shown. */
  private celebrationCount = 0;

  constructor(
    private readonly node: Node,
    readonly look: RowLook,
  ) {
    const { symbol, places, prize, template, pictureOf } = look;
    const ground = node.child('places');
    this.places = Array.from({ length: template ? places : 0 }, (_, i) => {
      const place = instantiate(template as Prefab);
      place.x = SYMBOL_DISTANCE * (i + 0.5);
      ground?.addChild(place);
      for (const state of [1, 2]) {
        const sprite = place.child(`icon${state}`)?.getComponent(Sprite);
        if (sprite) sprite.spriteFrame = pictureOf(`icon_${symbol}_${state}`);
      }
      return place;
    });
    node.child('prize')?.children.forEach((thing, i) => {
      const reward = prize[i];
      thing.active = reward !== undefined;
      RewardManager.showReward(thing.child('reward')?.getComponent(Sprite), reward);
      setLabelTextOrHide(thing.child('amount'), amountText(reward));
    });
  }

  /** World position for the next symbol. */
  get nextPosition(): Point {
    return (this.places[this.filledCount] ?? this.node).worldPosition;
  }

  show(lit: number): void {
    this.filledCount = lit;
    this.places.forEach((place, i) => {
      const [full, empty] = [place.child('icon1'), place.child('icon2')];
      if (full) full.active = i < lit;
      if (empty) empty.active = i >= lit;
    });
  }

  async addSymbol(speed: number): Promise<void> {
    playSound(AudioPath.BINGO_INTO);
    const place = this.places[this.filledCount];
    this.show(this.filledCount + 1);
    if (!place) return;
    const flash = place.child('spine');
    if (flash) {
      flash.active = true;
      const skeleton = flash.getComponent(Skeleton);
      if (skeleton) skeleton.timeScale = speed;
      void skeleton?.play('idle');
    }
    const shine = tween(place).to(0.05, { scale: 1.1 }).to(0.09, { scale: 1 });
    await shine.delay(Math.max(0, 0.8 / speed / speed - 0.14)).finished();
    if (flash) flash.active = false;
  }

  get isFull(): boolean {
    return this.places.length > 0 && this.filledCount >= this.places.length;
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
      engine.tweens.stopAllByTarget(count);
      count.scale = 3;
      tween(count).to(0.4, { scale: 1 }, { easing: 'circIn' }).start();
    } else {
      await tween(this.node).delay(CELEBRATION_SECONDS).finished();
      if (light) light.active = false;
    }
    this.show(0);
  }

  stopAnimations(): void {
    this.celebrationCount = 0;
    engine.tweens.stopAllByTarget(this.node);
    for (const place of this.places) engine.tweens.stopAllByTarget(place);
    for (const name of ['animation', 'count_value']) {
      const node = this.node.child(name);
      if (node) node.active = false;
    }
  }
}
