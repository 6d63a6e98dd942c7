import { countDown } from '#activity/kit/countDown';
import { goToBoard } from '#activity/kit/goToBoard';
import { HotsellModel } from '#config/generated/models';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { blockInput } from '#framework/views/blockInput';
import { showAndWait } from '#framework/views/showAndWait';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { PassCardViewTriggerType, PassReward, TrackName } from '../PassReward';
import { DiamondUnlockEvent } from '../PassSales';
import { climb } from './climb';
import { PassList } from './PassList';

/** After these other levels, gifts or buttons may show. */
const CHANGES = [EventName.GET_SINGLE_REWARD_PASS, EventName.UP_PASSCARD_RES, EventName.ACTIVITY_OPEN_STATUS_CHANGE];

/** The heads over the paid tracks. */
const HEADS = [
  { track: PassReward.Middle, button: 'middle_pay_btn', price: 'middle_layout', paid: 'middle_paied_label' },
  { track: PassReward.High, button: 'pay_btn', price: 'high_layout', paid: 'paied_label' },
] as const;

/**
 * The screen of a pass: where the player stands, the list of levels, the paid tracks. It opens by itself after a new
 * level, climbs there and claims everything. Nothing that it shows decides anything: it may close at any moment.
 */
export abstract class BasePassCardView extends BaseView<'remote/-passCard/-mainPassCard/passCard/Prefab/main_pass_card_view'> {
  private list: PassList | undefined;
  /** The level that the list has yet to climb to, or -1. */
  private newLevel = -1;

  viewPrefabDirectory(): string {
    return this.rules.pass.folder;
  }

  override onInit(): void {
    const { rules } = this;
    this.list = new PassList(this, rules);
    for (const { track, button } of HEADS) {
      this.addClickEventListenerByName(button, () => void this.buy(rules.getPaiIdByType(track)));
    }
    this.addClickEventListenerByName('getAllBtn', () => void this.claimAll());
    this.addClickEventListenerByName('collectBtn', () => this.clickCollectBtn());
    this.addClickEventListenerByName('icon_rule', () => pageNamed(rules.pass.rules)?.showView());
    this.addClickEventListenerByName('rank$Button', () => pageNamed(rules.pass.ranking)?.showView());
    this.setNodeActive('rank$Button', rules.canPlay && pageNamed(rules.pass.ranking) !== undefined);
    for (const event of CHANGES) this.addEventListener(event, () => this.refresh());
    this.addEventListener(DiamondUnlockEvent, () => this.onMoreToClaim());
    countDown(this, rules.activity);
    this.setText('title_label', rules.activity?.activityName ?? '');
    this.pulse();
  }

  /** `hasNewLevel`: it opens by itself, to show what was reached. */
  override onOpen(hasNewLevel = false): void {
    const { rules, list } = this;
    const { POP, CLICK } = PassCardViewTriggerType;
    rules.trackPbEvent(TrackName.BpOpen, { trigger_type: hasNewLevel ? POP : CLICK });
    rules.passCardUpLevel();
    this.newLevel = hasNewLevel ? rules.getMaxUnGetedIndex() : -1;
    this.refresh();
    void list?.scrollTo(this.newLevel > 0 ? this.newLevel - 1 : rules.getUnGetedIndex());
  }

  override onOpenAnimationComplete(): void {
    this.welcome().catch((error: unknown) => Logger.error(`${this.viewClassName} could not show what is new.`, error));
  }

  override onClose(): void {
    this.rules.refreshRedDot();
  }

  refresh(): void {
    const { rules } = this;
    const hasClaims = rules.isHasUnGeted() && this.newLevel < 0;
    this.list?.refresh(this.newLevel > 0 ? this.newLevel : rules.reached);
    this.setNodeActive('getAllBtn', hasClaims);
    this.setNodeActive('claims', hasClaims);
    this.setNodeActive('collectBtn', !hasClaims && this.newLevel < 0 && rules.isOpen);
    this.refreshHeads();
    this.refreshProgress();
  }

