import { guideManager, startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import { packNumber } from '#config/packNumber';
import type { SkyTaskRow } from '#config/skyTaskAt';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { Rect, ZERO } from '#engine/math';
import { TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { blockInput } from '#framework/views/blockInput';
import { showAndWait } from '#framework/views/showAndWait';
import { RacePage, type Runner } from '../racing/RacePage';
import type { RankRewardController } from '../racing/rankReward';
import type { SkyCompetitionViewController } from './SkyCompetitionViewController';
import type { SkyController } from './SkyController';
import type { DoneTasks } from './SkyTaskCompletePopView';
import type {} from './SkyTaskCompletePopViewController';
import type {} from './SkyTaskViewController';
import { SkyTravelPlayerView } from './SkyTravelPlayerView';
import type {} from './SkyWishViewController';
import { showProgress } from './showTask';

/** After this time, the meteor animation no longer blocks touches. */
const METEOR_TIMEOUT_SECONDS = 4;
const GROUND_MOVE_SECONDS = 0.5;
/** Height of the balloon, as a multiple of the width of its name label. */
const BALLOON_HEIGHT_RATIO = 1.75;
/** Maximum distance by which the ground moves down. */
const MAX_GROUND_OFFSET = 380;

/** Ranks whose rewards are shown on the clouds while there is no race. */
const DEFAULT_RANKS = [1, 2, 3, 4, 5];

const isTutorialRunning = (): boolean =>
  ['SkyCompetitionGuideChecker', 'SkyTaskGuideChecker'].some((each) => guideManager()?.isRunning(each) ?? false);
const isNotebookOpen = (): boolean => Entry.getController('SkyTaskViewController')?.isViewVisible ?? false;

/** The page of the balloon race. Five balloons rise to the clouds with the rewards. */
@registerClass('SkyCompetitionView')
export class SkyCompetitionView extends RacePage<SkyTravelPlayerView> {
  /** Finished tasks that the player has not been shown yet. */
  private unseenTasks: readonly SkyTaskRow[] = [];
  /** For each cloud, the rank whose reward it shows. */
  private ranksOnClouds: readonly number[] = DEFAULT_RANKS;
  private isShowingTasks = false;
  private onStarTapped: (() => void) | undefined;

  override viewPrefabDirectory(): string {
    return 'remote/-activity/-sky/-competition/competition_view/prefab';
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('SkyRuleViewController')?.showView());
    this.addClickEventListenerByName('sky_note', () => Entry.getController('SkyTaskViewController')?.showView());
    this.addEventListener(EventName.SKY_TASK_COMMIT, () => this.renderNotebook());
    this.addEventListener(EventName.SKY_TASK_CAN_REWARD, (tasks) => this.onTasksDone(tasks));
    this.addEventListener(EventName.UP_RES, () => this.moveGround(GROUND_MOVE_SECONDS));
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => this.isActive() && this.renderButtons());
    this.addClickEventListenerByName('star_btn', () => this.onStarTapped?.());
    this.addClickEventListenerByName('sky_rainbow', () => this.explainRainbow());
    this.loopCall(1, 1, () => this.renderRainbow());
  }

  override onOpen(): void {
    super.onOpen();
    const { record } = this.rules ?? {};
    if (record) record.isParticipated = true;
    this.renderNotebook();
    this.renderRainbow();
    this.moveGround(0);
    void this.taskController?.refresh().then(() => this.isActive() && this.renderNotebook());
  }

  override onClose(): void {
    this.onStarTapped?.();
    this.setNodeActive('rainbow_tips', false);
    super.onClose();
  }

  override onDestroy(): void {
    engine.touches.screen.offAll(this);
  }

  /** Plays the meteor animation after the player has claimed a wish. */
  async showMeteors(): Promise<void> {
    const meteors = this.getComponentWithName('liuxing', Skeleton);
    if (!this.isActive() || !meteors) return;
    playSound(AudioPath.METEOR_SHOWER);
    meteors.node.active = true;
    await blockInput(() => Promise.race([meteors.play('meteor2'), delayPromise(METEOR_TIMEOUT_SECONDS)]));
    if (this.isValid()) meteors.node.active = false;
  }

  /** World bounds of a node that a tutorial points at. */
  rectOf(name: 'players' | 'tip' | 'reward' | 'sky_note'): Rect | undefined {
    if (name === 'players') return this.playerBalloonBounds;
    return this.getNodeWithName(name)?.visibleWorldBounds;
  }

  /** World bounds of the player's balloon, calculated from its name label. */
  private get playerBalloonBounds(): Rect | undefined {
    const words = this.racers[0]?.getNodeWithName('scoreBg')?.visibleWorldBounds;
    return words && new Rect(words.x, words.y, words.width, words.height + words.width * BALLOON_HEIGHT_RATIO);
  }

  protected override startTutorial(): boolean {
    return startGuide('SkyCompetitionGuideChecker');
  }

  protected get rules(): SkyController | undefined {
    return Entry.getController('SkyController');
  }

  protected get page(): SkyCompetitionViewController | undefined {
    return Entry.getController('SkyCompetitionViewController');
  }

  protected get rewardWindow(): RankRewardController | undefined {
    return Entry.getController('SkyTravelRankRewardViewController');
  }

  protected createRacer(slot: number): SkyTravelPlayerView {
    return new SkyTravelPlayerView(this, slot);
  }

  /** Each balloon flies to the cloud above it. The cloud shows the reward for the balloon's current rank. */
  protected override boxOf({ slot }: Runner): number {
    return slot + 1;
  }

  protected override rankOfBox(cloud: number): number {
    return this.ranksOnClouds[cloud - 1] ?? cloud;
  }

  protected override render(): void {
    this.showCloudRewards(DEFAULT_RANKS);
    super.render();
  }

  protected override showLastSeen(runner: Runner<SkyTravelPlayerView>): void {
    const { slot, racer, player } = runner;
    this.showCloudRewards(this.ranksOnClouds.map((place, cloud) => (cloud === slot ? player.rankId : place)));
    racer.showMedal(this.getSpriteFrameWithName(`medal_${player.rankId}`));
    super.showLastSeen(runner);
  }

  protected async giveRewards(): Promise<void> {
    const gifts = this.rules?.claimRainbowReward() ?? [];
    if (gifts.length) {
      await this.waitForStarTap();
      await showRewards(gifts);
    }
    if (!this.isActive() || !(await this.claimRankReward())) return;
    this.rules?.checkNextStage();
    await this.taskController?.refresh();
    if (this.isActive()) this.renderNotebook();
  }

  protected override async showCurrentState(): Promise<void> {
    await super.showCurrentState();
    this.openNextWindow();
  }

  protected override renderButtons(): void {
    super.renderButtons();
    const isOver = this.rules?.isActivityEnd ?? false;
    this.setNodeActive('game_over', isOver);
    if (isOver) this.setNodeActive('goto_broad', false);
  }

  private showCloudRewards(places: readonly number[]): void {
    this.ranksOnClouds = places;
    for (const [cloud, place] of places.entries()) {
      for (const thing of ['chest', 'medal']) {
        const sprite = this.getComponentWithName(`${thing}_${cloud + 1}`, Sprite);
        const frame = this.getSpriteFrameWithName(`${thing === 'chest' ? 'box' : 'medal'}_${place}`);
        if (sprite && frame) sprite.spriteFrame = frame;
      }
    }
  }

  /** Shows the explanation of the rainbow until the next touch. */
  private explainRainbow(): void {
    this.setNodeActive('rainbow_tips', true);
    engine.touches.screen.once(TouchEvent.Start, () => this.setNodeActive('rainbow_tips', false), this);
  }

  private get taskController() {
    return Entry.getController('SkyTaskController');
  }

  /**
   * Opens the next window that is due: the finished tasks, an unfinished wish, or the notebook. Opens none while a
   * reward of the race is unclaimed.
   */
  private openNextWindow(): void {
    const { rules } = this;
    const isBusy = this.isGivingRewards || this.isShowingTasks || isTutorialRunning() || isNotebookOpen();
    if (!rules || !this.isActive() || isBusy || rules.hasRewardReceive()) return;
    if (this.unseenTasks.length) void this.showDoneTasks();
    else if (rules.wish.isOpen) Entry.getController('SkyWishViewController')?.showView();
    else if (this.taskController?.shouldAutoOpen()) Entry.getController('SkyTaskViewController')?.showView(true);
  }

  private onTasksDone(tasks: readonly SkyTaskRow[]): void {
    this.renderNotebook();
    // If the notebook is open, it already shows the finished tasks.
    if (!isNotebookOpen()) this.unseenTasks = [...this.unseenTasks, ...tasks];
    this.openNextWindow();
  }

  /** Shows the finished tasks. The first time in an event run, the notebook opens afterwards. */
  private async showDoneTasks(): Promise<void> {
    const position = this.getNodeWithName('sky_note')?.worldPosition ?? ZERO;
    const news: DoneTasks = { position, skyTasks: this.unseenTasks };
    this.unseenTasks = [];
    this.isShowingTasks = true;
    await showAndWait(Entry.getController('SkyTaskCompletePopViewController'), news);
    this.isShowingTasks = false;
    const { record } = this.rules ?? {};
    if (!this.isActive() || !record) return;
    if (record.taskAutoShow) {
      this.openNextWindow();
      return;
    }
    record.taskAutoShow = true;
    Entry.getController('SkyTaskViewController')?.showView(true);
  }

  /** Shows a star until the player taps it or the page closes. The reward of the rainbow is already saved. */
  private async waitForStarTap(): Promise<void> {
    const star = this.getNodeWithName('star');
    if (!star || !this.isActive()) return;
    playSound(AudioPath.PB_LEVEL_SHOW);
    this.setNodeActive('star_node', true);
    void tween(star).set({ y: 300, scale: 0.3 }).to(0.5, { y: 0, scale: 1 }, { easing: 'sineOut' }).finished();
    await new Promise<void>((resolve) => {
      this.onStarTapped = resolve;
    });
    this.onStarTapped = undefined;
    playSound(AudioPath.CHESS_JUMPING);
    this.setNodeActive('star_node', false);
  }

  /** Moves the ground down, depending on how many meteor pieces the player has received. */
  private moveGround(seconds: number): void {
    const { meteorPieceGet = 0 } = this.rules?.record ?? {};
    const height = Math.min(1, meteorPieceGet / packNumber('meteorPieces'));
    const y = -height * MAX_GROUND_OFFSET;
    for (const name of ['cloth', 'heaven'] as const) {
      const ground = this.getNodeWithName(name);
      if (!ground || ground.y === y) continue;
      engine.tweens.stopAllByTarget(ground);
      if (seconds) tween(ground).to(seconds, { y }, { easing: 'sineOut' }).start();
      else ground.y = y;
    }
  }

  private renderNotebook(): void {
    const { taskController } = this;
    const canWish = showProgress(this, 'note_progressBar', 'note_progress_label', taskController?.wishTask);
    this.setNodeActive('note_dot', canWish || (taskController?.dueTasks.length ?? 0) > 0);
  }

  private renderRainbow(): void {
    const { inRainbowEvent = false, rainbowInterval = 0 } = this.rules ?? {};
    this.setNodeActive('sky_rainbow', rainbowInterval > 0);
    this.setNodeActive('arch', inRainbowEvent);
    this.setText('rainbow_end_time', TickManager.formatTimeWithoutUnit(rainbowInterval));
  }
}
