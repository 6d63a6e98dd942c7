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
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { blockInput } from '#framework/views/blockInput';
import { showAndWait } from '#framework/views/showAndWait';
import { RacePage, type Runner } from '../racing/RacePage';
import type { RankRewardController } from '../racing/rankReward';
import { drawProgress } from './drawTask';
import type { SkyCompetitionViewController } from './SkyCompetitionViewController';
import type { SkyController } from './SkyController';
import type { DoneTasks } from './SkyTaskCompletePopView';
import type {} from './SkyTaskCompletePopViewController';
import type {} from './SkyTaskViewController';
import { SkyTravelPlayerView } from './SkyTravelPlayerView';
import type {} from './SkyWishViewController';

/** Seconds. */
const SHOWER = 4;
const GROUND_MOVES = 0.5;
/** How high a balloon is, by the width of its name. */
const BALLOON = 1.75;
/** So far the ground sinks: it is that much higher than the highest screen, on both sides. */
const HEAVEN = 380;

/** The prizes on the clouds while nobody flies, by their places. */
const IN_ORDER = [1, 2, 3, 4, 5];

const isGuided = (): boolean =>
  ['SkyCompetitionGuideChecker', 'SkyTaskGuideChecker'].some((each) => guideManager()?.isRunning(each) ?? false);
const isNoteOpen = (): boolean => Entry.getController('SkyTaskViewController')?.isViewVisible ?? false;

/** The balloon race: five balloons rise to the clouds on which the prizes stand. */
@registerClass('SkyCompetitionView')
export class SkyCompetitionView extends RacePage<SkyTravelPlayerView> {
  /** Tasks that the player has not been told of yet. */
  private done: readonly SkyTaskRow[] = [];
  /** The place whose prize lies on each cloud. */
  private prizes: readonly number[] = IN_ORDER;
  private isTelling = false;
  private starCaught: (() => void) | undefined;

