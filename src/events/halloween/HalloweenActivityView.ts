import { countDown } from '#activity/kit/countDown';
import { IdleHint } from '#activity/kit/IdleHint';
import { showLater } from '#activity/paidAtLeaving';
import { startGuide } from '#common/guides';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { packNumber } from '#config/packNumber';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { SpriteAtlas } from '#engine/assets/assets';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { i18nManager } from '#framework/i18nManager';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { make } from '#schema/codec';
import { RankEntrySchema } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { HalloweenActivityViewController } from './HalloweenActivityViewController';
import { type HalloweenController, prizeOf, type Settlement } from './HalloweenController';
import { HalloweenStatus } from './HalloweenData';
import { HalloweenPlayerView } from './HalloweenPlayerView';
import { PotStage } from './PotStage';
import { PrizeBoxes } from './PrizeBoxes';

/** What guides point at. */
export type PotGuide = 'pumpkins' | 'players' | 'reward' | 'gauge' | 'stock';

/** Seconds in which the word that others have come is read. */
const READING = 1.5;
/** The bar shows the first hit, too. */
const LEAST = 0.03;
const ASIDE = 120;
/** For the prize of a new place. */
const TOLD = 5;
/** Seconds between two looks at what the others do. */
const WATCHED = 10;

/**
 * The pot among its four players. What a hit and a broken pot bring lies in the save before anything of it moves, so the
 * page may close at any moment.
 */
@registerClass('HalloweenActivityView')
export class HalloweenActivityView extends BaseView<'remote/-activity/-halloween/activity/prefab/halloween_activity_view'> {
  private readonly stage = new PotStage(this);
  private readonly boxes = new PrizeBoxes(this, (place) => this.rules?.getRankRewardId(place) ?? '');
  private readonly idle = new IdleHint(
    this,
    '220022',
    () => this.canHint && startGuide('checkHalloweenViewClickPumpkinGuide'),
    packNumber('potHintAfter'),
  );
  private seats: readonly HalloweenPlayerView[] = [];
  /** A broken pot is being settled: the page shows that, whatever the rules are at. */
  isSettling = false;
  private isJoining = false;

  viewPrefabDirectory(): string {
    return 'remote/-activity/-halloween/activity/prefab';
  }

