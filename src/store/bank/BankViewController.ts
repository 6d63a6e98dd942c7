import { goToBoard } from '#activity/kit/goToBoard';
import { isInBoard, isInRoom } from '#activity/popups/where';
import {
  canOpenWindowNow,
  endIdleHints,
  hasShownAutomaticWindow,
  recordAutomaticWindow,
  runAfterMove,
} from '#board/registry/automaticWindows';
import { buy } from '#common/pay/buy';
import { windowTitleOf } from '#common/pay/windowTitleOf';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { PrefUtils } from '#framework/PrefUtils';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { make } from '#schema/codec';
import { type BankData, EnPayPointType, EnRewardType as Kind, type RewardItem, RewardItemSchema } from '#schema/pb';
import { statusBar } from '#shell/status/StatusBarViewController';
import type { BankController } from './BankController';
import type { BankView } from './BankView';

/** Why the window opens; reports know them by number. */
export enum BankTriggerType {
  NONE = 0,
  /** Its entrance beside the room. */
  MAIN = 1,
  /** The start of the game. */
  LOGIN = 2,
  /** An order, while the bank is full. */
  LIMIT = 3,
  /** An order, while it is not. */
  CAN_BUY = 4,
  /** The strip that slides in. */
  BOARD = 5,
  /** What was bought has been fetched. */
  AFTER_REWARD = 6,
  /** The order that has filled it. */
  LIMIT_FIRST = 7,
  /** Its cell among the orders. */
  TASK = 8,
}

export interface BankOpening {
  readonly triggerType: BankTriggerType;
  readonly afterReward?: boolean;
}

/** Over the living board or room, not over a picture of it. */
const OVER_PLAY = [BankTriggerType.CAN_BUY, BankTriggerType.LIMIT, BankTriggerType.LIMIT_FIRST];
/** They open whenever the screen is free, however often. */
const UNCOUNTED = [BankTriggerType.CAN_BUY, BankTriggerType.LIMIT_FIRST];
const SHOWN_TODAY = 'bank_day_auto_show_count';
const FLYING = [ResourceType.Coin, ResourceType.Power, ResourceType.Diamond];

/** The window of the piggy bank: when it opens by itself, what it sells, and how the diamonds come out. */
@registerClass('BankViewController')
export class BankViewController extends BaseViewController<BankView> {
  private triggerType = BankTriggerType.NONE;

  override onInit(): void {
    const events = Entry.getManager(EventManager);
    events?.addListener(EventName.GUIDE_BEGIN, () => this.isViewVisible && !endIdleHints() && this.hideView(), this);
    events?.addListener(EventName.BANK_BUY_SUCC, () => this.view?.isActive() && this.view.onBankBuy(), this);
  }

  get canShow(): boolean {
    return this.rules?.canShow() ?? false;
  }

  get canReward(): boolean {
    return this.rules?.canTakeReward() ?? false;
  }

  displayView(opening: BankOpening): void {
    this.triggerType = opening.triggerType;
    this.resetShowSnapshot();
    this.showView(opening);
  }

  resetShowSnapshot(): void {
    const options = this.view?.viewOptions;
    if (options) options.showSnapshot = !OVER_PLAY.includes(this.triggerType);
  }

  tryAutoShowView(trigger: BankTriggerType): void {
    runAfterMove(() => this.autoShow(trigger));
  }

  private autoShow(trigger: BankTriggerType): void {
    const isCounted = !UNCOUNTED.includes(trigger);
    if (isCounted && this.getDayAutoShowCount() >= packNumber('bankWindowsADay')) return;
    // Before it is full it only introduces itself: the next order will do as well.
    if (trigger === BankTriggerType.CAN_BUY && hasShownAutomaticWindow()) return;
    if (!this.canShow || !this.isScreenFree()) return;
    recordAutomaticWindow();
    if (isCounted) this.addDayAutoShowCount();
    this.displayView({ triggerType: trigger });
  }

  /** True when it is paid; the diamonds come by themselves, and wait in the pig. */
  pay({ configData, value = 0 }: BankData): Promise<boolean> {
    const { id = '', price = 0 } = configData ?? {};
    const rewards = [make(RewardItemSchema, { type: Kind.REWARD_TYPE_DIAMOND, amount: value })];
    const [name, title] = [`存钱罐${price}档位`, windowTitleOf(this.view)];
    return buy({ point: EnPayPointType.PIGGY_BANK, id, price, name, title, count: value, rewards });
  }

  /** The pig has given way. */
  takeBankReward(reward: RewardItem | undefined): void {
    const isTaken = reward !== undefined && this.rules?.takeBankReward(reward);
    this.hideView();
    if (!isTaken) return;
    const sellOn = () => {
      if (!this.canShow || !this.isScreenFree()) return;
      this.displayView({ afterReward: true, triggerType: BankTriggerType.AFTER_REWARD });
    };
    this.playAddResAnimation(reward, () => runAfterMove(sellOn));
  }

  /** Flies it from the middle of the screen to its counter; what has none does not fly, and `done` is not told. */
  playAddResAnimation({ type }: RewardItem, done: () => void): void {
    const resourceType = FunctionsUtils.rewardTypeToResType(type);
    if (resourceType === null || !FLYING.includes(resourceType)) return;
    statusBar()?.showResAnimation({ resourceType, addValue: 10 }, done, false);
  }

  hadAutoShow(): boolean {
    return PlayerManager.instance?.userData.activityData.bankData.autoShow ?? false;
  }

  setAutoShow(): void {
    const bank = this.rules?.userBankData;
    if (bank) bank.autoShow = true;
  }

  addDayAutoShowCount(): void {
    PrefUtils.setInt(SHOWN_TODAY, this.getDayAutoShowCount() + 1);
  }

  getDayAutoShowCount(): number {
    return PrefUtils.getInt(SHOWN_TODAY);
  }

  clearDayAutoShowCount(): void {
    PrefUtils.setInt(SHOWN_TODAY, 0);
  }

  jumpToBoard(): void {
    goToBoard('here');
  }

  private get rules(): BankController | undefined {
    return Entry.getController('BankController');
  }

  /** Room or board lie open before the player, and nobody else has a word to say. */
  private isScreenFree(): boolean {
    return !this.viewManager?.isShowing(this) && (isInRoom() || isInBoard()) && canOpenWindowNow();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    BankViewController: BankViewController;
  }
}
