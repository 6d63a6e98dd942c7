import { BoxDetailView } from '#activity/kit/BoxDetailView';
import { countDown } from '#activity/kit/countDown';
import { SpaceStatus } from '#activity/match/races';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { EventName } from '#framework/GameEnum';
import { i18nManager } from '#framework/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { TipsManager } from '#framework/views/TipsManager';
import { nameOf } from '#rank/common/RankedPlayer';
import type { RankEntry } from '#schema/pb';
import { type Lane, pointOn } from './lanes';
import { type RaceController, SetOut } from './RaceController';
import type { RacePageController } from './RacePageController';
import type { RacerView } from './RacerView';
import type { RankRewardController } from './rankReward';
import type { Seen } from './SeenStandings';

/** Seconds in which everybody comes from where he was seen last to where he is. */
const CLIMB = 1;
const DOTS = 0.5;
/** Seconds until a finished player without news of his place is asked about again. */
const RETRY = 10;

/** Somebody in the place that he has on the page: the player is 0, the others keep theirs for the whole race. */
export interface Runner<Racer extends RacerView = RacerView> {
  readonly slot: number;
  readonly racer: Racer;
  readonly player: RankEntry;
  readonly seen: Seen;
}

/**
 * The page of a race of five: five lanes, on which everybody goes on from where the player saw him last, and the prizes
 * at their end. Everything that it hands out is in the save before it moves, so it may close at any moment.
 *
 * Another race extends it, on a template with the nodes of `raceTrack` (prefab kit): it makes its racers
 * and says what happens when the player is there (`handOut`).
 */
export abstract class RacePage<Racer extends RacerView = RacerView> extends BaseView {
  protected abstract get rules(): RaceController | undefined;
  protected abstract get page():
    | Pick<RacePageController<RacePage<Racer>>, 'hideView' | 'checkActivityClose' | 'goToBoard'>
    | undefined;
  protected racers: readonly Racer[] = [];
  /** A prize is on its way to the player: there are no buttons meanwhile. */
  protected isHandingOut = false;
  private lanes: readonly Lane[] = [];
  private starts: readonly Point[] = [];
  private isAsking = false;
  private readonly shows = new ExclusiveRunner();
  private isNews = false;
  private dots = 0;
  private retry = 0;
  private detail: BoxDetailView | undefined;

  protected abstract makeRacer(slot: number): Racer;
  /** The window of `registerRankReward`. */
  protected abstract get prizeWindow(): RankRewardController | undefined;
  /** The player is there: pays what waits, and shows it. */
  protected abstract handOut(): Promise<void>;

  override onInit(): void {
    const { rules } = this;
    countDown(this, rules?.activity);
    this.lanes = this.childrenOf('track_map').map((lane) => lane.children.map((point) => this.onTrack(point)));
    this.starts = this.childrenOf('begin_point').map((point) => this.onTrack(point));
    this.racers = this.starts.map((_, slot) => this.addRacer(slot));
    this.addClickEventListenerByName('goto_new', () => void this.race());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    if (rules) {
      this.addEventListener(rules.events.changed, () => void this.follow());
      this.addEventListener(rules.events.scored, () => {
        if (rules.isComplete) void this.follow();
      });
    }
    this.addEventListener(EventName.GUIDE_END, () => void this.welcome());
    this.loopCall(DOTS, DOTS, () => this.turnDots());
    this.addClickEventListenerByName('goto_broad', () => this.page?.goToBoard());
    this.childrenOf('reward').forEach((box, i) => {
      this.addClickEventListenerByName(`spacebox_${i + 1}`, () => this.tellPrize(box, this.placeOf(i + 1)));
    });
  }

  override onOpen(): void {
    this.rules?.checkNextStage();
    this.draw();
  }

  override onOpenAnimationComplete(): void {
    void this.follow();
    if (!this.guide()) void this.welcome();
  }

  override onClose(): void {
    PlayerManager.sync();
  }

  /** True when somebody explains the race to a newcomer, who joins when that is over. */
  protected guide(): boolean {
    return false;
  }

  /** Shows the present state; asked again meanwhile, it goes on with that. */
  protected async follow(): Promise<void> {
    this.isNews = true;
    await this.shows.run(async () => {
      while (this.isNews && this.isActive()) {
        this.isNews = false;
        await this.showRace();
      }
    });
    if (this.isActive()) this.drawButtons();
  }

