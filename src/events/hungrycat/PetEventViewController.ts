import { isQuiet } from '#activity/popups/where';
import { canOpenWindowNow, isMoving } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { guideManager } from '#common/guides';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { TaskType } from '#data/TaskType';
import { unsentPlay } from '#data/unsentPlay';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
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
  /** Seconds that it needs to cross the screen. */
  readonly duration: number;
  /** Points for a tap. */
  readonly baseScore: number;
}

const EVERY = 60;
/** Seconds: no van comes so shortly before the end of play, or of an order. */
const LAST = 300;
const ORDER_ENDS = 180;

const rules = () => Entry.getController('PetPassCardController');

/** Sends a van full of fish over the board now and then, when the pool can pay for it, and books what the player taps out of it. */
@viewController('PetEventViewController')
export class PetEventViewController extends BaseViewController<PetEventView> {
  private lastEnd = 0;
  private check = 0;
  private entering = 0;

  override onGameStart(): void {
    const events = Entry.getManager(EventManager);
    this.tryLoopCheck();
    this.entering = BoardController.registerEnterBoardEvent(() => this.checkSoon());
    for (const change of [EventName.UP_LEVEL, EventName.ACTIVITY_OPEN_STATUS_CHANGE]) {
      events?.addListener(change, () => this.tryLoopCheck(), this);
    }
  }

  override onDestroy(): void {
    this.stopLoopCheck();
    BoardController.unregisterEnterBoardEvent(this.entering);
  }

  /** Looks every minute while the event can be played. */
  tryLoopCheck(): void {
    this.stopLoopCheck();
    if (!rules()?.isPlayable) return;
    this.check = Entry.getManager(TimerManager)?.loopCall(0, EVERY, () => this.checkEventShow()) ?? 0;
  }

  stopLoopCheck(): void {
    Entry.getManager(TimerManager)?.cancel(this.check);
  }

  checkEventShow(): void {
    if (!this.isDue) return;
    // It must not come under a finger that drags something.
    if (isMoving()) this.checkSoon();
    else if (canOpenWindowNow()) this.showViewWithCarType(this.drawCar());
  }

  /** The board has only just come, or a hand is busy. */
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

  /** What a tap has brought is the cat's at once, whatever becomes of the van. */
  book(points: number): void {
    unsentPlay.recordAction();
    rules()?.pool.spend(points);
    Entry.getController('PetPassCardViewController')?.addPoints(points);
  }

  /** The van is gone. */
  end(score: number, type: CarType): void {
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
    if ((event.activity?.endOpenTime ?? 0) - now <= LAST || board === undefined) return false;
    if (!BoardController.inTabBoardView() || !isQuiet() || this.isViewVisible) return false;
    if ((PlayerManager.instance?.userResData.getResourceByType(ResourceType.Power) ?? 0) <= 0) return false;
    const canPay = event.ordersOn(board).length > 0 && event.pool.points >= packNumber('vanPool');
    return canPay && now - this.lastEnd >= pause && !this.isOrderFirst(now);
  }

  /** An order of the cat ends soon, or is to be introduced. */
  private isOrderFirst(now: number): boolean {
    const orders = Entry.getManager('TaskManager')?.getTaskHandler(TaskType.PetLimitTask);
    if (!(orders instanceof PetLimitTaskHandler)) return false;
    const { endTime } = orders;
    if (endTime > 0 && endTime - now <= ORDER_ENDS) return true;
    return orders.canTakeTask() && guideManager()?.isCheckerSatisfied('PetTaskChecker') === true;
  }

  private drawCar(): CarType {
    const isRich = (rules()?.pool.points ?? 0) >= packNumber('splendidVanPool');
    return isRich && Math.random() >= 0.5 ? CarType.SPLENDID : CarType.NORMAL;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PetEventViewController: PetEventViewController;
  }
}
