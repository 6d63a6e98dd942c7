import { EventCell } from '#activity/kit/EventCell';
import { isQuiet } from '#activity/popups/where';
import { guideManager } from '#common/guides';
import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { FrameworkEvent } from '#framework/FrameworkDefine';
import { EventName } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { Logger } from '#framework/Logger';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { UpResModel } from '#shell/status/UpResModel';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { PassStanding } from '../PassProgress';
import type { PassCell } from '../passes';

/** Points that somebody has earned for a pass; they lie in its record already. */
interface Gain extends UpResModel {
  readonly passCardId?: string;
}

/** A little is seen to be something. */
const LEAST = 0.08;
const COUNT = 1;
/** Seconds until points set out, and until they arrive. */
const START = 0.3;
const FLIGHT = 1.5;

/** A pass among the orders: points fly in, and a new level opens the pass by itself. */
export abstract class PassEntrance extends EventCell {
  protected abstract readonly cell: PassCell;
  protected abstract override get rules(): BasePassCardViewController | undefined;
  /** As it was drawn last, and how many points of it the bar shows now. */
  private shown: PassStanding | undefined;
  private points = 0;
  /** A level is to be shown as soon as nothing else speaks. */
  private hasNewLevel = false;

  protected get template(): keyof PrefabNodes {
    return this.cell.template;
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.UP_PASSCARD_RES, (gain?: Gain) => this.follow(gain));
    for (const event of [EventName.GUIDE_END, FrameworkEvent.HideView]) {
      this.addEventListener(event, () => this.delayCall(0.1, () => this.autoShowPopup()));
    }
  }

  protected openPage(): void {
    this.rules?.showView();
  }

  protected refresh(): void {
    const { rules } = this;
    if (!rules) return;
    const standing = rules.passCardDisplayData;
    this.shown = standing;
    this.points = standing.currentExp;
    const bar = this.getComponentWithName('main$ProgressBar|UITransform', ProgressBar);
    if (bar) bar.progress = shareOf(standing.progress);
    this.setText('level$Label', rules.reached);
    this.setText('progress$Label', `${standing.currentExp}/${standing.needExp}`);
  }

  private follow(gain?: Gain): void {
    const { rules } = this;
    const isOurs = gain?.passCardId !== undefined && gain.passCardId === rules?.passCardData.activityId;
    if (!isOurs || gain.isNotShowAnimation || !rules?.canPlay) {
      this.refresh();
      return;
    }
    this.take(gain).catch((error: unknown) => Logger.error('Points of a pass did not fly in.', error));
  }

  private async take(gain: Gain): Promise<void> {
    await delayPromise(START);
    const frame = await RewardManager.frame(this.cell.points);
    if (!this.isValid()) return;
    const info = { ...gain, targetWorldPoint: this.barEnd };
    Entry.getController('StatusBarViewController')?.playCustomizeResourceAmination(info, frame);
    await delayPromise(FLIGHT);
    if (this.isValid()) await this.countUp();
    if (this.isValid()) this.checkPassCardlevelUp();
  }

  /** The right end of the filled bar, in the world. */
  private get barEnd(): Point {
    const bar = this.getNodeWithName('bar$UITransform');
    return bar?.parent?.toWorld({ x: bar.x + bar.width, y: bar.y }) ?? ZERO;
  }

  /** The bar fills, at most to its end: the next level begins when the pass has shown this one. */
  private async countUp(): Promise<void> {
    const { rules, shown } = this;
    const bar = this.getComponentWithName('main$ProgressBar|UITransform', ProgressBar);
    if (!rules || !shown || !bar) return;
    const { needExp } = shown;
    const from = this.points;
    const target = Math.min(needExp, rules.getAllPassCardExp() - rules.getTargetByLevel(shown.level - 1));
    // More may have arrived meanwhile.
    engine.tweens.stopAllByTarget(bar);
    await tween(bar)
      .progress(COUNT, (ratio) => {
        this.points = from + (target - from) * ratio;
        bar.progress = shareOf(this.points / needExp);
        this.setText('progress$Label', `${Math.floor(this.points)}/${needExp}`);
      })
      .finished();
  }

  private checkPassCardlevelUp(): void {
    if (this.rules?.passCardUpLevel()) this.hasNewLevel = true;
    if (this.hasNewLevel) this.autoShowPopup();
    else this.refresh();
  }

  private autoShowPopup(): void {
    const isGuided = guideManager()?.isExecuting() || Entry.getController('TutorialViewController')?.isViewVisible;
    if (!this.hasNewLevel || isGuided || !isQuiet()) return;
    this.hasNewLevel = false;
    this.rules?.showView(true);
  }
}

const shareOf = (progress: number): number => (progress > 0 ? Math.min(1, Math.max(LEAST, progress)) : 0);