  protected async showRace(): Promise<void> {
    const { rules } = this;
    rules?.checkNextStage();
    this.draw();
    if (!rules || rules.status !== SpaceStatus.FIGHTING) return;
    const isTold = await rules.match.look();
    if (!this.isActive() || rules.status !== SpaceStatus.FIGHTING) return;
    rules.noteSeen();
    await this.showStandings();
    if (!rules.isComplete || !this.isActive()) return;
    if (isTold) await this.reward();
    // Without a connection it waits for the next one.
    this.timerManager?.cancel(this.retry);
    if (rules.hasRewardReceive()) this.retry = this.delayCall(RETRY, () => void this.follow());
  }

  /** What can be pressed now. */
  protected drawButtons(): void {
    const { rules } = this;
    const isBusy = this.isHandingOut || this.isAsking;
    this.setNodeActive('goto_new', rules?.isFree === true && rules.isPlayable && !isBusy);
    this.setNodeActive('goto_broad', !rules?.isFree && !isBusy);
    // An answer may take long: nobody has to wait for it here.
    this.setNodeActive('close_btn2', !this.isHandingOut);
  }

  /** Sets out for the next race. */
  protected async race(from = SetOut.Next): Promise<void> {
    const { rules } = this;
    if (!rules || this.isAsking) return;
    if (rules.checkGameOverTenMinit()) {
      this.page?.hideView();
      return;
    }
    this.isAsking = true;
    this.drawButtons();
    const hasJoined = await rules.gotoNextStage(from);
    this.isAsking = false;
    if (!this.isActive()) return;
    if (!hasJoined) TipsManager.instance?.show('UI_internet_error');
    this.drawButtons();
  }

  /** Where something of the page is, for the racers. */
  protected onTrack(node: Node): Point {
    return this.getNodeWithName('players')?.toLocal(node.worldPosition) ?? node.position;
  }

  protected childrenOf(name: string): readonly Node[] {
    return this.getNodeWithName(name)?.children ?? [];
  }

  /** Gives the player the prize of his place; false while it still waits. */
  protected async fetchPrize(): Promise<boolean> {
    const { rules } = this;
    if (!rules?.hasRankReward()) return true;
    const { prize, place } = rules;
    const middle = this.boundNode.worldPosition;
    await this.prizeWindow?.present({ packageId: prize, rank: place });
    const isPaid = await rules.requestGetRankReward();
    // The page may have closed below the window: the prize flies all the same.
    if (isPaid) this.flyPrize(prize, middle);
    else TipsManager.instance?.show('UI_internet_error');
    return isPaid;
  }

  /** On from where its things stood in their window. */
  private flyPrize(packageId: string, middle: Point): void {
    const places = this.prizeWindow?.places ?? [];
    for (const [i, reward] of convertConfigPropsToPbDatas(packageId).entries()) {
      playGetRewardAnimation(reward, places[i] ?? middle);
    }
  }

  /** Where somebody ends, from 1: each place has its box. */
  protected boxOf({ player }: Runner<Racer>): number {
    return player.rankId;
  }

  /** The place whose prize lies in a box; both from 1. */
  protected placeOf(box: number): number {
    return box;
  }

  private async arrive(runner: Runner<Racer>): Promise<void> {
    const box = this.goalOf(runner);
    if (!box) return;
    await runner.racer.land(this.onTrack(box));
    box.active = false;
  }

  private rest(runner: Runner<Racer>): void {
    const box = this.goalOf(runner);
    if (!box) return;
    runner.racer.boundNode.position = this.onTrack(box);
    runner.racer.rest();
    box.active = false;
  }

  private goalOf(runner: Runner<Racer>): Node | undefined {
    return this.getNodeWithName(`icon_spacebox_${this.boxOf(runner)}`);
  }

  private tellPrize(box: Node, place: number): void {
    const layer = this.getNodeWithName('page_competition');
    if (layer) this.detail ??= BoxDetailView.on(this, 'box_detail', layer);
    this.detail?.showReward(this.rules?.stage?.rankGift[place - 1] ?? '', box);
  }

