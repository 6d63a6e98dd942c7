import { STAY } from '#activity/kit/pages/helpWindow';
import { countDown } from '#activity/kit/widgets/countDown';
import { startGuide } from '#common/guides';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { isMe } from '#data/isMe';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { playSound } from '#framework/sound/playSound';
import { nextFramePromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { playSkippable } from '#framework/views/playSkippable';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { MatchingAnimation } from '#framework/widgets/MatchingAnimation';
import { paintButton } from '#framework/widgets/paintButton';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { CandyController } from './CandyController';
import { CandyMatchState, LAST_BUILDING } from './CandyMatchData';
import type { CandyTown } from './CandyTown';
import { PlayersPanel } from './PlayersPanel';
import { shownTownStore, type TownState } from './shownTownStore';
import { TownMap } from './TownMap';

/** Seconds from the start of the clouds' animation until they cover the page, and until they open again. */
const [CLOUDS_CLOSED_SECONDS, CLOUDS_OPENING_SECONDS] = [0.9, 1.2];
/** The page scrolls so that the player's car is this far above the lower edge, if possible. In design units. */
const CAR_MARGIN = 400;
const SCROLL_SECONDS = 0.5;
const PULSE_SECONDS = 1;
/**
 * If several cars drive, the second one waits this long before it drives to the next building, the third one twice as
 * long, and so on.
 */
const CAR_DELAY_SECONDS = 1;
/** The exchanged reward appears this far above the point where the cars stop at the building. */
const GIFT_OFFSET_Y = 50;

/**
 * Preference on the device: true until the player visits the town for the first time. At this visit, the help window
 * opens.
 */
const IS_FIRST_VISIT_KEY = 'candy_view_show_first';

/**
 * The page of the candy town: a road past seven houses. Moving cars show what has happened since the last visit. The
 * save already has the result, so the page can close during an animation.
 */
@registerClass('CandyView')
export class CandyView extends BaseView<'remote/-candy/adventure/prefab/candy_view'> {
  private readonly map = new TownMap(this);
  private readonly panel = new PlayersPanel(this);
  /** The buildings and players as the page currently shows them. */
  private shownTown: TownState = shownTownStore.read();
  /** Runs one action at a time: moving cars, or a window of the town. */
  private actions = new ExclusiveRunner();
  private isPulsing: boolean | undefined;

  override onInit(): void {
    countDown(this, this.rules?.activity);
    const dots = this.getNodeWithName('match_text_layer');
    if (dots) new MatchingAnimation(this).bindNode(dots);
    this.addClickEventListenerByName('close_button', () => void this.page?.hideViewBySelf());
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('CandyMatchRuleViewController')?.showView());
    this.addClickEventListenerByName('search_btn', () => void this.search());
    this.addClickEventListenerByName('go_btn', () => void this.drive());
    for (let roomId = 1; this.map.house(roomId); roomId++) {
      for (const node of [this.map.house(roomId), this.map.button(roomId)]) {
        if (node) this.addClickEventListener(node, () => void this.actions.run(() => this.openHouse(roomId)));
      }
    }
    this.addEventListener(EventName.CANDY_DATA_CAHNGE, () => void this.showChanges());
    for (const event of [EventName.CANDY_NUM_CHANGE, EventName.CANDY_MATCH_STATE_CHANGE])
      this.addEventListener(event, () => this.showState());
  }

  /** Joins a match. Shows a message if the request fails. */
  private async search(): Promise<void> {
    const { town } = this;
    if (town?.isAway && !(await town.joinMatch()) && town.isAway) TipsManager.instance?.show('card_request_refused');
  }

  override onOpen(): void {
    // `onOpen()` is also called when the page is requested again while it is open.
    if (!this.isOpening) return;
    trackEvent('candytown_open', {});
    this.shownTown = this.townAtLastVisit();
    this.showTown();
    this.showState();
    // The old runner may still be busy, because the page can close during an action.
    this.actions = new ExclusiveRunner();
    void this.actions.run(() => this.startVisit());
  }

  override onClose(): void {
    this.storeShownTown();
  }

  /** Covers the town with clouds, and hides it behind them. */
  async coverWithClouds(): Promise<void> {
    const leave = () => blockInput(() => this.closeClouds(false));
    await (this.actions.isBusy ? leave() : this.actions.run(leave));
  }

  getGoBtnRec(): Rect | undefined {
    return this.getNodeWithName('go_btn')?.visibleWorldBounds;
  }

  private get page() {
    return Entry.getController('CandyViewController');
  }

  private get rules(): CandyController | undefined {
    return Entry.getController('CandyController');
  }

  private get town(): CandyTown | undefined {
    return this.rules?.town;
  }

  /** Returns the current buildings, with the players where they were at the last visit. */
  private townAtLastVisit(): TownState {
    const currentTown = this.town?.matchRoomData ?? shownTownStore.read();
    const before = new Map(shownTownStore.read().rankList.map(({ userId, value }) => [userId, value]));
    const rankList = currentTown.rankList.map((player) => ({
      ...player,
      value: Math.min(player.value, before.get(player.userId) ?? player.value),
    }));
    return { ...currentTown, rankList };
  }

  private async startVisit(): Promise<void> {
    await blockInput(async () => {
      await nextFramePromise();
      this.scrollToCar();
      await this.closeClouds(true);
    });
    await this.showMovedPlayers();
    if (!this.isActive()) return;
    if (PrefUtils.getBool(IS_FIRST_VISIT_KEY, true)) {
      PrefUtils.setBool(IS_FIRST_VISIT_KEY, false);
      await showAndWait(Entry.getController('CandyMatchRuleViewController'), STAY);
    }
    if (this.isActive() && this.town?.isPlaying) startGuide('checkCandyMatchGuide');
    await this.finishMatch();
  }

  /** Closes the clouds, then shows or hides the town behind them. Resolves when they have opened again. */
  private async closeClouds(isArriving: boolean): Promise<void> {
    const clouds = this.getNodeWithName('yun_kaichang');
    const figure = clouds?.getComponent(Skeleton);
    if (!clouds || !figure) {
      this.setNodeActive('all', isArriving);
      return;
    }
    clouds.active = true;
    playSound(AudioPath.CLOUD_MOVE_IN);
    this.delayCall(CLOUDS_CLOSED_SECONDS, () => {
      this.setNodeActive('all', isArriving);
      if (isArriving) this.map.open();
    });
    this.delayCall(CLOUDS_OPENING_SECONDS, () => playSound(AudioPath.CLOUD_MOVE_OUT));
    await figure.play('kaichang');
    if (clouds.isValid) clouds.active = false;
  }

  /** Animates the cars of players who have moved since the page last showed them. A touch skips the animation. */
  private async showMovedPlayers(): Promise<void> {
    const currentTown = this.town?.matchRoomData;
    if (!currentTown) return;
    const shownBuildings = new Map(this.shownTown.rankList.map(({ userId, value }) => [userId, value]));
    const trips = currentTown.rankList.flatMap((player) => {
      const from = shownBuildings.get(player.userId) ?? player.value;
      return player.value > from ? [{ player, from }] : [];
    });
    const drive = () =>
      Promise.all(
        trips.map(({ player, from }, i) => this.map.drive(player, from, player.value, i * CAR_DELAY_SECONDS)),
      );
    if (trips.length) await playSkippable(this, [drive], () => this.map.hideCars());
    this.shownTown = this.town?.matchRoomData ?? currentTown;
    this.storeShownTown();
    this.showTown();
  }

  /** Called when the data of the match has changed. If an action is running, the change is shown later. */
  private async showChanges(): Promise<void> {
    if (!this.isActive()) return;
    await this.actions.run(() => this.showMovedPlayers());
    this.showState();
  }

  /** Drives to the next building, if the player can move and no other action is running. */
  async drive(): Promise<void> {
    const { town } = this;
    if (this.actions.isBusy || !town) return;
    const from = town.currentBuilding;
    const house = town.forward();
    if (!house) {
      TipsManager.instance?.show('no_enough_candy');
      return;
    }
    await this.actions.run(() => this.showDrive(town, from, house.roomId));
    this.showState();
  }

  private async showDrive(town: CandyTown, from: number, roomId: number): Promise<void> {
    this.showState();
    const placeRequest = town.isFinished ? town.requestPlace() : undefined;
    const currentTown = town.matchRoomData;
    const own = currentTown.rankList.find(isMe);
    await blockInput(async () => {
      const scrolled = this.scrollToCar(SCROLL_SECONDS);
      if (own) await this.map.drive(own, from, roomId);
      await Promise.all([scrolled, placeRequest]);
    });
    this.shownTown = {
      ...currentTown,
      rankList: this.shownTown.rankList.map((player) => (isMe(player) && own ? own : player)),
    };
    this.showTown();
    this.storeShownTown();
    if (!town.isFinished) await this.openHouse(roomId);
    await this.finishMatch();
  }

  private async openHouse(roomId: number): Promise<void> {
    if (!this.isActive()) return;
    const isMine = await Entry.getController('CandyPopRewardViewController')?.popRewardPanelByRoomId(roomId);
    if (!this.isActive()) return;
    if (!isMine) {
      // Shows what the other players have done while the window was open.
      if (roomId < LAST_BUILDING) await this.showMovedPlayers();
      return;
    }
    this.shownTown = this.town?.matchRoomData ?? this.shownTown;
    this.storeShownTown();
    this.showTown();
    await blockInput(() => this.animateGift(roomId));
  }

  /** Animates the exchanged reward to the player's other big rewards. */
  private async animateGift(roomId: number): Promise<void> {
    const flight = this.getNodeWithName('exchange_reward');
    const [rays, icon] = ['guang', 'icon'].map((name) => flight?.child(name));
    const [gift] = FunctionsUtils.convertConfigPropsToPbDatas(this.town?.building(roomId)?.bigReward ?? '');
    const [from, to] = [this.map.stop(roomId), this.getNodeWithName('my_gifts')];
    if (!flight?.parent || !rays || !icon || !gift || !from || !to) return;
    RewardManager.showReward(icon.getComponent(Sprite), gift);
    const { x, y } = flight.parent.toLocal(from.worldPosition);
    flight.position = { x, y: y + GIFT_OFFSET_Y };
    Object.assign(flight, { scale: 1, active: true });
    const turning = tween(rays).by(2, { angle: -360 }).repeatForever().start();
    await tween(flight).delay(1).finished();
    const target = flight.parent.toLocal(to.worldPosition);
    await tween(flight)
      .to(0.5, { ...target, scale: 0.6 })
      .finished();
    turning.stop();
    flight.active = false;
  }

  /** Shows the places of a finished match and claims its rewards. Then closes the page. */
  private async finishMatch(): Promise<void> {
    const { town } = this;
    if (!town?.isFinished || !this.isActive()) return;
    await this.openHouse(LAST_BUILDING);
    const hasGifts = town.getMyExchangeRewards().length > 0;
    const rewards = await town.takeReward();
    if (!rewards) {
      // If the server had already granted the rewards after an earlier claim, `isFinished` is false now.
      TipsManager.instance?.show(town.isFinished ? 'UI_internet_error' : 'receive_done');
      await this.page?.hideViewBySelf();
      return;
    }
    if (hasGifts) await showAndWait(Entry.getController('CandyFinalRewardViewController'), rewards);
    await showRewards(rewards);
    await this.page?.hideViewBySelf();
    void town.joinMatch();
  }

  private showTown(): void {
    this.map.show(this.shownTown);
    this.panel.show(this.shownTown.rankList, this.town?.getMyExchangeRewards() ?? []);
  }

  private storeShownTown(): void {
    if (this.town?.isPlaying) shownTownStore.write(this.shownTown);
  }

  private showState(): void {
    const { rules, town } = this;
    const { matchState = CandyMatchState.WAITING } = rules?.record ?? {};
    const isOpen = rules?.isPlayable ?? false;
    const isIdle = matchState === CandyMatchState.WAITING || matchState === CandyMatchState.END;
    this.setNodeActive('end_layer', !isOpen);
    this.setNodeActive('waitting_layer', isOpen && isIdle);
    this.setNodeActive('searching_layer', isOpen && matchState === CandyMatchState.SEARCHING);
    this.setNodeActive('matching_layer', isOpen && matchState === CandyMatchState.MATCHING);
    this.setText('candy_num', rules?.candies ?? 0);
    const { arriveCost = 0 } = town?.nextBuilding ?? {};
    this.setText('btn_candy_num', arriveCost);
    this.pulseButton(arriveCost > 0 && (rules?.candies ?? 0) >= arriveCost);
  }

  /** Starts or stops the pulse of the button. It pulses while the player has enough candies for the next building. */
  private pulseButton(shouldPulse: boolean): void {
    const button = this.getNodeWithName('go_btn');
    if (!button || this.isPulsing === shouldPulse) return;
    this.isPulsing = shouldPulse;
    engine.tweens.stopAllByTarget(button);
    button.scale = 1;
    paintButton(button, shouldPulse ? 'green' : 'grey');
    if (shouldPulse)
      tween(button).to(PULSE_SECONDS, { scale: 1.2 }).to(PULSE_SECONDS, { scale: 1 }).repeatForever().start();
  }

  private async scrollToCar(seconds = 0): Promise<void> {
    const scroll = this.getComponentWithName('scroll', ScrollView);
    const y = this.map.stop(this.town?.currentBuilding ?? 0)?.y ?? 0;
    if (!scroll?.content || !scroll.view) return;
    await scroll.scrollTo({ y: scroll.content.height - scroll.view.height - Math.max(0, y - CAR_MARGIN) }, seconds);
  }
}
