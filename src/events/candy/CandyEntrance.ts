import { EventCell } from '#activity/kit/EventCell';
import { SpriteAtlas } from '#engine/assets/assets';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { followPass } from '#pass/entrance/followPass';
import type { Gain } from '#pass/entrance/Gain';
import type { CandyController } from './CandyController';
import { CandyMatchState as State } from './CandyMatchData';

/** The candy town among the orders: the jar, which catches candies, and how the match stands. */
@registerClass('CandyEntrance')
export class CandyEntrance extends EventCell {
  protected readonly template = 'remote/-candy/entrance/candy_entrance';
  /** Candies on their way into the jar. */
  private flying = 0;

  protected get rules(): CandyController | undefined {
    return Entry.getController('CandyController');
  }

  override onInit(): void {
    followPass(this, () => Entry.getController('CandyPassCardViewController'), { fly: (gain) => this.take(gain) });
    super.onInit();
    for (const event of [EventName.CANDY_NUM_CHANGE, EventName.CANDY_MATCH_STATE_CHANGE, EventName.CANDY_DATA_CAHNGE])
      this.addEventListener(event, () => this.refresh());
  }

  protected openPage(): void {
    Entry.getController('CandyViewController')?.showView();
  }

  protected refresh(): void {
    const { candies = 0, maxCandyValue = 1, isFull = false, record, town } = this.rules ?? {};
    const shown = Math.max(0, candies - this.flying);
    this.setText('score', `${shown}/${maxCandyValue}`);
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) bar.progress = shown / maxCandyValue;
    const state = record?.matchState ?? State.WAITING;
    const isMatched = state === State.MATCHING;
    const isAwaited = isFull || state === State.END;
    this.setNodeActive('icon_suger_speed', !isMatched);
    this.setNodeActive('ranking', isMatched);
    this.setNodeActive('gototown', isAwaited && state !== State.SEARCHING);
    this.setNodeActive('quering', state === State.SEARCHING);
    this.setNodeActive('matching', isMatched && !isAwaited);
    const place = this.getComponentWithName('ranking', Sprite);
    const frame = this.getAssetWithName('town', SpriteAtlas)?.getSpriteFrame(String(town?.place ?? record?.rankId));
    if (place && frame) place.spriteFrame = frame;
  }

  /** The number rises when they arrive. */
  private async take({ addValue, animationPoint }: Gain): Promise<void> {
    this.flying += addValue;
    this.refresh();
    if (animationPoint) await this.flyIn(addValue === 1 ? 'add_candy_one' : 'add_candy_tow', animationPoint);
    this.flying -= addValue;
    if (this.isValid()) this.refresh();
  }
}
