/*
 * Shows the goods at the front of the chain and animates what a purchase has already changed in
 * the save. The controller sends UP_LITTLE_SHOP, and `animatePurchase` then plays the points, the
 * movement of the chain and the step reward one after the other while input is blocked. `cells`
 * stays in path order, so index 0 is the cell of the goods that can be taken, and the removed cell
 * is used again at the end. The window may close during a wait, so the steps check `isValid`
 * before they go on.
 */
import { amountText } from '#common/rewards/amountText';
import { UnlimitedGiftModel } from '#config/generated/models';
import type { SpriteFrame } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { playSound } from '#framework/sound/playSound';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { SDKManager } from '#platform/SDKManager';
import { RewardManager } from '#shell/rewards/RewardManager';
import { LittleShopViewController } from './LittleShopViewController';
import { arrowPosition, CELL, cellPosition } from './path';
import { ShopItem } from './ShopItem';

const CELL_COUNT = LittleShopViewController.MAX_SHOW_ITEM_COUNT;
const ARROW_SIZE = 46;
const POINT_SIZE = 40;
/** Maximum number of point icons in one animation. More icons would take too long. */
const MAX_POINT_ICONS = 12;
const OVERSHOOT = 10;

/** The window of the little shop: six goods on a winding path, and possibly a progress bar with rewards for points. */
@registerClass('LittleShopView')
export class LittleShopView extends BaseView<'remote/-views/-littleshop/prefab/little_shop_view'> {
  /**
   * Ordered by position on the path. Until `moveChain` has run, the cells can lag behind `goods`,
   * which already comes from the changed save.
   */
  private cells: readonly ShopItem[] = [];
  /**
   * Index of the reward step that the progress bar shows. The save may already contain a later step, because it changes
   * before the animation.
   */
  private level = 0;

  override onInit(): void {
    const { shop } = this;
    this.showArt();
    this.cells = this.goods.flatMap((goods, index) => this.makeCell(goods, index) ?? []);
    this.setNodeActive('points_area', shop.isUserBelongCondition());
    this.setNodeActive('hint', !shop.isUserBelongCondition());
    // The new cells already show the current chain. If the flag stayed set, a later purchase that
    // changes only the points would move the chain as well.
    if (shop.shopData) shop.shopData.refreshPage = false;
    this.showLadder();
    this.addEventListener(EventName.UP_LITTLE_SHOP, (taken) => void this.animatePurchase(taken));
    this.loopCall(1, 1, () => this.showTime());
  }

  override onOpen(): void {
    trackEvent('unlimitedstore_open');
    this.showTime();
    void SDKManager.Pay.orders.check();
  }

  /**
   * A reward may still be waiting from before the window opened. It is already granted, so it only
   * needs to be shown.
   */
  override onOpenAnimationComplete(): void {
    if (this.shop.hasStepReward) this.shop.showStepReward();
  }

  override onClose(): void {
    void SDKManager.Pay.orders.check();
  }

  private get shop(): LittleShopViewController {
    return this.viewController as LittleShopViewController;
  }

  /**
   * Looks up the goods again at each access. An id without a row gives undefined but keeps its
   * place, so the indexes still match the path.
   */
  private get goods(): readonly (UnlimitedGiftModel | undefined)[] {
    return this.shop.getShowRreards().map((id) => UnlimitedGiftModel.getModelById(id));
  }

  /**
   * Without the template there is no cell, and `onInit` leaves the gap out of `cells`.
   */
  private makeCell(goods: UnlimitedGiftModel | undefined, index: number): ShopItem | undefined {
    const template = this.getPrefabWithName('shop_item');
    if (!template) return undefined;
    const node = instantiate(template);
    node.position = cellPosition(index);
    this.getNodeWithName('items')?.addChild(node);
    const cell = new ShopItem(this, node, this.shop);
    cell.upUI(goods, index);
    return cell;
  }

  private showArt(): void {
    const { spriteResource: atlas, figure } = this.shop;
    const stall = this.getComponentWithName('bg_spine', Skeleton);
    if (stall) stall.data = figure;
    stall?.setAnimation('Idle', true);
    const path = this.getComponentWithName('pipe', Sprite);
    if (path) path.spriteFrame = atlas?.getSpriteFrame('pipe');
    // One arrow stands between two neighbouring cells, so six cells need five arrows.
    for (let index = 0; index < CELL_COUNT - 1; index++) {
      const { angle, ...at } = arrowPosition(index);
      const arrow = pictureOf(atlas?.getSpriteFrame('arrow'), ARROW_SIZE);
      arrow.position = at;
      arrow.angle = angle;
      this.getNodeWithName('arrows')?.addChild(arrow);
    }
  }

