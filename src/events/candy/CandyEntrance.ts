import { EventCell } from '#activity/kit/widgets/EventCell';
import { SpriteAtlas } from '#engine/assets/assets';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { followPass } from '#pass/entrance/followPass';
import type { CandyController } from './CandyController';
import { CandyMatchState as State } from './CandyMatchData';

/** Delay before the candies start to move, so that the player sees the new item first. */
const MERGE_SECONDS = 0.3;

/**
 * The cell of the candy town in the order bar. It shows the number of candies, and during a match also the player's
 * place.
 */
@registerClass('CandyEntrance')
export class CandyEntrance extends EventCell {
  protected readonly template = 'remote/-candy/entrance/candy_entrance';
  private movingCandies = 0;
  private candyAnimation: Promise<void> | undefined;

  protected get rules(): CandyController | undefined {
    return Entry.getController('CandyController');
  }

  override onInit(): void {
    followPass(this, () => Entry.getController('CandyPassCardViewController'), {
      // The candies are also the points of the pass. So the pass waits for their animation, and needs none of its own.
      animateIcons: async () => this.candyAnimation,
    });
    super.onInit();
    this.addEventListener(EventName.CANDY_NUM_CHANGE, ({ change, point }) => {
      if (point) this.candyAnimation = this.animateCandies(change, point);
      else this.refresh();
    });
    for (const event of [EventName.CANDY_MATCH_STATE_CHANGE, EventName.CANDY_DATA_CAHNGE])
      this.addEventListener(event, () => this.refresh());
  }

  protected openPage(): void {
    Entry.getController('CandyViewController')?.showView();
  }

  protected refresh(): void {
    const { candies = 0, maxCandyValue = 1, isFull = false, record, town } = this.rules ?? {};
    const shown = Math.max(0, candies - this.movingCandies);
    this.setText('score', `${shown}/${maxCandyValue}`);
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) bar.progress = shown / maxCandyValue;
    const state = record?.matchState ?? State.WAITING;
    const isMatched = state === State.MATCHING;
    const shouldGoToTown = isFull || state === State.END;
    this.setNodeActive('icon_suger_speed', !isMatched);
    this.setNodeActive('ranking', isMatched);
    this.setNodeActive('gototown', shouldGoToTown && state !== State.SEARCHING);
    this.setNodeActive('quering', state === State.SEARCHING);
    this.setNodeActive('matching', isMatched && !shouldGoToTown);
    const place = this.getComponentWithName('ranking', Sprite);
    const frame = this.getAssetWithName('town', SpriteAtlas)?.getSpriteFrame(String(town?.place ?? record?.rankId));
    if (place && frame) place.spriteFrame = frame;
  }

  /** Animates candies to this cell. The displayed number increases when they arrive. */
  private async animateCandies(candies: number, from: Point): Promise<void> {
    this.movingCandies += candies;
    this.refresh();
    await delayPromise(MERGE_SECONDS);
    try {
      await this.animateArrival(candies === 1 ? 'add_candy_one' : 'add_candy_tow', from);
    } catch (error) {
      Logger.warn('A candy could not be shown.', error);
    }
    this.movingCandies -= candies;
    if (this.isValid()) this.refresh();
  }
}
