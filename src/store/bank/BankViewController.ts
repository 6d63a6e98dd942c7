import { goToBoard } from '#activity/kit/board/goToBoard';
import { isInBoard, isInRoom } from '#activity/playerLocation';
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
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { make } from '#schema/codec';
import { type BankData, EnPayPointType, EnRewardType as Kind, type RewardItem, RewardItemSchema } from '#schema/pb';
import { statusBar } from '#shell/status/StatusBarViewController';
import type { BankController } from './BankController';
import type { BankView } from './BankView';

/** Why the window opens. The numbers are used in reports. */
export enum BankTriggerType {
  NONE = 0,
  /** The player tapped the entrance beside the room. */
  MAIN = 1,
  /** The window opened automatically after the start of the game. */
  LOGIN = 2,
  /** An order was completed while the piggy bank was already full. */
  LIMIT = 3,
  /** An order was completed, and the piggy bank is not full yet. */
  CAN_BUY = 4,
  /** The player tapped the strip at the left edge of the screen. */
  BOARD = 5,
  /** The player has claimed the diamonds of a bought pig. */
  AFTER_REWARD = 6,
  /** An order has filled the piggy bank. */
  LIMIT_FIRST = 7,
  /** The player tapped the piggy bank in the order bar. */
  TASK = 8,
}

export interface BankOpening {
  readonly triggerType: BankTriggerType;
  readonly afterReward?: boolean;
}

/**
 * If one of these triggers opens the window, the board or room behind it stays animated. Otherwise, the background is a
 * still picture.
 */
const WITHOUT_SNAPSHOT = [BankTriggerType.CAN_BUY, BankTriggerType.LIMIT, BankTriggerType.LIMIT_FIRST];
/** `autoShow` applies no daily limit to these triggers. */
const UNLIMITED_TRIGGERS = [BankTriggerType.CAN_BUY, BankTriggerType.LIMIT_FIRST];
const SHOWN_TODAY_KEY = 'bank_day_auto_show_count';
const ANIMATED_RESOURCES = [ResourceType.Coin, ResourceType.Power, ResourceType.Diamond];

/** Opens the window of the piggy bank, starts the purchase and grants the diamonds. */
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
    if (options) options.showSnapshot = !WITHOUT_SNAPSHOT.includes(this.triggerType);
  }

  tryAutoShowView(trigger: BankTriggerType): void {
    runAfterMove(() => this.autoShow(trigger));
  }

  private autoShow(trigger: BankTriggerType): void {
    const isCounted = !UNLIMITED_TRIGGERS.includes(trigger);
    if (isCounted && this.getDayAutoShowCount() >= packNumber('bankWindowsADay')) return;
    // If another window has opened automatically a short time ago, this one does not open. A later order can open it.
    if (trigger === BankTriggerType.CAN_BUY && hasShownAutomaticWindow()) return;
    if (!this.canShow || !this.canOpenAutomatically()) return;
    recordAutomaticWindow();
    if (isCounted) this.addDayAutoShowCount();
    this.displayView({ triggerType: trigger });
  }

  /** Starts the purchase of the piggy bank. Returns true if the player has paid. */
  pay({ configData, value = 0 }: BankData): Promise<boolean> {
    const { id = '', price = 0 } = configData ?? {};
    const rewards = [make(RewardItemSchema, { type: Kind.REWARD_TYPE_DIAMOND, amount: value })];
    const [name, title] = [`存钱罐${price}档位`, windowTitleOf(this.view)];
    return buy({ point: EnPayPointType.PIGGY_BANK, id, price, name, title, count: value, rewards });
  }

  /** Grants the diamonds of a broken pig, and closes the window. It can open again to offer the next piggy bank. */
  takeBankReward(reward: RewardItem | undefined): void {
    const isGranted = reward !== undefined && this.rules?.takeBankReward(reward);
    this.hideView();
    if (!isGranted) return;
    const offerNextBank = () => {
      if (!this.canShow || !this.canOpenAutomatically()) return;
      this.displayView({ afterReward: true, triggerType: BankTriggerType.AFTER_REWARD });
    };
    this.playAddResAnimation(reward, () => runAfterMove(offerNextBank));
  }

  /**
   * Moves icons of coins, energy or diamonds from the centre of the screen to their counter, and then calls `done`. For
   * other rewards, does nothing and never calls `done`.
   */
  playAddResAnimation({ type }: RewardItem, done: () => void): void {
    const resourceType = FunctionsUtils.rewardTypeToResType(type);
    if (resourceType === null || !ANIMATED_RESOURCES.includes(resourceType)) return;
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
    PrefUtils.setInt(SHOWN_TODAY_KEY, this.getDayAutoShowCount() + 1);
  }

  getDayAutoShowCount(): number {
    return PrefUtils.getInt(SHOWN_TODAY_KEY);
  }

  clearDayAutoShowCount(): void {
    PrefUtils.setInt(SHOWN_TODAY_KEY, 0);
  }

  jumpToBoard(): void {
    goToBoard('here');
  }

  private get rules(): BankController | undefined {
    return Entry.getController('BankController');
  }

  /** True if the window may open automatically on the current page. */
  private canOpenAutomatically(): boolean {
    return !this.viewManager?.isShowing(this) && (isInRoom() || isInBoard()) && canOpenWindowNow();
  }
}