  /** Whoever has never raced in this run does it now, if there is still time for it. */
  private async welcome(): Promise<void> {
    const { rules } = this;
    if (!this.isActive() || !rules?.isPlayable || rules.status !== SpaceStatus.NONE) return;
    if (!rules.checkGameOverTenMinit()) await this.race(SetOut.First);
  }

  private async reward(): Promise<void> {
    this.isHandingOut = true;
    this.drawButtons();
    try {
      await this.handOut();
    } finally {
      this.isHandingOut = false;
    }
    this.page?.checkActivityClose();
  }

  protected draw(): void {
    const { rules } = this;
    // Whoever rests on a box hides it again.
    for (const box of this.childrenOf('reward')) box.active = true;
    const isRacing = rules?.status === SpaceStatus.FIGHTING;
    this.setNodeActive('waiting', rules?.status === SpaceStatus.MATCHING);
    this.setNodeActive('double_tip', BoardFuncHelper.isDoubleBetFuncOpen());
    this.setText('tip_score', rules?.target ?? 0);
    this.drawButtons();
    if (isRacing) this.showRunners((runner) => this.stand(runner));
    for (const [slot, racer] of isRacing ? [] : this.racers.entries()) {
      racer.showWaiting();
      this.toStart(racer, slot);
    }
  }

  private toStart(racer: RacerView, slot: number): void {
    racer.boundNode.position = this.starts[slot] ?? racer.boundNode.position;
    racer.pose(false);
    racer.setDistance(0);
  }

  private async showStandings(): Promise<void> {
    const { rules } = this;
    if (!rules) return;
    const runs: Promise<void>[] = [];
    this.showRunners((runner) => runs.push(this.run(runner)));
    rules.seen.save(rules.match.players);
    await Promise.all(runs);
  }

  private showRunners(show: (runner: Runner<Racer>) => void): void {
    const { rules } = this;
    const players = [...(rules?.match.players ?? [])].sort(
      (a, b) => Number(isMe(b)) - Number(isMe(a)) || (a.userId < b.userId ? 1 : -1),
    );
    players.forEach((player, slot) => {
      const racer = this.racers[slot];
      if (racer && rules) show({ slot, racer, player, seen: rules.seen.of(player.userId) });
    });
  }

  private async run(runner: Runner<Racer>): Promise<void> {
    const { racer, slot, player, seen } = runner;
    const target = this.rules?.target || 1;
    this.stand(runner);
    if (!player.value || this.isAtRest(runner)) return;
    if (!seen.score) await racer.setOut(pointOn(this.lanes[slot] ?? [], 0));
    const gain = player.value - seen.score;
    await tween(racer.boundNode)
      .progress(gain ? CLIMB : 0, (done) => {
        const score = seen.score + gain * done;
        racer.showPlayerScore(score);
        this.goTo(racer, slot, score / target);
      })
      .finished();
    if (player.value >= target && this.isActive()) await this.arrive(runner);
  }

  /** As he was seen last. */
  protected stand(runner: Runner<Racer>): void {
    const { racer, slot, player, seen } = runner;
    racer.showPlayer(slot === 0 && !player.nickName ? i18nManager.getLabel('UI_me') : nameOf(player), seen.score);
    if (seen.score) this.goTo(racer, slot, seen.score / (this.rules?.target || 1));
    else this.toStart(racer, slot);
    if (this.isAtRest(runner)) this.rest(runner);
  }

  /** Was there before; the player comes in again as long as his prize waits. */
  private isAtRest({ slot, seen }: Runner): boolean {
    return seen.score >= (this.rules?.target || 1) && !(slot === 0 && this.rules?.hasRankReward());
  }

  private goTo(racer: RacerView, slot: number, share: number): void {
    racer.boundNode.position = pointOn(this.lanes[slot] ?? [], share);
    racer.pose(true);
    racer.setDistance(share);
  }

  private addRacer(slot: number): Racer {
    const racer = this.makeRacer(slot);
    const template = this.getPrefabWithName('player');
    if (!template) throw new Error(`${this.viewClassName} has no racers: its template lacks the prefab "player".`);
    const node = instantiate(template);
    this.getNodeWithName('players')?.addChild(node);
    racer.bindNode(node);
    return racer;
  }

  /** None, one, two, three, and again. */
  private turnDots(): void {
    this.childrenOf('dot').forEach((dot, i) => {
      dot.active = i < this.dots;
    });
    this.dots = (this.dots + 1) % 4;
  }
}