  private showTime(): void {
    const { activity } = this.shop;
    // The event can end while the window is open. The window then closes, and the label gets a
    // time of 0.
    if (!activity) this.viewController?.hideView();
    this.setText('time_label', TickManager.formatTime(activity?.intervalToClose() ?? 0));
  }

  private showLadder(): void {
    // From here on, the bar shows the step in the save, so this must run only after the old step
    // has been animated.
    this.level = this.shop.shopData?.pointLevels ?? 0;
    const { low, high, current } = this.shop.getProgressData(this.level);
    const bar = this.getComponentWithName('progress', ProgressBar);
    // With low 100, high 250 and current 160, the bar stands at 60 / 150 = 0.4 and the labels get
    // 60 and "/150".
    if (bar) bar.progress = (current - low) / (high - low);
    this.setText('exp_label', current - low);
    this.setText('max_label', `/${high - low}`);
    const [reward] = this.shop.getPointReward();
    RewardManager.showReward(this.getComponentWithName('reward_icon', Sprite), reward);
    this.setText('reward_value', amountText(reward));
  }

  /** Animates a purchase. The save already contains all changes, so the animation can be interrupted. */
  private async animatePurchase({ points }: UnlimitedGiftModel): Promise<void> {
    const { shop } = this;
    const { shopData } = shop;
    // The flag is read and cleared before the first wait, so a purchase during the animation can
    // set it again. It is false if a paid order was for goods that were no longer first; then only
    // the points are animated.
    const hasMoved = shopData?.refreshPage ?? false;
    if (shopData) shopData.refreshPage = false;
    await blockInput(async () => {
      // Must come before `moveChain`, because the icons start at the first cell, which belongs to
      // the bought goods only until then.
      if (shop.isUserBelongCondition()) await this.countPoints(points);
      if (hasMoved && this.isValid()) await this.moveChain();
      if (shop.hasStepReward && this.isValid()) await this.animateStepReward();
    });
    // Runs even if the window has closed, so that a granted reward is still shown. Only the update
    // of the bar needs a valid window.
    shop.showStepReward(() => this.isValid() && this.showLadder());
  }

  private async countPoints(points: number): Promise<void> {
    const [from, to] = [this.cells[0]?.pointsIcon, this.getNodeWithName('icon')];
    if (from && to) {
      // 5 points give 5 icons, 30 points give 12. Each starts 0.05 s after the one before, so the
      // twelfth starts after 0.55 s.
      const flights = Array.from({ length: Math.min(points, MAX_POINT_ICONS) }, (_, i) =>
        this.fly(this.shop.spriteResource?.getSpriteFrame('icon'), from, to, i * 0.05),
      );
      await Promise.all(flights);
    }
    // Uses the step on show, although the save may already be in the next one. The bar therefore
    // moves within its old limits first.
    const { low, high, current } = this.shop.getProgressData(this.level);
    const [bar, label] = [
      this.getComponentWithName('progress', ProgressBar),
      this.getComponentWithName('exp_label', Label),
    ];
    playSound(AudioPath.PB_PROGRESS);
    if (label) TweenUtils.labelRollAnimation({ label, endValue: current - low }, 0.5);
    if (bar)
      await tween(bar)
        .to(0.5, { progress: (current - low) / (high - low) })
        .start()
        .finished();
  }

  private async fly(frame: SpriteFrame | undefined, from: Node, to: Node, delay: number): Promise<void> {
    const icon = pictureOf(frame, POINT_SIZE);
    // The two nodes can have different parents, so both positions are converted to the coordinates
    // of the window, which becomes the parent of the icon.
    const [start, end] = [this.boundNode.toLocal(from.worldPosition), this.boundNode.toLocal(to.worldPosition)];
    icon.position = start;
    this.boundNode.addChild(icon);
    // Bends the flight to the left and above both ends. From (0, -200) to (200, 300), the control
    // point is (-20, 360).
    const control: Point = { x: (start.x + end.x) / 2 - 120, y: Math.max(start.y, end.y) + 60 };
    await tween(icon)
      .delay(delay)
      .sequence(TweenUtils.bezierTo(icon, 0.8, start, control, end))
      .start()
      .finished();
    // The icon may already have been destroyed together with the window.
    if (icon.isValid) icon.destroy();
  }

