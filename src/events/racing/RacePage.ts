import { BoxDetailView } from '#activity/kit/widgets/BoxDetailView';
import { countDown } from '#activity/kit/widgets/countDown';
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
import { EventName } from '#framework/constants/GameEnum';
import { BaseView } from '#framework/views/BaseView';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { TipsManager } from '#framework/views/TipsManager';
import { nameOf } from '#rank/common/RankedPlayer';
import type { RankEntry } from '#schema/pb';
import { type Lane, positionOnLane } from './lanes';
import { JoinSource, type RaceController } from './RaceController';
import type { RacePageController } from './RacePageController';
import type { RacerView } from './RacerView';
import type { RankRewardController } from './rankReward';
import type { SeenStanding } from './SeenStandings';

/** Duration of the animation that moves all racers from their last seen position to the current one. */
const MOVE_SECONDS = 1;
const DOT_SECONDS = 0.5;
/** If the rewards of a finished race are still unclaimed, the page contacts the server again after this time. */
const RETRY_SECONDS = 10;

/**
 * A player in the race, and the figure that shows them. `slot` is the index of their lane, which stays the same during
 * the race. The player of this device has slot 0.
 */
export interface Runner<Racer extends RacerView = RacerView> {
  readonly slot: number;
  readonly racer: Racer;
  readonly player: RankEntry;
  readonly seen: SeenStanding;
}

/**
 * Base class for the page of a race of five players. It shows a lane for each player, with the rewards at the end.
 * Rewards are saved before they are animated, so the page can close at any time.
 *
 * A subclass creates the racers and gives the rewards (`giveRewards`). Its prefab must contain the nodes that
 * `raceTrack` in content/prefabs/kit/race.ts creates.
 */
export abstract class RacePage<Racer extends RacerView = RacerView> extends BaseView {
  protected abstract get rules(): RaceController | undefined;
  protected abstract get page():
    | Pick<RacePageController<RacePage<Racer>>, 'hideView' | 'checkActivityClose' | 'goToBoard'>
    | undefined;
  protected racers: readonly Racer[] = [];
  protected isGivingRewards = false;
  private lanes: readonly Lane[] = [];
  private starts: readonly Point[] = [];
  private isJoining = false;
  private readonly runner = new ExclusiveRunner();
  private isOutdated = false;
  private visibleDots = 0;
  private retryTimer = 0;
  private detail: BoxDetailView | undefined;

  protected abstract createRacer(slot: number): Racer;
  /** The window that shows the reward for the player's rank. `registerRankReward` creates it. */
  protected abstract get rewardWindow(): RankRewardController | undefined;
  /** Called when the player has finished the race. Gives the rewards and animates them. */
  protected abstract giveRewards(): Promise<void>;

  override onInit(): void {
    const { rules } = this;
    countDown(this, rules?.activity);
    this.lanes = this.childrenOf('track_map').map((lane) => lane.children.map((point) => this.toTrackPosition(point)));
    this.starts = this.childrenOf('begin_point').map((point) => this.toTrackPosition(point));
    this.racers = this.starts.map((_, slot) => this.addRacer(slot));
    this.addClickEventListenerByName('goto_new', () => void this.joinNextRace());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    if (rules) {
      this.addEventListener(rules.events.statusChange, () => void this.showCurrentState());
      this.addEventListener(rules.events.scoreChange, () => {
        if (rules.isComplete) void this.showCurrentState();
      });
    }
    this.addEventListener(EventName.GUIDE_END, () => void this.joinFirstRace());
    this.loopCall(DOT_SECONDS, DOT_SECONDS, () => this.animateDots());
    this.addClickEventListenerByName('goto_broad', () => this.page?.goToBoard());
    this.childrenOf('reward').forEach((box, i) => {
      this.addClickEventListenerByName(`spacebox_${i + 1}`, () => this.showRewardDetail(box, this.rankOfBox(i + 1)));
    });
  }

  override onOpen(): void {
    this.rules?.checkNextStage();
    this.render();
  }

  override onOpenAnimationComplete(): void {
    void this.showCurrentState();
    if (!this.startTutorial()) void this.joinFirstRace();
  }

  override onClose(): void {
    PlayerManager.sync();
  }

  /**
   * Starts the tutorial of the race. Returns true if it has started. The player then joins the first race after the
   * tutorial.
   */
  protected startTutorial(): boolean {
    return false;
  }

  /**
   * Animates the change to the current state of the race. A call during the animation shows the newest state
   * afterwards.
   */
  protected async showCurrentState(): Promise<void> {
    this.isOutdated = true;
    await this.runner.run(async () => {
      while (this.isOutdated && this.isActive()) {
        this.isOutdated = false;
        await this.showRace();
      }
    });
    if (this.isActive()) this.renderButtons();
  }

