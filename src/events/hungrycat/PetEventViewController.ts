import { isScreenClear } from '#activity/playerLocation';
import { canOpenWindowNow, isMoving } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { guideManager } from '#common/guides';
import { packNumber } from '#config/packNumber';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { viewController } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { PetEventView } from './PetEventView';
import { PetLimitTaskHandler } from './PetLimitTaskHandler';

export enum CarType {
  NONE = 0,
  NORMAL = 1,
  SPLENDID = 2,
}

export interface CarData {
  readonly type: CarType;
  /** Seconds that the van needs to cross the screen. */
  readonly duration: number;
  /** Points for each tap. */
  readonly baseScore: number;
}

const CHECK_INTERVAL_SECONDS = 60;
/** No van appears shortly before the end of play, or shortly before an order of the cat ends. */
const MIN_SECONDS_TO_EVENT_END = 300;
const MIN_SECONDS_TO_ORDER_END = 180;

const rules = () => Entry.getController('PetPassCardController');

/**
 * Opens the view with the van from time to time while the player is at the board. Adds the points of taps to the cat's
 * pass.
 */
@viewController('PetEventViewController')
export class PetEventViewController extends BaseViewController<PetEventView> {
  private lastEnd = 0;
  private checkTimer = 0;
  private boardListener = 0;

  override onGameStart(): void {
    const events = Entry.getManager(EventManager);
    this.tryLoopCheck();
    this.boardListener = BoardController.registerEnterBoardEvent(() => this.checkSoon());
    for (const change of [EventName.UP_LEVEL, EventName.ACTIVITY_OPEN_STATUS_CHANGE]) {
      events?.addListener(change, () => this.tryLoopCheck(), this);
    }
  }

  override onDestroy(): void {
    this.stopLoopCheck();
    BoardController.unregisterEnterBoardEvent(this.boardListener);
  }

  /** Starts to check once a minute whether a van can appear. Stops the checks if the player cannot play the event. */
  tryLoopCheck(): void {
    this.stopLoopCheck();
    if (!rules()?.isPlayable) return;
    this.checkTimer =
      Entry.getManager(TimerManager)?.loopCall(0, CHECK_INTERVAL_SECONDS, () => this.checkEventShow()) ?? 0;
  }

  stopLoopCheck(): void {
    Entry.getManager(TimerManager)?.cancel(this.checkTimer);
  }

  checkEventShow(): void {
    if (!this.isDue) return;
    // If the player is touching the screen, the check is repeated a second later.
    if (isMoving()) this.checkSoon();
    else if (canOpenWindowNow()) this.showViewWithCarType(this.drawCar());
  }

  /** Checks after one second whether a van can appear. */
  private checkSoon(): void {
    Entry.getManager(TimerManager)?.delayCall(1, () => this.checkEventShow());
  }

  showViewWithCarType(type: CarType): void {
    this.showView(this.getCarData(type));
    trackEvent('cat_event_start', { pool_score: rules()?.pool.points ?? 0, car_type: type });
  }

  getCarData(type: CarType): CarData {
    return type === CarType.SPLENDID
      ? { type, duration: packNumber('splendidVanTime'), baseScore: packNumber('splendidVanScore') }
      : { type, duration: packNumber('vanTime'), baseScore: packNumber('vanScore') };
  }

  /** Adds the points of a tap to the pass at once, and removes them from the pool. */
  addTapPoints(points: number): void {
    unsentPlay.recordAction();
    rules()?.pool.spend(points);
    Entry.getController('PetPassCardViewController')?.addPoints(points);
  }

  /** Called when the van has left the screen or its view was closed. */
  onVanGone(score: number, type: CarType): void {
    if (score > 0) PlayerManager.sync();
    this.lastEnd = TickManager.timestamp;
    trackEvent('cat_event_end', { pool_score: rules()?.pool.points ?? 0, car_type: type, get_num: score });
  }

  private get isDue(): boolean {
    const event = rules();
    const now = TickManager.timestamp;
    const pause = packNumber('vanPause');
    const board = BoardController.curBoardType;
    if (!event?.isPlayable || TickManager.onlineTime <= pause) return false;
    if ((event.activity?.endOpenTime ?? 0) - now <= MIN_SECONDS_TO_EVENT_END || board === undefined) return false;
    if (!BoardController.inTabBoardView() || !isScreenClear() || this.isViewVisible) return false;
    if ((PlayerManager.instance?.userResData.getResourceByType(ResourceType.Power) ?? 0) <= 0) return false;
    const canPay = event.ordersOn(board).length > 0 && event.pool.points >= packNumber('vanPool');
    return canPay && now - this.lastEnd >= pause && !this.isOrderMoreUrgent(now);
  }

  /**
   * Returns true if no van may appear because of the cat's orders: the current order ends soon, or the next one can
   * appear now and has a tutorial.
   */
  private isOrderMoreUrgent(now: number): boolean {
    const orders = Entry.getManager('TaskManager')?.getTaskHandler(TaskType.PetLimitTask);
    if (!(orders instanceof PetLimitTaskHandler)) return false;
    const { endTime } = orders;
    if (endTime > 0 && endTime - now <= MIN_SECONDS_TO_ORDER_END) return true;
    return orders.canTakeTask() && guideManager()?.isCheckerSatisfied('PetTaskChecker') === true;
  }

  private drawCar(): CarType {
    const isRich = (rules()?.pool.points ?? 0) >= packNumber('splendidVanPool');
    return isRich && Math.random() >= 0.5 ? CarType.SPLENDID : CarType.NORMAL;
  }
}