  viewPrefabDirectory(): string {
    return 'remote/-activity/-sky/-competition/competition_view/prefab';
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('SkyRuleViewController')?.showView());
    this.addClickEventListenerByName('sky_note', () => Entry.getController('SkyTaskViewController')?.showView());
    this.addEventListener(EventName.SKY_TASK_COMMIT, () => this.drawNote());
    this.addEventListener(EventName.SKY_TASK_CAN_REWARD, (tasks) => this.noteDone(tasks));
    this.addEventListener(EventName.UP_RES, () => this.sinkGround(GROUND_MOVES));
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => this.isActive() && this.drawButtons());
    this.addClickEventListenerByName('star_btn', () => this.starCaught?.());
    this.addClickEventListenerByName('sky_rainbow', () => this.explainRainbow());
    this.loopCall(1, 1, () => this.drawRainbow());
  }

  override onOpen(): void {
    super.onOpen();
    const { record } = this.rules ?? {};
    if (record) record.isParticipated = true;
    this.drawNote();
    this.drawRainbow();
    this.sinkGround(0);
    void this.notes?.refresh().then(() => this.isActive() && this.drawNote());
  }

  override onClose(): void {
    this.starCaught?.();
    this.setNodeActive('rainbow_tips', false);
    super.onClose();
  }

  override onDestroy(): void {
    engine.touches.screen.offAll(this);
  }

  /** A wish has come true. */
  async showMeteors(): Promise<void> {
    const meteors = this.getComponentWithName('liuxing', Skeleton);
    if (!this.isActive() || !meteors) return;
    playSound(AudioPath.METEOR_SHOWER);
    meteors.node.active = true;
    // Whatever becomes of the page, the screen is free again.
    await blockInput(() => Promise.race([meteors.play('meteor2'), delayPromise(SHOWER)]));
    if (this.isValid()) meteors.node.active = false;
  }

  /** What guides point at. */
  rectOf(name: 'players' | 'tip' | 'reward' | 'sky_note'): Rect | undefined {
    if (name === 'players') return this.balloon;
    return this.getNodeWithName(name)?.visibleWorldBounds;
  }

  /** The player's own, which stands on its name. */
  private get balloon(): Rect | undefined {
    const words = this.racers[0]?.getNodeWithName('scoreBg')?.visibleWorldBounds;
    return words && new Rect(words.x, words.y, words.width, words.height + words.width * BALLOON);
  }

  protected override guide(): boolean {
    return startGuide('SkyCompetitionGuideChecker');
  }

  protected get rules(): SkyController | undefined {
    return Entry.getController('SkyController');
  }

  protected get page(): SkyCompetitionViewController | undefined {
    return Entry.getController('SkyCompetitionViewController');
  }

  protected get prizeWindow(): RankRewardController | undefined {
    return Entry.getController('SkyTravelRankRewardViewController');
  }

  protected makeRacer(slot: number): SkyTravelPlayerView {
    return new SkyTravelPlayerView(this, slot);
  }

  /** Everybody flies to the cloud over him; what lies there is what his place wins now. */
  protected override boxOf({ slot }: Runner): number {
    return slot + 1;
  }

  protected override placeOf(cloud: number): number {
    return this.prizes[cloud - 1] ?? cloud;
  }

  protected override draw(): void {
    this.layPrizes(IN_ORDER);
    super.draw();
  }

  protected override stand(runner: Runner<SkyTravelPlayerView>): void {
    const { slot, racer, player } = runner;
    this.layPrizes(this.prizes.map((place, cloud) => (cloud === slot ? player.rankId : place)));
    racer.showPlace(this.getSpriteFrameWithName(`medal_${player.rankId}`));
    super.stand(runner);
  }

  protected async handOut(): Promise<void> {
    const gifts = this.rules?.takeRainbow() ?? [];
    if (gifts.length) {
      await this.catchStar();
      await showRewards(gifts);
    }
    if (!this.isActive() || !(await this.fetchPrize())) return;
    this.rules?.checkNextStage();
    await this.notes?.refresh();
    if (this.isActive()) this.drawNote();
  }

  protected override async follow(): Promise<void> {
    await super.follow();
    this.showNews();
  }

  protected override drawButtons(): void {
    super.drawButtons();
    const isOver = this.rules?.isActivityEnd ?? false;
    this.setNodeActive('game_over', isOver);
    if (isOver) this.setNodeActive('goto_broad', false);
  }

  private layPrizes(places: readonly number[]): void {
    this.prizes = places;
    for (const [cloud, place] of places.entries()) {
      for (const thing of ['chest', 'medal']) {
        const sprite = this.getComponentWithName(`${thing}_${cloud + 1}`, Sprite);
        const frame = this.getSpriteFrameWithName(`${thing === 'chest' ? 'box' : 'medal'}_${place}`);
        if (sprite && frame) sprite.spriteFrame = frame;
      }
    }
  }

  /** Until the next touch. */
  private explainRainbow(): void {
    this.setNodeActive('rainbow_tips', true);
    engine.touches.screen.once(TouchEvent.Start, () => this.setNodeActive('rainbow_tips', false), this);
  }

  private get notes() {
    return Entry.getController('SkyTaskController');
  }

  /** One after another, and never over a prize: done tasks, a wish that was left open, a notebook that is worth a look. */
  private showNews(): void {
    const { rules } = this;
    const isBusy = this.isHandingOut || this.isTelling || isGuided() || isNoteOpen();
    if (!rules || !this.isActive() || isBusy || rules.hasRewardReceive()) return;
    if (this.done.length) void this.tellDone();
    else if (rules.wish.isOpen) Entry.getController('SkyWishViewController')?.showView();
    else if (this.notes?.wantsToOpen()) Entry.getController('SkyTaskViewController')?.showView(true);
  }

  private noteDone(tasks: readonly SkyTaskRow[]): void {
    this.drawNote();
    // Who reads the notebook sees it there.
    if (!isNoteOpen()) this.done = [...this.done, ...tasks];
    this.showNews();
  }

  /** The first time the notebook opens after it. */
  private async tellDone(): Promise<void> {
    const position = this.getNodeWithName('sky_note')?.worldPosition ?? ZERO;
    const news: DoneTasks = { position, skyTasks: this.done };
    this.done = [];
    this.isTelling = true;
    await showAndWait(Entry.getController('SkyTaskCompletePopViewController'), news);
    this.isTelling = false;
    const { record } = this.rules ?? {};
    if (!this.isActive() || !record) return;
    if (record.taskAutoShow) {
      this.showNews();
      return;
    }
    record.taskAutoShow = true;
    Entry.getController('SkyTaskViewController')?.showView(true);
  }

  /** The star of a caught rainbow waits for a finger; its present is in the save already. */
  private async catchStar(): Promise<void> {
    const star = this.getNodeWithName('star');
    if (!star || !this.isActive()) return;
    playSound(AudioPath.PB_LEVEL_SHOW);
    this.setNodeActive('star_node', true);
    void tween(star).set({ y: 300, scale: 0.3 }).to(0.5, { y: 0, scale: 1 }, { easing: 'sineOut' }).finished();
    await new Promise<void>((resolve) => {
      this.starCaught = resolve;
    });
    this.starCaught = undefined;
    playSound(AudioPath.CHESS_JUMPING);
    this.setNodeActive('star_node', false);
  }

  /** The more meteor pieces were won, the higher the page lies in the sky. */
  private sinkGround(seconds: number): void {
    const { meteorPieceGet = 0 } = this.rules?.record ?? {};
    const height = Math.min(1, meteorPieceGet / packNumber('meteorPieces'));
    const y = -height * HEAVEN;
    for (const name of ['cloth', 'heaven'] as const) {
      const ground = this.getNodeWithName(name);
      if (!ground || ground.y === y) continue;
      engine.tweens.stopAllByTarget(ground);
      if (seconds) tween(ground).to(seconds, { y }, { easing: 'sineOut' }).start();
      else ground.y = y;
    }
  }

  private drawNote(): void {
    const { notes } = this;
    const canWish = drawProgress(this, 'note_progressBar', 'note_progress_label', notes?.wishTask);
    this.setNodeActive('note_dot', canWish || (notes?.dueTasks.length ?? 0) > 0);
  }

  private drawRainbow(): void {
    const { inRainbowEvent = false, rainbowInterval = 0 } = this.rules ?? {};
    this.setNodeActive('sky_rainbow', rainbowInterval > 0);
    this.setNodeActive('arch', inRainbowEvent);
    this.setText('rainbow_end_time', TickManager.formatTimeWithoutUnit(rainbowInterval));
  }
}