  protected async showRace(): Promise<void> {
    const { rules } = this;
    rules?.checkNextStage();
    this.render();
    if (!rules || rules.status !== SpaceStatus.FIGHTING) return;
    const hasResponse = await rules.match.updatePlayers();
    if (!this.isActive() || rules.status !== SpaceStatus.FIGHTING) return;
    rules.markAsSeen();
    await this.showStandings();
    if (!rules.isComplete || !this.isActive()) return;
    if (hasResponse) await this.finishRace();
    // If the server did not respond, the rewards are still unclaimed, and the page tries again later.
    this.timerManager?.cancel(this.retryTimer);
    if (rules.hasRewardReceive()) this.retryTimer = this.delayCall(RETRY_SECONDS, () => void this.showCurrentState());
  }

  protected renderButtons(): void {
    const { rules } = this;
    const isBusy = this.isGivingRewards || this.isJoining;
    this.setNodeActive('goto_new', rules?.canJoinRace === true && rules.isPlayable && !isBusy);
    this.setNodeActive('goto_broad', !rules?.canJoinRace && !isBusy);
    // Stays visible while the request to join a race is running, so that the player can close the page.
    this.setNodeActive('close_btn2', !this.isGivingRewards);
  }

  /** Joins the next race, and tells the player if that failed. */
  protected async joinNextRace(from = JoinSource.Next): Promise<void> {
    const { rules } = this;
    if (!rules || this.isJoining) return;
    if (rules.checkGameOverTenMinit()) {
      this.page?.hideView();
      return;
    }
    this.isJoining = true;
    this.renderButtons();
    const hasJoined = await rules.gotoNextStage(from);
    this.isJoining = false;
    if (!this.isActive()) return;
    if (!hasJoined) TipsManager.instance?.show('UI_internet_error');
    this.renderButtons();
  }

  /** Returns the position of a node in the coordinates of the racers. */
  protected toTrackPosition(node: Node): Point {
    return this.getNodeWithName('players')?.toLocal(node.worldPosition) ?? node.position;
  }

  protected childrenOf(name: string): readonly Node[] {
    return this.getNodeWithName(name)?.children ?? [];
  }

  /** Claims the reward for the player's rank. Returns false if it could not be claimed yet. */
  protected async claimRankReward(): Promise<boolean> {
    const { rules } = this;
    if (!rules?.hasRankReward()) return true;
    const { rankBundle, place } = rules;
    const middle = this.boundNode.worldPosition;
    await this.rewardWindow?.showUntilClosed({ packageId: rankBundle, rank: place });
    const isClaimed = await rules.requestGetRankReward();
    // The reward is animated even if the page was closed while the reward window was open.
    if (isClaimed) this.animateRewards(rankBundle, middle);
    else TipsManager.instance?.show('UI_internet_error');
    return isClaimed;
  }

  /** Animates the rewards from their positions in the reward window. */
  private animateRewards(packageId: string, middle: Point): void {
    const places = this.rewardWindow?.rewardPositions ?? [];
    for (const [i, reward] of convertConfigPropsToPbDatas(packageId).entries()) {
      playGetRewardAnimation(reward, places[i] ?? middle);
    }
  }

  /** Returns the number of the reward box where a racer arrives, from 1. By default, it is the racer's rank. */
  protected boxOf({ player }: Runner<Racer>): number {
    return player.rankId;
  }

  /** Returns the rank whose reward is in a box. Both numbers start at 1. */
  protected rankOfBox(box: number): number {
    return box;
  }

  private async animateArrival(runner: Runner<Racer>): Promise<void> {
    const box = this.goalNodeOf(runner);
    if (!box) return;
    await runner.racer.moveToReward(this.toTrackPosition(box));
    box.active = false;
  }

  private showAtGoal(runner: Runner<Racer>): void {
    const box = this.goalNodeOf(runner);
    if (!box) return;
    runner.racer.boundNode.position = this.toTrackPosition(box);
    runner.racer.showAtReward();
    box.active = false;
  }

  private goalNodeOf(runner: Runner<Racer>): Node | undefined {
    return this.getNodeWithName(`icon_spacebox_${this.boxOf(runner)}`);
  }

  private showRewardDetail(box: Node, place: number): void {
    const layer = this.getNodeWithName('page_competition');
    if (layer) this.detail ??= BoxDetailView.create(this, 'box_detail', layer);
    this.detail?.showReward(this.rules?.stage?.rankGift[place - 1] ?? '', box);
  }