  /** Where more is to be earned. */
  protected clickCollectBtn(): void {
    this.rules.hideView(goToBoard);
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
  }

  private get rules(): BasePassCardViewController {
    return this.viewController as BasePassCardViewController;
  }

  /** Level, points, and the next gift: what comes next is the most important word here. */
  private refreshProgress(): void {
    const { rules } = this;
    const { progress, currentExp, needExp } = rules.passCardDisplayData;
    const next = rules.isOpen ? rules.showModels[rules.reached] : undefined;
    const bar = this.getComponentWithName('progress', ProgressBar);
    if (bar) bar.progress = progress;
    this.setText('level_label', rules.reached);
    this.setText('exp_label', rules.getCardHasValue());
    this.setText('goal_label', goalOf(rules.isOpen, needExp - currentExp, next && rules.reached + 1, rules.pass.unit));
    const [gift] = next ? rules.rewardsOf(next, PassReward.Normal) : [];
    this.setNodeActive('next_gift', gift !== undefined);
    RewardManager.showReward(this.getComponentWithName('next_icon', Sprite), gift);
    this.setText('next_amount', gift && gift.amount > 1 ? `×${gift.amount}` : '');
  }

  private refreshHeads(): void {
    const { rules } = this;
    for (const { track, button, price, paid } of HEADS) {
      const payId = rules.getPaiIdByType(track);
      const isOwned = rules.getUnlockStateByType(track);
      this.setNodeActive(price, !isOwned);
      this.setNodeActive(paid, isOwned);
      const head = this.getComponentWithName(button, Button);
      if (head) head.interactable = rules.canBuy(payId);
      const label = this.getNodeWithName(price)?.child('price')?.getComponent(Label);
      if (label) label.text = `¥${HotsellModel.getModelById(payId)?.price ?? ''}`;
    }
  }

  private async welcome(): Promise<void> {
    const { rules, list, newLevel } = this;
    if (!list) return;
    if (newLevel > 0) {
      await showAndWait(Entry.getController('PassCardUpgradeViewController'), newLevel + 1);
      if (!this.isActive()) return;
      await blockInput(() => climb(list, newLevel));
    } else if (rules.firstOpen) {
      rules.firstOpen = false;
      await blockInput(() => list.tour());
    }
    this.newLevel = -1;
    if (!this.isActive()) return;
    this.refresh();
    if (newLevel > 0) await this.claimAll();
    this.openCongratsView();
  }

  private async claimAll(): Promise<void> {
    try {
      await this.rules.getAllRewards();
    } catch (error) {
      Logger.warn('The rewards of the pass could not be claimed; they wait.', error);
    }
  }

  private async buy(payId: string): Promise<void> {
    const isPaid = this.rules.buyPassCard(payId);
    this.refreshHeads();
    await isPaid;
    if (this.isValid()) this.refreshHeads();
  }

  /** A track or a level was bought. */
  private onMoreToClaim(): void {
    this.refresh();
    void this.list?.scrollTo(this.rules.getUnGetedIndex(), 0.3);
    this.openCongratsView();
  }

  private openCongratsView(): void {
    const { rules } = this;
    if (!rules.unLockMaxLevel) return;
    rules.unLockMaxLevel = false;
    Entry.getController('CongratsViewController')?.showView();
  }

  private pulse(): void {
    const button = this.getNodeWithName('getAllBtn');
    if (!button) return;
    const easing = { easing: 'sineInOut' } as const;
    tween(button).to(0.5, { scale: 1.1 }, easing).to(0.66, { scale: 1 }, easing).repeatForever().start();
  }
}

const pageNamed = (name: string | undefined): BaseViewController | undefined =>
  name ? Entry.getControllerByName(name, BaseViewController) : undefined;

function goalOf(isOpen: boolean, missing: number, level: number | undefined, unit: string): string {
  if (!isOpen) return '已经结束，礼物记得领完';
  return level === undefined ? '全部升满啦' : `再得 ${missing} ${unit}，升到 ${level} 级`;
}
