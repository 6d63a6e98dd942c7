import { EventCell } from '#activity/kit/EventCell';
import { isQuiet } from '#activity/popups/where';
import { guideManager } from '#common/guides';
import { Entry } from '#framework/Entry';
import { FrameworkEvent } from '#framework/FrameworkDefine';
import { EventName } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { Logger } from '#framework/Logger';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { UpResModel } from '#shell/status/UpResModel';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { PassCell } from '../passes';
import { PassGauge } from './PassGauge';

/** Points that somebody has earned for a pass; they lie in its record already. */
export interface Gain extends UpResModel {
  readonly passCardId?: string;
}

/** Seconds until points set out, and until they arrive. */
const START = 0.3;
const FLIGHT = 1.5;

/** A pass among the orders: points fly in, and a new level opens the pass by itself. */
export abstract class PassEntrance extends EventCell {
  protected abstract readonly cell: PassCell;
  protected abstract override get rules(): BasePassCardViewController | undefined;
  private readonly gauge = new PassGauge(this, ({ reached }) => reached);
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
    this.gauge.refresh(this.rules);
  }

  private follow(gain?: Gain): void {
    const { rules } = this;
    const isOurs = gain?.passCardId !== undefined && gain.passCardId === rules?.passCardData.activityId;
    if (!isOurs || gain.isNotShowAnimation || !rules?.isPlayable) {
      this.refresh();
      return;
    }
    this.take(gain).catch((error: unknown) => Logger.error('Points of a pass did not fly in.', error));
  }

  private async take(gain: Gain): Promise<void> {
    await delayPromise(START);
    const frame = await RewardManager.frame(this.cell.points);
    if (!this.isValid()) return;
    const info = { ...gain, targetWorldPoint: this.gauge.barEnd };
    Entry.getController('StatusBarViewController')?.playCustomizeResourceAmination(info, frame);
    await delayPromise(FLIGHT);
    if (this.isValid()) await this.gauge.countUp(this.rules);
    if (this.isValid()) this.checkPassCardlevelUp();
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
