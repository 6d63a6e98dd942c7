import { goToBoard } from '#activity/kit/board/goToBoard';
import { countDown } from '#activity/kit/widgets/countDown';
import { amountText } from '#common/rewards/amountText';
import { HotsellModel } from '#config/generated/models';
import { Button } from '#engine/components/Button';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { setLabelText } from '#framework/views/setLabelText';
import { showAndWait } from '#framework/views/showAndWait';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { EnActivityType } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { showAlternately } from '#shell/rewards/showAlternately';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { PassCardViewTriggerType, PassReward, type Track, TrackName } from '../PassReward';
import { DiamondUnlockEvent } from '../PassSales';
import { climb } from './climb';
import { PassList } from './PassList';

/** Events after which levels, rewards or buttons may have changed. */
const UPDATE_EVENTS = [
  EventName.GET_SINGLE_REWARD_PASS,
  EventName.UP_PASSCARD_RES,
  EventName.ACTIVITY_OPEN_STATUS_CHANGE,
];

/** Prefabs whose node names this class can use. */
type Template =
  | 'remote/-passCard/-mainPassCard/passCard/Prefab/main_pass_card_view'
  | 'remote/-activity/-mainLineBp/passcard/prefab/main_line_bp_pass_card_view'
  | 'remote/-passcard/cardbattlepass/prefab/card_battlepass_view';
type Part = PrefabNodes[Template];

/** Nodes in the header of a track that is for sale. When the track is bought, `paid` is visible instead of `price`. */
export interface TrackHead {
  readonly track: Track;
  readonly button: Part;
  readonly price: Part;
  readonly paid: Part;
}

/** Names of nodes that differ between the prefabs. */
export interface PassParts {
  readonly heads: readonly TrackHead[];
  readonly claimAll: Part;
  readonly rules: Part;
}

const DEFAULT_PARTS: PassParts = {
  heads: [
    { track: PassReward.Middle, button: 'middle_pay_btn', price: 'middle_layout', paid: 'middle_paied_label' },
    { track: PassReward.High, button: 'pay_btn', price: 'high_layout', paid: 'paied_label' },
  ],
  claimAll: 'getAllBtn',
  rules: 'icon_rule',
};

/**
 * The page of a pass, with the player's progress, the list of levels, and buttons for the paid tracks.
 * If it opens for a new level, it animates the level and claims its rewards.
 */
export abstract class BasePassCardView extends BaseView<Template> {
  protected readonly parts: PassParts = DEFAULT_PARTS;
  protected list: PassList | undefined;
  /** Index of the new level that the page must still show, or -1. It is the highest level with unclaimed rewards. */
  private newLevel = -1;

  override viewPrefabDirectory(): string {
    return this.rules.look?.folder ?? '';
  }

  override onInit(): void {
    const { rules, parts } = this;
    const { ranking, rankingUntil = 'endOfPlay' } = rules.look ?? {};
    this.list = this.makeList();
    for (const { track, button } of parts.heads) {
      this.addClickEventListenerByName(button, () => void this.buy(rules.getPaiIdByType(track)));
    }
    this.addClickEventListenerByName(parts.claimAll, () => void this.claimAll());
    this.addClickEventListenerByName('collectBtn', () => this.clickCollectBtn());
    this.addClickEventListenerByName(parts.rules, () => pageNamed(rules.look?.helpWindow)?.showView());
    this.addClickEventListenerByName('rank$Button', () => pageNamed(ranking)?.showView());
    this.setNodeActive('rank$Button', rules.canVisit(rankingUntil) && pageNamed(ranking) !== undefined);
    for (const event of UPDATE_EVENTS) this.addEventListener(event, () => this.refresh());
    this.addEventListener(DiamondUnlockEvent, () => this.onMoreToClaim());
    countDown(this, rules);
    if (this.title) this.setText('title_label', this.title);
    pulse(this.getNodeWithName(parts.claimAll));
  }

  /** `hasNewLevel` is true if the page opens automatically to show a new level. */
  override onOpen(hasNewLevel: unknown = false): void {
    const { POP, CLICK } = PassCardViewTriggerType;
    this.showLevels(hasNewLevel ? POP : CLICK, () => hasNewLevel === true);
  }

  protected showLevels(trigger_type: number, hasNewLevel: () => boolean): void {
    const { rules, list } = this;
    rules.trackPbEvent(TrackName.BpOpen, { trigger_type });
    rules.passCardUpLevel();
    this.newLevel = hasNewLevel() ? rules.getMaxUnGetedIndex() : -1;
    this.refresh();
    void list?.scrollTo(this.newLevel > 0 ? this.newLevel - 1 : rules.getUnGetedIndex());
  }

  override onOpenAnimationComplete(): void {
    this.showNews().catch((error: unknown) => Logger.error(`${this.viewClassName} can't show the new levels.`, error));
  }

  override onClose(): void {
    this.rules.refreshRedDot();
  }

  refresh(): void {
    const { rules, hasClaims } = this;
    this.list?.refresh(this.newLevel > 0 ? this.newLevel : rules.reachedLevels);
    this.setNodeActive(this.parts.claimAll, hasClaims);
    this.setNodeActive('claims', hasClaims);
    this.setNodeActive('collectBtn', !hasClaims && this.newLevel < 0 && rules.isOpen);
    this.refreshHeads();
    this.refreshProgress();
  }

