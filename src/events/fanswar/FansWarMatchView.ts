/*
 * Draws both sides of the round from the controller's record, and plays the sequences that follow
 * a gain of fans. Opening the page and score events lead to `showChanges()`, which lets one
 * sequence run at a time: a complete round is animated, settled by the result window and redrawn,
 * then a due title is celebrated. The page may close during each wait, so activity is checked
 * again before going on. Other events redraw at once, or leave the drawing to the running
 * sequence.
 */
import { eventPack } from '#activity/kit/eventPack';
import { runAfterGuide } from '#activity/kit/pages/runAfterGuide';
import { countDown } from '#activity/kit/widgets/countDown';
import { startGuide } from '#common/guides';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { PlayerManager } from '#data/PlayerManager';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { clamp } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { showAndWait } from '#framework/views/showAndWait';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { EnActivityType } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { showAlternately } from '#shell/rewards/showAlternately';
import { FansBar } from './FansBar';
import { type FansWarController, PlayerStatus } from './FansWarController';
import type { FansWarMatchViewController } from './FansWarMatchViewController';
import { playCharacter, showCharacter } from './showCharacter';
import { titleOf, titleOfLevel } from './titles';

const EVENT = EnActivityType.ACTIVITY_TYPE_ONE_ON_ONE_FANS;

/**
 * The page of the fan meeting. It shows the current round, ends a complete round, and opens the road of titles when the
 * player has reached a new title.
 */
@registerClass('FansWarMatchView')
export class FansWarMatchView extends BaseView<'remote/-activity/-fanswar/match/prefab/fans_war_match_view'> {
  private readonly fansBar = new FansBar(this);
  /**
   * Serves as the lock of the page. While it is busy, `onOpen()`, `showOpponent()` and further
   * calls of `showChanges()` don't start drawing or a second sequence, which would disturb the
   * animations of the first.
   */
  private readonly runner = new ExclusiveRunner();
  /** Original y positions of the nodes that `flyUp()` moves. */
  private readonly startHeights: Record<string, number> = {};

