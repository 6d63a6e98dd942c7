import { WarehouseModel } from '#config/generated/models';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { ChildView } from '#framework/views/ChildView';

const HIDDEN_SCALE = 0.4;
const ANIMATION_SECONDS = 0.5;
const CURRENCIES: Readonly<Record<number, ResourceType>> = { 1: ResourceType.Coin, 2: ResourceType.Diamond };

/** The price on the next slot of the warehouse that the player can buy. */
export class WareLock extends ChildView {
  /** Id of the slot. */
  wareId = '';
  onUnlockBtnClick: ((lock: WareLock) => void) | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('unlock_btn', () => this.onUnlockBtnClick?.(this));
  }

  /** The currency of the price; undefined if the slot can't be bought. */
  get unlockType(): ResourceType | undefined {
    return CURRENCIES[this.row?.unlockType ?? 0];
  }

  get unlockCost(): number {
    return this.row?.unlockprice ?? 0;
  }

  updateView(): void {
    const icon = this.getComponentWithName('prop_icon', Sprite);
    if (icon) icon.spriteFrame = this.parentView?.getSpriteFrameWithName(`res_${this.unlockType}`);
    this.setText('cost', this.unlockCost);
  }

  showView(pop = false): void {
    this.stopAnim();
    this.show();
    if (!pop) return;
    this.boundNode.scale = HIDDEN_SCALE;
    tween(this.boundNode).to(ANIMATION_SECONDS, { scale: 1 }, { easing: 'backOut' }).start();
  }

  /** Hides the price with an animation. Calls `done` at the end, even if the animation was interrupted. */
  hideView(done?: () => void): void {
    this.stopAnim();
    const hideAnimation = tween(this.boundNode)
      .to(ANIMATION_SECONDS, { scale: HIDDEN_SCALE }, { easing: 'backIn' })
      .finished();
    void hideAnimation.then((end) => {
      if (end === 'finished') this.hide();
      done?.();
    });
  }

  stopAnim(): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    this.boundNode.scale = 1;
  }

  /** World coordinates of the button with the price. */
  getButtonPoint(): Point {
    return this.getNodeWithName('unlock_btn')?.worldPosition ?? ZERO;
  }

  private get row(): WarehouseModel | undefined {
    return WarehouseModel.getModelById(this.wareId);
  }
}
