import { startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import { ProgressBar } from '#engine/components/ProgressBar';
import type { Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { RacePage } from '../racing/RacePage';
import type { RankRewardController } from '../racing/rankReward';
import type { SkyCompetitionViewController } from './SkyCompetitionViewController';
import type { SkyController } from './SkyController';
import type {} from './SkyTaskViewController';
import { SkyTravelPlayerView } from './SkyTravelPlayerView';
import type {} from './SkyWishViewController';

/** The balloon race: five balloons rise to the clouds on which the prizes stand. */
@registerClass('SkyCompetitionView')
export class SkyCompetitionView extends RacePage<SkyTravelPlayerView> {
  viewPrefabDirectory(): string {
    return 'remote/-activity/-sky/-competition/competition_view/prefab';
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('SkyRuleViewController')?.showView());
    this.addClickEventListenerByName('sky_note', () => Entry.getController('SkyTaskViewController')?.showView());
    for (const event of [EventName.SKY_TASK_COMMIT, EventName.SKY_TASK_CAN_REWARD])
      this.addEventListener(event, () => this.drawNote());
    this.loopCall(1, 1, () => this.drawRainbow());
  }

  override onOpen(): void {
    super.onOpen();
    const { record } = this.rules ?? {};
    if (record) record.isParticipated = true;
    this.drawNote();
    this.drawRainbow();
    void Entry.getController('SkyTaskController')
      ?.refresh()
      .then(() => this.isActive() && this.drawNote());
  }

  override onOpenAnimationComplete(): void {
    super.onOpenAnimationComplete();
    // Whoever has left an open wish comes back to it.
    if (this.rules?.wish.isOpen && !this.rules.hasRewardReceive())
      Entry.getController('SkyWishViewController')?.showView();
  }

  /** What guides point at. */
  rectOf(name: 'players' | 'tip' | 'reward' | 'sky_note'): Rect | undefined {
    if (name === 'players') return this.racers[0]?.getNodeWithName('scoreBg')?.worldBounds;
    return this.isActive() ? this.getNodeWithName(name)?.worldBounds : undefined;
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

  protected async handOut(): Promise<void> {
    const gifts = this.rules?.takeRainbow() ?? [];
    if (gifts.length) await showRewards(gifts);
    if (!this.isActive() || !(await this.fetchPrize())) return;
    this.rules?.checkNextStage();
    await Entry.getController('SkyTaskController')?.refresh();
    if (this.isActive()) this.drawNote();
  }

  private drawNote(): void {
    const notes = Entry.getController('SkyTaskController');
    const { wishTask } = notes ?? {};
    const [has, wants] = wishTask ? [notes?.progressOf(wishTask) ?? 0, wishTask.condition[0] ?? 1] : [0, 1];
    const bar = this.getComponentWithName('note_progressBar', ProgressBar);
    if (bar) bar.progress = Math.min(1, has / wants);
    this.setText('note_progress_label', `${has}/${wants}`);
    this.setNodeActive('note_dot', has >= wants || (notes?.dueTasks.length ?? 0) > 0);
  }

  private drawRainbow(): void {
    const { inRainbowEvent = false, rainbowInterval = 0 } = this.rules ?? {};
    this.setNodeActive('sky_rainbow', inRainbowEvent);
    this.setNodeActive('arch', inRainbowEvent);
    this.setText('rainbow_end_time', TickManager.formatTimeWithoutUnit(rainbowInterval));
  }
}