  /**
   * Removes the first goods and moves the others forward. The cell of the removed goods moves to the end of the path
   * and shows the next goods.
   */
  private async moveChain(): Promise<void> {
    const [first, ...others] = this.cells;
    if (!first) return;
    playSound(AudioPath.PB_BACK_MOVE);
    await tween(first.boundNode).to(0.2, { scale: 0.3 }).start().finished();
    if (!this.isValid()) return;
    // The new order is set before the cells move, because the index then gives each cell its
    // target. The former second cell gets index 0.
    this.cells = [...others, first];
    const last = cellPosition(CELL_COUNT - 1);
    // The used cell enters from half a cell to the right of the last position. `moveUp` also
    // brings its scale back from 0.3 to 1.
    first.boundNode.position = { x: last.x + CELL.width / 2, y: last.y };
    first.upUI(this.goods.at(-1), CELL_COUNT - 1);
    await Promise.all(this.cells.map((cell, index) => moveUp(cell.boundNode, index)));
    if (!this.isValid()) return;
    await this.unlock();
    if (!this.isValid()) return;
    // Only the last cell has new content so far. The others are updated after the unlocking, since
    // an earlier update could change the lock that is being animated.
    for (const [index, cell] of this.cells.entries()) cell.upUI(this.goods[index], index);
  }

  private async unlock(): Promise<void> {
    // The chain has already moved, so this is the lock of the goods that have just become first.
    const lock = this.cells[0]?.lock;
    const [unlockNode, sparks] = [this.getNodeWithName('unlock'), this.getComponentWithName('unlock', Skeleton)];
    if (!lock || !unlockNode) return;
    const start = this.boundNode.toLocal(lock.worldPosition);
    unlockNode.position = start;
    unlockNode.active = true;
    playSound(AudioPath.SFX_OPEN);
    await sparks?.play('an');
    if (!this.isValid()) return;
    unlockNode.active = false;
    // A copy of the lock falls down in the window. The real one is only hidden, because its cell
    // is used again.
    const falling = pictureOf(lock.getComponent(Sprite)?.spriteFrame, lock.width);
    lock.active = false;
    this.boundNode.addChild(falling);
    // The path bends up to the right and ends 1000 below the start.
    const [control, end] = [
      { x: start.x + 140, y: start.y + 400 },
      { x: start.x + 140, y: start.y - 1000 },
    ];
    // Runs alongside the fall and takes the same 0.733 s, so the turn and the fall end together.
    tween(falling).to(0.733, { angle: -100 }).start();
    await TweenUtils.bezierTo(falling, 0.733, start, control, end).start().finished();
    if (falling.isValid) falling.destroy();
  }

  /** Moves the reward of a completed step to the centre, before the reward window opens. */
  private async animateStepReward(): Promise<void> {
    const shown = this.getComponentWithName('reward_icon', Sprite);
    if (!shown) return;
    // Moves a copy, so the icon next to the progress bar stays in its place.
    const icon = pictureOf(shown.spriteFrame, shown.node.width);
    icon.position = this.boundNode.toLocal(shown.node.worldPosition);
    this.boundNode.addChild(icon);
    playSound(AudioPath.PB_LEVEL_UP);
    // Not awaited: the icon grows during the first 0.3 s of its 1.5 s movement.
    tween(icon).to(0.3, { scale: 2 }).start();
    await tween(icon).to(1.5, { x: 0, y: 0 }, { easing: 'sineOut' }).start().finished();
    const pulse = tween(icon).to(0.3, { scale: 2.5 }).to(0.3, { scale: 2 }).repeat(2);
    await pulse.start().finished();
    if (icon.isValid) icon.destroy();
  }
}

function pictureOf(frame: SpriteFrame | undefined, side: number): Node {
  const node = new Node('picture');
  node.size = { width: side, height: side };
  const sprite = node.addComponent(Sprite);
  // The custom mode keeps the given side length, whatever size the frame has.
  sprite.sizeMode = SpriteSize.Custom;
  sprite.spriteFrame = frame;
  return node;
}

/**
 * Moves a cell to its new position on the path. The cell first moves a little too far, then back. Cells with a higher
 * `index` start later.
 */
async function moveUp(node: Node, index: number): Promise<void> {
  const to = cellPosition(index);
  // A cell that moves from x = 300 to x = 100 first goes to 90. On an axis without movement, the
  // sign is 0, so the cell does not leave its line.
  const over = {
    x: to.x + OVERSHOOT * Math.sign(to.x - node.x),
    y: to.y + OVERSHOOT * Math.sign(to.y - node.y),
    scale: 1,
  };
  // Index 0 starts at once, index 5 after 1.15 s. The last cell therefore arrives after 1.15 + 0.4
  // + 0.267 = 1.817 s.
  const move = tween(node)
    .delay(0.23 * index)
    .to(0.4, over, { easing: 'sineOut' })
    .to(0.267, to);
  await move.start().finished();
}