  override onInit(): void {
    this.seats = (this.getNodeWithName('players')?.children ?? []).map((node) => {
      const seat = new HalloweenPlayerView(this);
      seat.bindNode(node);
      return seat;
    });
    this.stage.onRest = () => void this.settle();
    this.boxes.begin();
    this.idle.begin();
    engine.touches.screen.on(TouchEvent.Start, () => this.idle.restartWait(), this);
    countDown(this, this.rules?.activity);
    this.loopCall(0.5, 0.5, () => this.countDots());
    this.loopCall(WATCHED, WATCHED, () => this.watch());
    // The guide that has led here may still speak.
    this.loopCall(1, 1, () => this.teach());
    this.addEventListener(EventName.UP_RES, () => this.showSticks());
    this.addEventListener(EventName.HALLOWEEN_STATUS_UPDATE, () => void this.follow());
    this.addEventListener(EventName.HALLOWEEN_REMAIN_CHANGE, () => {
      this.showMatch();
      if (!this.stage.isBusy) void this.settle();
    });
    this.addEventListener(EventName.HALLOWEEN_RANK_CHANGE, () => this.tellPlace());
    this.addClickEventListenerByName('pumpkins', () => this.clickPumpkins());
    this.addClickEventListenerByName('start_next', () => void this.startNext());
    this.addClickEventListenerByName('matching_success', () => this.setNodeActive('matching_success', false));
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('HalloweenRuleViewController')?.showView());
    this.addClickEventListenerByName('go_btn', () => this.page?.goToBoard());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    for (const [i, box] of this.boxes.nodes.entries()) {
      this.addClickEventListener(box, () => this.boxes.tell(i + 1));
    }
  }

  override onOpen(): void {
    // Somebody opens it a second time.
    if (!this.isOpening) return;
    this.isSettling = false;
    this.showAll();
  }

  override onClose(): void {
    this.stage.leave();
  }

  override onDestroy(): void {
    engine.touches.screen.offAll(this);
  }

  override onOpenAnimationComplete(): void {
    void this.settle();
    this.tellFound();
  }

  getGuideBoundingBox(place: PotGuide, index = 0): Rect | undefined {
    if (place === 'players') return this.seats[index]?.boundNode.visibleWorldBounds;
    return place === 'reward'
      ? this.boxes.nodes[0]?.visibleWorldBounds
      : this.getNodeWithName(place)?.visibleWorldBounds;
  }

  clickRankReward(): void {
    this.boxes.tell(1);
  }

  hideRankReward(): void {
    this.boxes.hide();
  }

  /** A blow, by the player's finger or by that of a guide. */
  clickPumpkins(): void {
    this.idle.restartWait();
    const { rules } = this;
    if (!rules || this.isSettling || this.status !== HalloweenStatus.FIGHTING) return;
    // Its prize did not come the first time.
    if (rules.hasReward) void this.settle();
    else if (!rules.getResourceCount()) TipsManager.instance?.show('stick_not_enough');
    else if (rules.hitPumpkins()) {
      this.stage.hit();
      this.showMatch();
    }
  }

  private get page(): HalloweenActivityViewController | undefined {
    return Entry.getController('HalloweenActivityViewController');
  }

  private get rules(): HalloweenController | undefined {
    return Entry.getController('HalloweenController');
  }

  private get status(): HalloweenStatus {
    return this.rules?.halloweenStatus ?? HalloweenStatus.NONE;
  }

  private get isSearching(): boolean {
    return this.status === HalloweenStatus.MATCHING;
  }

  /** The first pot has a guide of its own until the first blow. */
  private get canHint(): boolean {
    const { rules } = this;
    const isTaught = !rules?.isGuide || (rules.halloweenData?.score ?? 0) > 0;
    return this.status === HalloweenStatus.FIGHTING && isTaught && !this.isSettling && !!rules?.getResourceCount();
  }

  private async follow(): Promise<void> {
    if (!this.isActive() || this.isSettling) return;
    if (this.status === HalloweenStatus.FIGHTING) await this.rules?.match.look();
    if (!this.isActive() || this.isSettling) return;
    this.showAll();
    this.tellFound();
  }

  private showAll(): void {
    const { status, rules } = this;
    const { isSearching } = this;
    const isFighting = status === HalloweenStatus.FIGHTING;
    const canStart = !isSearching && !isFighting && rules?.isPlayable === true;
    this.setNodeActive('waiting', isSearching);
    this.setNodeActive('gauge', isFighting);
    this.showLastHit(isFighting);
    this.setNodeActive('start_next', canStart);
    this.setNodeActive('go_btn', !canStart && rules?.isPlayable === true);
    this.stage.show(rules?.getPumpkinIndex() ?? 1);
    const mini = this.getComponentWithName('mini_pumpkins', Sprite);
    if (mini) mini.spriteFrame = this.atlas?.getSpriteFrame(`icon_0${rules?.getPumpkinIndex()}`);
    this.showPrize('last_prize', rules?.pot.lastHitReward);
    this.showPrize('join_prize', rules?.pot.joinReward);
    this.showSticks();
    this.showMatch();
  }

  /** Others hit as well, and an answer to own hits may have got lost. */
  private watch(): void {
    if (this.isActive() && !this.isSettling && this.status === HalloweenStatus.FIGHTING) void this.rules?.match.look();
  }

  /** How worn the pot is, and who has done how much of it. */
  private showMatch(): void {
    const { rules } = this;
    if (!rules || this.isSettling) return;
    const { maxCount, remainCount } = rules.pot;
    // Own hits show before the server has counted them.
    const left = Math.max(0, remainCount - rules.ownUnheard);
    const worn = maxCount ? Math.min(1, (maxCount - left) / maxCount) : 0;
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    if (bar) bar.progress = worn && Math.min(1, worn + LEAST);
    this.setText(
      'remain_label',
      left ? i18nManager.getLabel('halloween_pot_left', [left]) : i18nManager.getLabel('halloween_pot_breaks'),
    );
    const isFighting = this.status === HalloweenStatus.FIGHTING;
    for (const [i, seat] of this.seats.entries()) {
      const player = isFighting ? rules.list[i] : undefined;
      if (player)
        seat.showPlayerInfo(player, rules.isGuide && i ? this.atlas?.getSpriteFrame(`portrait_${i}`) : undefined);
      else if (i || !this.isSearching) seat.showWaiting();
      else seat.showPlayerInfo(make(RankEntrySchema, { userId: PlayerManager.instance?.userData.userId ?? '' }));
    }
  }

  private showPrize(name: 'last_prize' | 'join_prize', bundle = ''): void {
    const [reward] = FunctionsUtils.convertConfigPropsToPbDatas(bundle);
    const cell = this.getNodeWithName(name);
    if (!reward || !cell) return;
    RewardManager.showReward(cell.child('icon')?.getComponent(Sprite), reward);
    this.setText(name === 'last_prize' ? 'last_count' : 'join_count', `x${reward.amount}`);
  }

  /** The prize of the last hit comes in from the side when the match begins. */
  private showLastHit(isFighting: boolean): void {
    const [panel, prize] = [this.getNodeWithName('last'), this.getNodeWithName('last_bg')];
    if (!panel || !prize || panel.active === isFighting) return;
    panel.active = isFighting;
    if (!isFighting) return;
    for (const node of [panel, prize]) engine.tweens.stopAllByTarget(node);
    const { x } = panel;
    panel.x = x + ASIDE;
    prize.scale = 0;
    tween(panel).to(0.5, { x }, { easing: 'quadOut' }).start();
    tween(prize)
      .delay(0.5)
      .to(0.3, { scale: 1 }, { easing: 'backOut' })
      .call(() => tween(prize).to(1, { scale: 1.05 }).to(1, { scale: 1 }).repeatForever().start())
      .start();
  }

  private showSticks(): void {
    this.setText('item_count', this.rules?.getResourceCount() ?? 0);
  }

  private tellPlace(): void {
    const { rank = 0 } = this.rules ?? {};
    if (this.isActive() && !this.isSettling && rank <= 3) this.boxes.tell(rank, TOLD);
  }

  /** Once for each match. */
  private tellFound(): void {
    const { rules } = this;
    const banner = this.getNodeWithName('matching_success');
    const cover = banner?.getComponent(Opacity);
    if (!banner || !cover || !this.isActive() || !rules?.isMatchNew || rules.hasReward) return;
    rules.setMatchSuccessTag();
    banner.active = true;
    cover.opacity = 0;
    tween(cover)
      .to(0.5, { opacity: 255 })
      .delay(READING)
      .to(0.5, { opacity: 0 })
      .call(() => {
        banner.active = false;
      })
      .start();
  }

  /** The pot is broken: its prize is fetched, then one sees how it bursts, who did what, and what came of it. */
  private async settle(): Promise<void> {
    const { rules } = this;
    if (this.isSettling || !this.isActive() || !rules?.hasReward) return;
    this.isSettling = true;
    this.idle.restartWait();
    const paid = await rules.requestGetReward();
    if (paid?.settlement) await this.celebrate(paid.settlement);
    else if (!paid) TipsManager.instance?.show('UI_internet_check');
    this.isSettling = false;
    if (!this.isActive()) return;
    this.showAll();
    // On the day after there is nothing else to do here.
    if (paid && !rules.isPlayable) this.page?.hideView();
  }

  private async celebrate(settlement: Settlement): Promise<void> {
    const me = settlement.players.find(isMe);
    const { usual = [], lastHit = [] } = me ? prizeOf(me, settlement) : {};
    const prizes = [...usual, ...lastHit];
    if (this.isActive()) {
      this.setNodeActive('matching_success', false);
      await blockInput(() => this.stage.explode());
    }
    // The event has ended meanwhile, and taken the page along.
    if (!this.isActive()) return showLater(prizes);
    await showAndWait(Entry.getController('HalloweenRewardViewController'), settlement);
    await showRewards(prizes);
  }

  private async startNext(): Promise<void> {
    if (this.isJoining) return;
    this.isJoining = true;
    this.idle.restartWait();
    await this.rules?.comeToPot(1);
    this.isJoining = false;
    if (!this.isActive()) return;
    if (this.status < HalloweenStatus.MATCHING) TipsManager.instance?.show('UI_internet_error');
    this.showAll();
  }

  /** The first pot explains itself, once. */
  private teach(): void {
    const isFirst = this.rules?.isGuide && this.status === HalloweenStatus.FIGHTING;
    if (isFirst && this.isActive() && !this.isOpening && !this.isSettling) startGuide('checkHalloweenViewGuide');
  }

  private countDots(): void {
    const dots = this.getNodeWithName('dot')?.children ?? [];
    const count = Math.floor(engine.time * 2) % (dots.length + 1);
    for (const [i, dot] of dots.entries()) dot.active = i < count;
  }

  private get atlas(): SpriteAtlas | undefined {
    return this.getAssetWithName('halloween_activity', SpriteAtlas);
  }
}