  /** Joins the first race of this event run, unless the event ends in less than 10 minutes. */
  private async joinFirstRace(): Promise<void> {
    const { rules } = this;
    if (!this.isActive() || !rules?.isPlayable || rules.status !== SpaceStatus.NONE) return;
    if (!rules.checkGameOverTenMinit()) await this.joinNextRace(JoinSource.First);
  }

  private async finishRace(): Promise<void> {
    this.isGivingRewards = true;
    this.renderButtons();
    try {
      await this.giveRewards();
    } finally {
      this.isGivingRewards = false;
    }
    this.page?.checkActivityClose();
  }

  protected render(): void {
    const { rules } = this;
    // Shows all boxes again. `showAtGoal` then hides those that racers have reached.
    for (const box of this.childrenOf('reward')) box.active = true;
    const isRacing = rules?.status === SpaceStatus.FIGHTING;
    this.setNodeActive('waiting', rules?.status === SpaceStatus.MATCHING);
    this.setNodeActive('double_tip', BoardFuncHelper.isDoubleBetFuncOpen());
    this.setText('tip_score', rules?.target ?? 0);
    this.renderButtons();
    if (isRacing) this.showRunners((runner) => this.showLastSeen(runner));
    for (const [slot, racer] of isRacing ? [] : this.racers.entries()) {
      racer.showWaiting();
      this.moveToStart(racer, slot);
    }
  }

  private moveToStart(racer: RacerView, slot: number): void {
    racer.boundNode.position = this.starts[slot] ?? racer.boundNode.position;
    racer.showIdle(false);
    racer.setDistance(0);
  }

  private async showStandings(): Promise<void> {
    const { rules } = this;
    if (!rules) return;
    const moves: Promise<void>[] = [];
    this.showRunners((runner) => moves.push(this.moveRacer(runner)));
    rules.seenStandings.save(rules.match.players);
    await Promise.all(moves);
  }

  private showRunners(show: (runner: Runner<Racer>) => void): void {
    const { rules } = this;
    const players = [...(rules?.match.players ?? [])].sort(
      (a, b) => Number(isMe(b)) - Number(isMe(a)) || (a.userId < b.userId ? 1 : -1),
    );
    players.forEach((player, slot) => {
      const racer = this.racers[slot];
      if (racer && rules) show({ slot, racer, player, seen: rules.seenStandings.of(player.userId) });
    });
  }

  private async moveRacer(runner: Runner<Racer>): Promise<void> {
    const { racer, slot, player, seen } = runner;
    const target = this.rules?.target || 1;
    this.showLastSeen(runner);
    if (!player.value || this.hasArrivedBefore(runner)) return;
    if (!seen.score) await racer.leaveStart(positionOnLane(this.lanes[slot] ?? [], 0));
    const gain = player.value - seen.score;
    await tween(racer.boundNode)
      .progress(gain ? MOVE_SECONDS : 0, (done) => {
        const score = seen.score + gain * done;
        racer.showPlayerScore(score);
        this.moveOnLane(racer, slot, score / target);
      })
      .finished();
    if (player.value >= target && this.isActive()) await this.animateArrival(runner);
  }

  /** Shows a racer at the position and with the score that the player saw last. */
  protected showLastSeen(runner: Runner<Racer>): void {
    const { racer, slot, player, seen } = runner;
    racer.showPlayer(nameOf(player), seen.score);
    if (seen.score) this.moveOnLane(racer, slot, seen.score / (this.rules?.target || 1));
    else this.moveToStart(racer, slot);
    if (this.hasArrivedBefore(runner)) this.showAtGoal(runner);
  }

  /**
   * True if the player has already seen this racer at the goal. False for the player's own racer while its reward is
   * unclaimed, so that its arrival is animated again.
   */
  private hasArrivedBefore({ slot, seen }: Runner): boolean {
    return seen.score >= (this.rules?.target || 1) && !(slot === 0 && this.rules?.hasRankReward());
  }

  private moveOnLane(racer: RacerView, slot: number, share: number): void {
    racer.boundNode.position = positionOnLane(this.lanes[slot] ?? [], share);
    racer.showIdle(true);
    racer.setDistance(share);
  }

  private addRacer(slot: number): Racer {
    const racer = this.createRacer(slot);
    const template = this.getPrefabWithName('player');
    if (!template) throw new Error(`${this.viewClassName} has no racers: its template lacks the prefab "player".`);
    const node = instantiate(template);
    this.getNodeWithName('players')?.addChild(node);
    racer.bindNode(node);
    return racer;
  }

  /** Shows 0, 1, 2 and 3 dots in turn. */
  private animateDots(): void {
    this.childrenOf('dot').forEach((dot, i) => {
      dot.active = i < this.visibleDots;
    });
    this.visibleDots = (this.visibleDots + 1) % 4;
  }
}
