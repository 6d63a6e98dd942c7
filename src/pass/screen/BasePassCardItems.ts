/*
 * Shows one level of a pass as a row and plays the animations for a new level. onInit creates a
 * reward cell for each track node that the prefab contains. showLevel then assigns a level to the
 * row, and resetUI derives the visible state from its index and the number of levels shown as
 * reached. The animation methods return promises, so a caller can play them one after another, and
 * they end in states that resetUI also produces.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { tween } from '#engine/Tween';
import { color } from '#framework/constants/style';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { PassReward, type Track } from '../PassReward';
import { BasePassRewardItem } from './BasePassRewardItem';

/**
 * The keys are node names in the row's prefab. A prefab without one of these nodes gets no cell
 * for that track.
 */
const TRACK_OF_CELL: Readonly<Record<string, Track>> = {
  normal: PassReward.Normal,
  middle: PassReward.Middle,
  high: PassReward.High,
};
const LIGHT_SECONDS = 0.7;
const PROGRESS_SECONDS = 1.1;
/** Scale of the current level's picture. */
const CURRENT_FLOWER_SCALE = 1.14;
const MIN_PROGRESS_FOR_LEAVES = 0.6;

/** A level in the list of a pass, with its progress and the rewards of each track. */
export class BasePassCardItems extends ChildView {
  /**
   * Counted from 0, while the label and the unlock window show index + 1.
   */
  index = 0;
  protected cells: readonly BasePassRewardItem[] = [];
  /**
   * Resting position of the light, read from the prefab before an animation moves it. The
   * animations start from it and return to it.
   */
  private lightX = 0;

  constructor(
    private readonly page: BaseView,
    protected readonly rules: BasePassCardViewController,
  ) {
    super(page);
  }

  override onInit(): void {
    this.lightX = this.getNodeWithName('light')?.x ?? 0;
    this.cells = Object.entries(TRACK_OF_CELL).flatMap(([name, track]) => {
      const node = this.getNodeWithName(name);
      if (!node) return [];
      const cell = new BasePassRewardItem(this.page, this.rules, track);
      cell.bindNode(node);
      return [cell];
    });
    this.addClickEventListenerByName('unlock_btn', () => this.offerLevel());
  }

  /**
   * Shows a level. `shownLevels` is the number of levels that look reached, without a level that must still be
   * animated.
   */
  showLevel(index: number, shownLevels: number): void {
    this.index = index;
    this.setText('level_label', index + 1);
    for (const cell of this.cells) cell.showLevel(index);
    this.resetUI(shownLevels);
  }

  resetUI(shownLevels: number): void {
    const { index, rules } = this;
    // With shownLevels = 4, the rows 0 to 3 look reached, row 3 is the current one, and row 4 is
    // still closed.
    const [isReached, isCurrent] = [index < shownLevels, index === shownLevels - 1];
    const isLast = index === rules.showModels.length - 1;
    // True while the list holds back a new level. If 5 levels are reached but 4 are shown, the
    // fifth still waits for its animation.
    const isWaiting = shownLevels < rules.reachedLevels;
    // Rows before the current one are full and later ones are empty. The current row shows the
    // real progress, but 0 while a new level waits, so that the animation can fill it from the
    // start.
    this.showProgress(isCurrent && !isWaiting ? rules.passCardDisplayData.progress : Number(isReached && !isCurrent));
    // The bar leads to the next level, so the last row has none.
    this.setNodeActive('progress', !isLast);
    this.setNodeActive('light', isCurrent);
    this.setNodeActive('doing', !isReached);
    this.setNodeActive('done', isReached);
    const flower = this.getNodeWithName('done');
    if (flower) flower.scale = isCurrent ? CURRENT_FLOWER_SCALE : 1;
    const label = this.getComponentWithName('level_label', Label);
    if (label) label.color = isReached ? color.gold9 : color.ink5;
    const hasPrice = (rules.showModels[index]?.unlockDiamond ?? 0) > 0;
    // Only the first level that isn't reached can be sold: with 3 levels reached, that is index 3.
    // It also needs a diamond price and a connection, and no new level may be waiting.
    const isForSale = hasPrice && index === rules.reachedLevels && rules.isOnline && !isWaiting;
    for (const name of ['unlock_btn', 'sell_hint']) this.setNodeActive(name, isForSale);
    if (isForSale) this.setText('price', rules.unlockPrice(index));
    for (const cell of this.cells) {
      cell.refresh();
      // Hiding comes after the refresh, so the refresh can't undo it.
      if (isWaiting) cell.tempHideAllBtn();
    }
  }

  /** Moves the light into this row from the left, or out of it to the right. */
  async setLightActive(movesIn: boolean): Promise<void> {
    const light = this.getNodeWithName('light');
    if (!light) return;
    playSound(AudioPath.PB_CROSSING);
    // With a resting position of 0 and a width of 600, the light moves in from -600 to 0, and out
    // from 0 to 600.
    const [from, to] = movesIn ? [this.lightX - light.width, this.lightX] : [this.lightX, this.lightX + light.width];
    light.active = true;
    light.x = from;
    await tween(light).to(LIGHT_SECONDS, { x: to }, { easing: 'sineIn' }).finished();
    // The row may be gone when the tween ends.
    if (!this.isValid()) return;
    light.active = movesIn;
    // After moving out, the hidden light goes back to its resting position, ready for the next
    // time it is shown.
    light.x = this.lightX;
  }

  /** Animates the progress from this level to the next. */
  async upNewCanGetProAmination(): Promise<void> {
    playSound(AudioPath.PB_PROGRESS);
    await tween(this.boundNode)
      .progress(PROGRESS_SECONDS, (ratio) => this.showProgress(ratio))
      .finished();
  }

  async flowerAmination(): Promise<void> {
    playSound(AudioPath.PB_LEVEL_UP);
    this.setNodeActive('doing', false);
    this.setNodeActive('done', true);
    const flower = this.getNodeWithName('done');
    // Ends at the scale that resetUI gives the current level, so a later refresh causes no jump.
    if (flower) await FunctionsUtils.doCheckScaleAnim(flower).to(0.15, { scale: CURRENT_FLOWER_SCALE }).finished();
  }

  async doItemsScaleAnim(): Promise<void> {
    playSound(AudioPath.PB_GET_BLINK);
    // The cells animate together, and the promise resolves when the slowest one has finished.
    await Promise.all(this.cells.map((cell) => cell.doScaleAnim()));
  }

  async showRewardAnimation(): Promise<void> {
    await Promise.all(this.cells.map((cell) => cell.showRewardAnimation()));
  }

  protected showProgress(share: number): void {
    const bar = this.getComponentWithName('progress', ProgressBar);
    if (bar) bar.progress = share;
    this.setNodeActive('leaves', share > MIN_PROGRESS_FOR_LEAVES);
  }

  private offerLevel(): void {
    const { index, rules } = this;
    Entry.getController('PassCardUnlockViewController')?.showView({
      activityType: rules.activityType,
      unlockLevel: index + 1,
      unlockPrice: rules.unlockPrice(index),
      // Uses the index from the moment of the tap. If the row shows another level by then, the
      // level that was offered is still the one unlocked.
      unlockCallback: () => rules.unlockLevel(index),
    });
  }
}