  /** Title of the page. undefined if the prefab already contains the title. */
  protected get title(): string | undefined {
    const { activity } = this.rules;
    return activity?.type === EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD ? activity.activityName : undefined;
  }

  /**
   * True if there are rewards to claim. False while a new level is animated, because the page claims its rewards itself
   * afterwards.
   */
  protected get hasClaims(): boolean {
    return this.rules.isHasUnGeted() && this.newLevel < 0;
  }

  /** Opens the page where the player can earn more points. */
  protected clickCollectBtn(): void {
    this.rules.hideView(this.rules.look?.openPlayPage ?? (() => goToBoard('here')));
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
  }

  protected makeList(): PassList {
    return new PassList(this, this.rules);
  }

  protected get rules(): BasePassCardViewController {
    return this.viewController as BasePassCardViewController;
  }

  /** Shows the level, the points and the next reward. */
  private refreshProgress(): void {
    const { rules } = this;
    const { progress, currentExp, needExp } = rules.passCardDisplayData;
    const next = rules.isOpen ? rules.showModels[rules.reachedLevels] : undefined;
    const bar = this.getComponentWithName('progress', ProgressBar);
    if (bar) bar.progress = progress;
    this.setText('level_label', rules.shownLevel);
    this.setText('exp_label', rules.getCardHasValue());
    const goal = next
      ? i18nManager.getLabel('pass_to_next_gift', [needExp - currentExp, rules.pass.unit])
      : i18nManager.getLabel('pass_full');
    this.setText('goal_label', rules.isOpen ? goal : i18nManager.getLabel('pass_over'));
    const rewards = next ? rules.rewardsOf(next, PassReward.Normal) : [];
    this.setNodeActive('next_gift', rewards.length > 0);
    const picture = this.getComponentWithName('next_icon', Sprite);
    showAlternately(picture, rewards, (gift) => {
      RewardManager.showReward(picture, gift);
      this.setText('next_amount', amountText(gift));
    });
  }

  private refreshHeads(): void {
    const { rules } = this;
    for (const { track, button, price, paid } of this.parts.heads) {
      const payId = rules.getPaiIdByType(track);
      const isOwned = rules.getUnlockStateByType(track);
      this.setNodeActive(price, !isOwned);
      this.setNodeActive(paid, isOwned);
      const head = this.getComponentWithName(button, Button);
      if (head) head.interactable = rules.canBuy(payId);
      setLabelText(this.getNodeWithName(price)?.find('price'), `￥${HotsellModel.getModelById(payId)?.price ?? ''}`);
    }
  }

  /** Shows a new level, or all levels if the page opens for the first time. */
  protected async showNews(): Promise<void> {
    const { rules, list, newLevel } = this;
    if (!list) return;
    if (newLevel > 0) {
      await this.announceLevel(newLevel + 1);
      if (!this.isActive()) return;
      await climb(list, newLevel);
    } else if (newLevel < 0 && rules.firstOpen) await this.showAllLevels(list);
    this.newLevel = -1;
    if (!this.isActive()) return;
    this.refresh();
    if (newLevel >= 0) await this.claimAll();
    this.openCongratsView();
  }

  protected async announceLevel(level: number): Promise<void> {
    await showAndWait(Entry.getController('PassCardUpgradeViewController'), level);
  }

  protected async showAllLevels(list: PassList): Promise<void> {
    this.rules.firstOpen = false;
    await list.scrollThroughLevels();
  }

  protected async claimAll(): Promise<void> {
    try {
      await this.rules.getAllRewards();
    } catch (error) {
      Logger.warn("Can't claim the rewards of the pass. They stay unclaimed.", error);
    }
  }

  private async buy(payId: string): Promise<void> {
    const isPaid = this.rules.buyPassCard(payId);
    this.refreshHeads();
    await isPaid;
    if (this.isValid()) this.refreshHeads();
  }

  /** Called when a bought track or level was unlocked. */
  protected onMoreToClaim(): void {
    const { rules, list } = this;
    const isLevel = list !== undefined && rules.reachedLevels > list.reached;
    this.refresh();
    void list?.scrollTo(isLevel ? rules.getMaxUnGetedIndex() : rules.getUnGetedIndex(), 0.3);
    this.openCongratsView();
  }

  private openCongratsView(): void {
    const { rules } = this;
    if (!rules.unLockMaxLevel) return;
    rules.unLockMaxLevel = false;
    Entry.getController('CongratsViewController')?.showView();
  }
}

const pageNamed = (name: string | undefined): BaseViewController | undefined =>
  name ? Entry.getControllerByName(name, BaseViewController) : undefined;

/** Enlarges and shrinks a button repeatedly, to invite a tap. */
export function pulse(button: Node | undefined): void {
  if (!button) return;
  const easing = { easing: 'sineInOut' } as const;
  tween(button).to(0.5, { scale: 1.1 }, easing).to(0.66, { scale: 1 }, easing).repeatForever().start();
}