  override onInit(): void {
    countDown(this, this.rules?.activity);
    this.addEventListener(EventName.ONE_ON_ONE_MATCH_BEGIN, () => this.showOpponent());
    this.addEventListener(EventName.ONE_ON_ONE_ADD_SCORE, () => void this.showChanges());
    this.addEventListener(EventName.ONE_ON_ONE_GET_REWARD, () => this.showTitleProgress());
    this.addClickEventListenerByName('go_btn', () => this.page?.goToBoard());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('FansWarRuleViewController')?.showView());
    this.addClickEventListenerByName('basic_info_btn', () => this.showInfo(!this.getNodeWithName('info_root')?.active));
    this.addClickEventListenerByName('mask', () => this.showInfo(false));
    this.addClickEventListenerByName('icon_road', () => Entry.getController('WalkOfFameViewController')?.showView());
    this.addClickEventListenerByName('three_pack', () => eventPack.open(EVENT));
  }

  override onOpen(): void {
    this.showInfo(false);
    this.setNodeActive('three_pack', eventPack.isOnSale(EVENT));
    if (!this.runner.isBusy) this.showAll();
  }

  override onOpenAnimationComplete(): void {
    // The order matters: the search for an opponent is begun, or left to the first tutorial,
    // before the tutorial of the fight is tried.
    runAfterGuide(this, () => {
      // If this tutorial starts, its last step starts the search for an opponent.
      if (!startGuide('FansWarMatchingViewChecker')) this.rules?.beginMatch();
      startGuide('FansWarFightingViewChecker');
    });
    void this.showChanges();
  }

  override onClose(): void {
    // Covers a page that closes before the tutorial has reached the step that starts the search.
    // It is called whether or not a search has been started already.
    this.rules?.beginMatch();
  }

  /** World bounds of a node, for the tutorial. */
  rectOf(name: 'round_layer' | 'honor_progress_panel' | 'icon_road' | 'go_btn'): Rect | undefined {
    return this.getNodeWithName(name)?.visibleWorldBounds;
  }

  private get page(): FansWarMatchViewController | undefined {
    return Entry.getController('FansWarMatchViewController');
  }

  private get rules(): FansWarController | undefined {
    return Entry.getController('FansWarController');
  }

  private showOpponent(): void {
    // The result window starts the next search as it closes, so an opponent can arrive while the
    // sequence of the old round is still running. That sequence draws the new state itself when it
    // goes on.
    if (this.runner.isBusy) return;
    this.showAll();
    startGuide('FansWarFightingViewChecker');
  }

  /**
   * Called when the page opens, and when the player or the opponent has won fans. Ends a complete round and celebrates
   * a new title.
   */
  private async showChanges(): Promise<void> {
    // A gain that arrives during a sequence may be dropped here, because the loop condition and
    // the last `showAll()` read the current state again.
    if (this.runner.isBusy || !this.isActive()) return;
    await this.runner.run(async () => {
      // The round is settled first and `dueTitle` is read only afterwards, so a title that falls
      // due through the end of the round is celebrated in the same pass.
      do {
        if (this.rules?.isRoundComplete && !(await this.endRound())) return;
        if (this.rules?.dueTitle && this.isActive()) await this.celebrateTitle();
        // The opponent may have won the last fans of the round during the celebration of the title.
      } while (this.isActive() && this.rules?.isRoundComplete);
    });
    if (!this.isActive()) return;
    // Passing false lets the bars move to their new values instead of jumping there.
    this.showAll(false);
    startGuide('FansWarFightingViewChecker');
  }

  /** Shows the result of a complete round and ends the round. Returns false if the page was closed in the meantime. */
  private async endRound(): Promise<boolean> {
    const isWon = this.rules?.isAhead ?? false;
    this.showNumbers();
    // Input is blocked just for the bars and the victory animation. The block must end before the
    // result window opens, since the player closes that window with a button.
    await blockInput(async () => {
      await this.fansBar.move(this.shares);
      if (this.isActive() && isWon) await this.celebrateWin();
    });
    // The promise resolves after the window's controller has settled the round and begun the next
    // search. The record then no longer has to describe the old round, so the bonus is taken from
    // the returned result. If the page closed during the animation, the window is not opened and
    // this method doesn't settle the round.
    const end = this.isActive() && (await Entry.getController('FansWarOverViewController')?.openOverView());
    if (!end || !this.isActive()) return false;
    this.showAll();
    if (!end.bonus) return true;
    this.setText('gain_label', `+${end.bonus}`);
    await this.flyUp('gain', { by: 50, seconds: 0.8, fades: 0.8 }, () => delayPromise(0.5));
    return true;
  }

  /**
   * Lets the characters move for 0.8 seconds before the crown pops up from scale 0, which
   * `showAll()` has set. The end of the light's animation, not that of the crown, decides when
   * this method returns.
   */
  private async celebrateWin(): Promise<void> {
    playCharacter(this.getNodeWithName('player_anchor'), 'win');
    playCharacter(this.getNodeWithName('ai_anchor'), 'lose');
    await delayPromise(0.8);
    const [crown, light] = [this.getNodeWithName('huangguan'), this.getNodeWithName('circle_vfx')];
    if (!crown || !light || !this.isActive()) return;
    light.active = true;
    tween(crown).to(0.5, { scale: 0.8 }, { easing: 'backOut' }).start();
    await light.getComponent(Skeleton)?.play('an');
    light.active = false;
  }

  private async celebrateTitle(): Promise<void> {
    playSound(AudioPath.PB_LEVEL_UP);
    // Not awaited, because the block below lasts just as long: 0.2 + 0.2 seconds for the pop and
    // 0.5 for the flight make 0.9. Afterwards the road of titles opens and grants the reward.
    void this.flyUp('level_up', { by: 100, seconds: 0.5, fades: 0.4 }, (node) =>
      tween(node).to(0.2, { scale: 1.5 }).to(0.2, { scale: 1 }).finished(),
    );
    await blockInput(() => delayPromise(0.9));
    if (this.isActive()) await showAndWait(Entry.getController('WalkOfFameViewController'));
  }

  /** Shows a node for a moment, then moves it up while it fades out. */
  private async flyUp(
    name: 'gain' | 'level_up',
    { by, seconds, fades }: { readonly by: number; readonly seconds: number; readonly fades: number },
    appear: (node: Node) => Promise<unknown>,
  ): Promise<void> {
    const node = this.getNodeWithName(name);
    const opacity = node?.getComponent(Opacity);
    if (!node || !opacity) return;
    // A previous flight of the same node may still be running. Its tweens would pull against the
    // new ones on position and opacity.
    for (const moved of [node, opacity]) engine.tweens.stopAllByTarget(moved);
    // Stored on the first flight only. If a flight from 200 to 300 were interrupted at 260, taking
    // the current height again would let the node climb higher with each interruption.
    this.startHeights[name] ??= node.y;
    Object.assign(node, { active: true, scale: 1, y: this.startHeights[name] });
    opacity.opacity = 255;
    await appear(node);
    // The delay makes the fade end together with the movement: `level_up` starts to fade after 0.5
    // - 0.4 = 0.1 seconds, `gain` at once. So `fades` must not be greater than `seconds`.
    tween(opacity)
      .delay(seconds - fades)
      .to(fades, { opacity: 0 })
      .start();
    await tween(node)
      .to(seconds, { y: node.y + by }, { easing: 'sineIn' })
      .finished();
    node.active = false;
  }

  private showInfo(isOpen: boolean): void {
    this.setNodeActive('info_root', isOpen);
    this.setNodeActive('mask', isOpen);
  }

  /**
   * Redraws the whole page from the controller. With `isAtOnce` the bars jump to their values, as
   * needed for a page that has just opened or a new round; otherwise they move. The crown goes
   * back to scale 0 each time, so it is visible only after a win has been celebrated.
   */
  private showAll(isAtOnce = true): void {
    const { rules } = this;
    if (!rules) return;
    const isFighting = rules.curPlayerStatus === PlayerStatus.FIGHTING;
    this.setNodeActive('fighting_panel', isFighting);
    this.setNodeActive('matching_panel', !isFighting);
    const crown = this.getNodeWithName('huangguan');
    if (crown) crown.scale = 0;
    showCharacter(this.getNodeWithName('player_anchor'), rules.record?.characterIndex ?? 0);
    // Ids of opponents count from 1, indexes of characters from 0: id 3 becomes index 2. Without
    // an opponent, the fallback 1 gives index 0 instead of -1.
    showCharacter(this.getNodeWithName('ai_anchor'), Number(rules.record?.curRoundAiId || 1) - 1);
    this.showNumbers();
    this.showTitleProgress(isAtOnce);
    void this.fansBar.move(this.shares, isAtOnce);
  }

  private showNumbers(): void {
    const { rules } = this;
    const { record, round, fansLeft } = rules ?? {};
    // `fansLeft` is compared with undefined because 0 is a valid value: it must still be shown
    // when the last fans of the round have been won.
    if (!rules || !record || !round || fansLeft === undefined) return;
    const nameOf = (fans: number) => i18nManager.getLabel(titleOf(fans).desc);
    this.setText('player_label1', i18nManager.getLabel('fans_total_own', [record.accumScore]));
    this.setText('ai_label1', i18nManager.getLabel('fans_total_rival', [record.curAiAccumScore]));
    this.setText('player_honor_label', nameOf(record.accumScore));
    this.setText('ai_honor_label', nameOf(record.curAiAccumScore));
    this.setText('player_fans_num', record.curRoundPlayerScore);
    this.setText('ai_fans_num', record.curRoundAiScore);
    this.setText('fans_num', i18nManager.getLabel('fans_of_round', [round.fansCount]));
    this.setText('reward_fans_num', i18nManager.getLabel('fans_for_winner', [round.rewardFans]));
    this.setText('total_rounds', i18nManager.getLabel('fans_rounds', [record.accumRounds]));
    this.setText('win_rounds', i18nManager.getLabel('fans_rounds_won', [record.winRounds]));
    this.setText('total_fans', i18nManager.getLabel('fans_count', [record.accumScore]));
    const { userData } = PlayerManager.instance ?? {};
    // An empty nickname also falls back to the user id, which `??` would not do.
    this.setText('name', userData?.playerData.nickName || userData?.userId || '');
    // The glow needs a lead and at least half of the round's fans. In a round of 100, a player
    // leading by 50 to 30 gets both nodes, and one leading by 30 to 20 gets only `middle`. If he
    // is not ahead and the opponent has 50, both are hidden.
    this.setNodeActive('middle_glow', rules.isAhead && record.curRoundPlayerScore * 2 >= round.fansCount);
    this.setNodeActive('middle', rules.isAhead || record.curRoundAiScore * 2 < round.fansCount);
    const count = this.getComponentWithName('left_fans_num', LabelChangeAnimation);
    void count?.playAnimationWithInfo({ from: round.fansCount, to: fansLeft, duration: 1 });
  }

  private showTitleProgress(isAtOnce = false): void {
    const { record, nextTitle } = this.rules ?? {};
    if (!record || !nextTitle) return;
    const below = titleOfLevel(record.rewardLevel).fansCount;
    // Progress counts from the title already granted, not from zero. With titles at 100 and 300
    // fans, a player with 150 has done 50 of 200, a quarter of the bar. Until a due title is
    // granted, `done` can exceed `neededFans`: the bar is then clamped to 1, while the text keeps
    // the real numbers.
    const [done, neededFans] = [record.accumScore - below, nextTitle.fansCount - below];
    const bar = this.getComponentWithName('accum_fans_progress', ProgressBar);
    const progress = clamp(done / neededFans, 0, 1);
    if (bar)
      tween(bar)
        .to(isAtOnce ? 0 : 1, { progress })
        .start();
    this.setText('honor_label', `${done}/${neededFans}`);
    this.setText(
      'next_leftfans_num',
      done < neededFans
        ? i18nManager.getLabel('fans_to_gift', [neededFans - done])
        : i18nManager.getLabel('fans_gift_waits'),
    );
    this.setText('label', i18nManager.getLabel(nextTitle.desc));
    const picture = this.getComponentWithName('reward_icon', Sprite);
    // The picture and the amount are set in the same callback, so they belong to the same reward
    // when a title has several.
    showAlternately(picture, FunctionsUtils.convertConfigPropsToPbDatas(nextTitle.rewardId), (reward) => {
      if (!reward) return;
      RewardManager.showReward(picture, reward);
      this.setText('reward_amount', `x${reward.amount}`);
    });
  }

  private get shares() {
    const { record, round } = this.rules ?? {};
    // Dividing by 1 keeps the shares finite while there is no round or its number of fans is 0.
    const pool = round?.fansCount || 1;
    return { player: (record?.curRoundPlayerScore ?? 0) / pool, opponent: (record?.curRoundAiScore ?? 0) / pool };
  }
}
