import { countDown } from '#activity/kit/countDown';
import { eventPack } from '#activity/kit/eventPack';
import { startGuide } from '#common/guides';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { i18nManager } from '#framework/i18nManager';
import { Logger } from '#framework/Logger';
import { playSound } from '#framework/playSound';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { EnActivityType } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { type FansWarController, PlayerStatus } from './FansWarController';
import type { FansWarMatchViewController } from './FansWarMatchViewController';
import { showStar, starPlays } from './showStar';
import { TugOfFans } from './TugOfFans';
import { titleOf, titleOfLevel } from './titles';

const EVENT = EnActivityType.ACTIVITY_TYPE_ONE_ON_ONE_FANS;

/**
 * The stage. It shows what the save has: a round that is full ends here, and a title that is reached leads on to its road.
 * Whatever closes the page meanwhile, nothing of it is lost.
 */
@registerClass('FansWarMatchView')
export class FansWarMatchView extends BaseView<'remote/-activity/-fanswar/match/prefab/fans_war_match_view'> {
  private readonly tug = new TugOfFans(this);
  private isBusy = false;
  private shownLeft = 0;

  viewPrefabDirectory(): string {
    return 'remote/-activity/-fanswar/match/prefab';
  }

  override onInit(): void {
    countDown(this, this.rules?.activity);
    this.addEventListener(EventName.ONE_ON_ONE_MATCH_BEGIN, () => this.meetRival());
    this.addEventListener(EventName.ONE_ON_ONE_ADD_SCORE, () => void this.follow());
    this.addEventListener(EventName.ONE_ON_ONE_GET_REWARD, () => this.drawHonour());
    this.addClickEventListenerByName('go_btn', () => this.page?.goToBoard());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('FansWarRuleViewController')?.showView());
    this.addClickEventListenerByName('icon_road', () => Entry.getController('WalkOfFameViewController')?.showView());
    this.addClickEventListenerByName('three_pack', () => eventPack.open(EVENT));
  }

  override onOpen(): void {
    this.setNodeActive('three_pack', eventPack.isOnSale(EVENT));
    if (!this.isBusy) this.draw();
  }

  override onOpenAnimationComplete(): void {
    // The tour ends with the search for a rival.
    if (!startGuide('FansWarMatchingViewChecker')) this.rules?.beginMatch();
    startGuide('FansWarFightingViewChecker');
    void this.follow();
  }

  override onClose(): void {
    this.rules?.beginMatch();
  }

  /** What guides point at. */
  rectOf(name: 'round_layer' | 'honor_progress_panel' | 'icon_road' | 'go_btn'): Rect | undefined {
    return this.isActive() ? this.getNodeWithName(name)?.worldBounds : undefined;
  }

  private get page(): FansWarMatchViewController | undefined {
    return Entry.getController('FansWarMatchViewController');
  }

  private get rules(): FansWarController | undefined {
    return Entry.getController('FansWarController');
  }

  private meetRival(): void {
    if (this.isBusy) return;
    this.draw();
    startGuide('FansWarFightingViewChecker');
  }

  /** Somebody has won fans, or the page has just opened: shows it, and what comes of it. */
  private async follow(): Promise<void> {
    if (this.isBusy || !this.isActive()) return;
    this.isBusy = true;
    try {
      if (this.rules?.isRoundComplete) await this.endRound();
      if (this.rules?.dueTitle && this.isActive()) await this.celebrateTitle();
    } catch (error) {
      Logger.error('The end of a round could not be shown.', error);
    } finally {
      this.isBusy = false;
    }
    if (this.isActive()) this.draw(false);
  }

  private async endRound(): Promise<void> {
    const isWon = this.rules?.isAhead ?? false;
    this.drawNumbers();
    await blockInput(async () => {
      await this.tug.move(this.shares);
      if (this.isActive()) await this.cheer(isWon);
    });
    const end = this.isActive() && (await Entry.getController('FansWarOverViewController')?.openOverView());
    if (!end || !this.isActive()) return;
    this.draw();
    if (end.bonus) await this.floatUp('gain', `+${end.bonus}`);
  }

  private async cheer(isWon: boolean): Promise<void> {
    starPlays(this.getNodeWithName('player_anchor'), isWon ? 'win' : 'lose');
    starPlays(this.getNodeWithName('ai_anchor'), isWon ? 'lose' : 'win');
    const crown = this.getNodeWithName('huangguan');
    if (!crown) return;
    crown.x = Math.abs(crown.x) * (isWon ? -1 : 1);
    await tween(crown).delay(0.3).to(0.5, { scale: 0.8 }, { easing: 'backOut' }).delay(0.5).finished();
  }

  private async celebrateTitle(): Promise<void> {
    playSound(AudioPath.PB_LEVEL_UP);
    await blockInput(() => this.floatUp('level_up'));
    if (this.isActive()) Entry.getController('WalkOfFameViewController')?.showView();
  }

  /** Pops up, rises and is gone. */
  private async floatUp(name: 'gain' | 'level_up', words?: string): Promise<void> {
    const node = this.getNodeWithName(name);
    const opacity = node?.getComponent(Opacity);
    if (!node || !opacity) return;
    if (words) this.setText('gain_label', words);
    engine.tweens.stopAllByTarget(node);
    const { y } = node;
    Object.assign(node, { active: true, scale: 0.3 });
    opacity.opacity = 255;
    await tween(node).to(0.3, { scale: 1.1 }, { easing: 'backOut' }).delay(0.5).finished();
    await Promise.all([
      tween(node)
        .to(0.5, { y: y + 100 }, { easing: 'sineIn' })
        .finished(),
      tween(opacity).to(0.5, { opacity: 0 }).finished(),
    ]);
    Object.assign(node, { active: false, y });
  }

  private draw(isAtOnce = true): void {
    const { rules } = this;
    if (!rules) return;
    const isFighting = rules.curPlayerStatus === PlayerStatus.FIGHTING;
    this.setNodeActive('fighting_panel', isFighting);
    this.setNodeActive('matching_panel', !isFighting);
    const crown = this.getNodeWithName('huangguan');
    if (crown) crown.scale = 0;
    showStar(this.getNodeWithName('player_anchor'), rules.record?.look ?? 0);
    showStar(this.getNodeWithName('ai_anchor'), Number(rules.record?.curRoundAiId || 1) - 1);
    this.drawNumbers();
    this.drawHonour();
    void this.tug.move(this.shares, isAtOnce);
  }

  private drawNumbers(): void {
    const { rules } = this;
    const { record, round, fansLeft } = rules ?? {};
    if (!rules || !record || !round || fansLeft === undefined) return;
    const nameOf = (fans: number) => i18nManager.getLabel(titleOf(fans).desc);
    this.setText('player_label1', `粉丝 ${record.accumScore}`);
    this.setText('ai_label1', `粉丝 ${record.curAiAccumScore}`);
    this.setText('player_honor_label', nameOf(record.accumScore));
    this.setText('ai_honor_label', nameOf(record.curAiAccumScore));
    this.setText('player_fans_num', record.curRoundPlayerScore);
    this.setText('ai_fans_num', record.curRoundAiScore);
    this.setText('fans_num', `这一场有 ${round.fansCount} 位粉丝`);
    this.setText('reward_fans_num', `赢下这一场，再送 ${round.rewardFans} 位粉丝`);
    this.setText('total_rounds', `上台 ${record.accumRounds} 场`);
    this.setText('win_rounds', `赢了 ${record.winRounds} 场`);
    this.setText('total_fans', `粉丝 ${record.accumScore}`);
    this.setNodeActive('middle_glow', rules.isAhead && record.curRoundPlayerScore * 2 >= round.fansCount);
    const count = this.getComponentWithName('left_fans_num', LabelChangeAnimation);
    const from = Math.max(fansLeft, this.shownLeft);
    void count?.playAnimationWithInfo({ from, to: fansLeft, duration: from > fansLeft ? 1 : 0 });
    this.shownLeft = fansLeft;
  }

  private drawHonour(): void {
    const { record, nextTitle } = this.rules ?? {};
    if (!record || !nextTitle) return;
    const below = titleOfLevel(record.rewardLevel).fansCount;
    const [done, whole] = [record.accumScore - below, nextTitle.fansCount - below];
    const bar = this.getComponentWithName('accum_fans_progress', ProgressBar);
    if (bar) bar.progress = Math.min(1, Math.max(0, done / whole));
    this.setText('honor_label', `${done}/${whole}`);
    this.setText('next_leftfans_num', done < whole ? `再来 ${whole - done} 位粉丝就有礼物` : '礼物在星光大道等你');
    this.setText('label', i18nManager.getLabel(nextTitle.desc));
    const [reward] = FunctionsUtils.convertConfigPropsToPbDatas(nextTitle.rewardId);
    if (!reward) return;
    RewardManager.showReward(this.getComponentWithName('reward_icon', Sprite), reward);
    this.setText('reward_amount', `x${reward.amount}`);
  }

  private get shares() {
    const { record, round } = this.rules ?? {};
    const pool = round?.fansCount || 1;
    return { player: (record?.curRoundPlayerScore ?? 0) / pool, rival: (record?.curRoundAiScore ?? 0) / pool };
  }
}
