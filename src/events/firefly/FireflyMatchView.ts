import { STAY } from '#activity/kit/pages/helpWindow';
import { countDown } from '#activity/kit/widgets/countDown';
import { guideManager, startGuide } from '#common/guides';
import { amountText } from '#common/rewards/amountText';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { isMe } from '#data/isMe';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { ExclusiveRunner } from '#framework/views/ExclusiveRunner';
import { playSkippable } from '#framework/views/playSkippable';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import type { NsReceiveFireflyForestReward as Prize } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { ClimbingTeam } from './ClimbingTeam';
import type { FireflyMatchController } from './FireflyMatchController';
import { type FireflyMatchViewController, FireflyViewOpenType as From } from './FireflyMatchViewController';
import { FireflyReceiveViewType } from './FireflyReceiveViewController';

/** Seconds from the moment when the treasure starts to open until the reward is claimed. */
const TREASURE_SECONDS = 2;

const REPORT_NUMBERS: Readonly<Record<From, number>> = {
  [From.ClickButton]: 2,
  [From.CheckOver]: 0,
  [From.WindUpFormOpenGame]: 0,
  [From.IconClick]: 1,
};

/**
 * The page of the match. Two teams fly from lantern to lantern up a tree.
 * The page first shows the values that the player saw last, then animates the changes. If the match is over, it claims
 * the reward.
 */
@registerClass('FireflyMatchView')
export class FireflyMatchView extends BaseView<'remote/-firefly/matchview/prefab/firefly_match_view'> {
  private ownTeam: ClimbingTeam | undefined;
  private rivalTeam: ClimbingTeam | undefined;
  private readonly runner = new ExclusiveRunner();
  private needsUpdate = false;

  override onInit(): void {
    countDown(this, Entry.getController('FireflyController')?.activity);
    this.ownTeam = this.teamOf('self_bottles', 'ours_firefly');
    this.rivalTeam = this.teamOf('enemy_bottles', 'enemy_firefly');
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    this.addClickEventListenerByName('rule_btn', () =>
      Entry.getController('FireflyRuleViewController')?.showView(STAY),
    );
    this.addClickEventListenerByName('gift_btn', () =>
      Entry.getController('FireflyGiftPackViewController')?.showView(),
    );
    this.addClickEventListenerByName('collect_btn', () => {
      PlatformManager.instance.platform?.vibrate(VibrateType.Light);
      this.page?.goToBoard();
    });
    this.addClickEventListenerByName('click_treasure', () => this.touchTreasure());
    this.addClickEventListenerByName('check_button', () => this.showRewardPanel(false));
    this.addEventListener(EventName.FIREFLY_UPDATA, () => void this.animateChanges());
    this.addEventListener(EventName.GUIDE_END, () => void this.animateChanges());
  }

  override onOpen(from = From.ClickButton): void {
    trackEvent('match_activity_open', { open_type: REPORT_NUMBERS[from as From] });
    const { match } = this;
    if (match) match.matchViewShowing = true;
    this.setNodeActive('gift_btn', Entry.getController('FireflyGiftPackViewController')?.isShowActivityBtn() ?? false);
    this.setNodeActive('feast', false);
    this.showRewardPanel(false);
    this.showRewardPictures();
    this.showNames();
    this.showSeenValues();
  }

  override onOpenAnimationComplete(): void {
    void this.animateChanges();
  }

  override onClose(): void {
    if (this.match) this.match.matchViewShowing = false;
  }

  /** World bounds of a part of the page, for the tutorial. */
  rectOf(what: 'own' | 'rivals' | 'teams' | 'treasure' | 'slogan'): Rect | undefined {
    const { now, matchData } = this.match ?? {};
    const goal = matchData?.targetScore ?? 0;
    if (what === 'own') return this.ownTeam?.rectOf(goal, now?.ownTotal ?? 0);
    if (what === 'rivals') return this.rivalTeam?.rectOf(goal, now?.rivalTotal ?? 0);
    const names = { teams: 'score_board', treasure: 'click_treasure', slogan: 'text_layout' } as const;
    return this.getNodeWithName(names[what])?.worldBounds;
  }

  private get match(): FireflyMatchController | undefined {
    return Entry.getController('FireflyMatchController');
  }

  private get page(): FireflyMatchViewController | undefined {
    return Entry.getController('FireflyMatchViewController');
  }

  private teamOf(lanterns: 'self_bottles' | 'enemy_bottles', fliers: 'ours_firefly' | 'enemy_firefly') {
    const [hooks, team] = [this.getNodeWithName(lanterns)?.children, this.getNodeWithName(fliers)];
    return hooks && team && new ClimbingTeam(this, [...hooks], team);
  }

  /**
   * Animates all changes, including those that arrive during the animation. Then shows the end of the match if it is
   * over. Does nothing during a tutorial, because this function is called again when the tutorial ends.
   */
  private async animateChanges(): Promise<void> {
    this.needsUpdate = true;
    if (this.runner.isBusy || !this.isActive() || guideManager()?.isExecuting()) return;
    await this.runner.run(async () => {
      while (this.needsUpdate && this.isActive()) {
        this.needsUpdate = false;
        this.match?.checkGameOver();
        await this.animateTeams();
      }
      if (this.isActive() && this.match?.getIsGameOver) await this.showEnd();
    });
    if (this.isActive() && !this.match?.getIsGameOver) startGuide('checkFireflyMatchBeginGuide');
  }

  /** Animates both teams to their current lanterns. A touch skips the animation. */
  private async animateTeams(): Promise<void> {
    const { match, ownTeam, rivalTeam } = this;
    if (!match?.matchData || !ownTeam || !rivalTeam) return;
    const { now, seen, getIsGameOver: isOver, getIsWin: isWon } = match;
    const { targetScore: goal } = match.matchData;
    const treasure = this.getNodeWithName('click_treasure');
    match.seen = now;
    this.countUp('my_score_label', now.ownScore);
    this.countUp('first_score_label', now.bestScore);
    if (!isOver && now.ownTotal === seen.ownTotal && now.rivalTotal === seen.rivalTotal) return;
    const climb = () =>
      Promise.all([
        ownTeam.climb(goal, seen.ownTotal, now.ownTotal, isOver && isWon ? treasure : undefined),
        rivalTeam.climb(goal, seen.rivalTotal, now.rivalTotal, isOver && !isWon ? treasure : undefined),
      ]);
    await playSkippable(this, [climb], (isSkipped) => {
      if (isSkipped) this.showSeenValues();
    });
  }

  /** Shows the end of the match and claims the reward. If the player's team has won, the treasure opens first. */
  private async showEnd(): Promise<void> {
    const { match } = this;
    if (!match) return;
    const isWon = match.getIsWin;
    if (isWon) await blockInput(() => this.openTreasure(match.isBest));
    if (!this.isActive()) return;
    const [stage, score] = [match.matchData?.level ?? 0, match.now.ownScore];
    const report = { match_stage: stage, own_rank: match.place, own_num: score };
    const claim = await match.receiveReward();
    if (claim.outcome === 'granted') {
      trackEvent('match_finish', report);
      await this.showReward(claim.content, isWon, { match_stage: stage, own_score: score });
    } else this.showFailure(claim.outcome === 'refused' ? claim.code : undefined);
  }

  /** Shows the granted reward, if there is one, and closes the page at the end. */
  private async showReward({ groupReward, rankReward }: Prize, isWon: boolean, report: EventParameters): Promise<void> {
    const hasReward = Boolean(groupReward || rankReward);
    if (hasReward) {
      trackEvent('match_gift_get', { ...report, gift_type: groupReward && rankReward ? 2 : isWon ? 1 : 3 });
      // Only winners get a reward for their place in the team. So a `rankReward` means that the server counts the match
      // as won.
      const viewType = isWon || rankReward ? FireflyReceiveViewType.WinView : FireflyReceiveViewType.FailedView;
      await showAndWait(Entry.getController('FireflyReceiveViewController'), { viewType, groupReward, rankReward });
    }
    if (Entry.getController('FireflyController')?.isPlayable) {
      await showAndWait(Entry.getController('FireflyEndViewController'), { isFail: !hasReward });
    }
    this.page?.hideView();
  }

  private showFailure(code: EnErrorCode | undefined): void {
    const isRunning = code === EnErrorCode.CODE_INVALID_REWARD;
    // True if the reward was granted before. It is already in the save.
    const wasGranted = code === EnErrorCode.CODE_GOT_REWARD;
    if (!wasGranted) TipsManager.instance?.show(isRunning ? 'firefly_match_runs' : 'UI_internet_error');
    // After other errors the page stays open, so that the player can tap the treasure again.
    if (wasGranted || isRunning) this.page?.hideView();
  }

  private async openTreasure(isBest: boolean): Promise<void> {
    playSound(AudioPath.REWARD_OPEN);
    const feast = this.getComponentWithName('feast', Opacity);
    this.setNodeActive('feast', true);
    if (feast) tween(feast).set({ opacity: 0 }).to(0.8, { opacity: 255 }).start();
    for (const name of isBest ? (['group_treasure', 'that_treasure'] as const) : (['group_treasure'] as const)) {
      void this.getComponentWithName(name, Skeleton)?.playInto('open', 'idle_open');
    }
    await delayPromise(TREASURE_SECONDS);
  }

  private touchTreasure(): void {
    if (this.match?.getIsGameOver) void this.animateChanges();
    else this.showRewardPanel(!this.getNodeWithName('checker_view')?.active);
  }

  private showRewardPanel(isShown: boolean): void {
    this.setNodeActive('checker_view', isShown);
    this.setNodeActive('check_button', isShown);
  }

  private showRewardPictures(): void {
    const { groupReward = '', rankReward = '' } = this.match?.matchData ?? {};
    const rewards = [groupReward, rankReward].flatMap((id) => FunctionsUtils.convertConfigPropsToPbDatas(id));
    for (const k of [1, 2, 3, 4] as const) {
      const reward = rewards[k - 1];
      this.setNodeActive(`reward_cell${k}`, reward !== undefined);
      RewardManager.showReward(this.getComponentWithName(`reward${k}`, Sprite), reward);
      this.setText(`reward_label${k}`, amountText(reward));
    }
  }

  private showNames(): void {
    const { team = [], rivals = [] } = this.match ?? {};
    // The first firefly is next to the lantern, so it gets the player's name.
    this.ownTeam?.showNames([...team].sort((a, b) => Number(isMe(b)) - Number(isMe(a))));
    this.rivalTeam?.showNames(rivals);
  }

  /** Shows the values that the player saw last, without animation. */
  private showSeenValues(): void {
    const { matchData, seen } = this.match ?? {};
    if (!matchData || !seen) return;
    this.setText('trage_score', matchData.targetScore);
    this.setText('my_score_label', seen.ownScore);
    this.setText('first_score_label', seen.bestScore);
    this.ownTeam?.show(matchData.targetScore, seen.ownTotal);
    this.rivalTeam?.show(matchData.targetScore, seen.rivalTotal);
  }

  private countUp(name: 'my_score_label' | 'first_score_label', endValue: number): void {
    const label = this.getComponentWithName(name, Label);
    if (label) TweenUtils.labelRollAnimation({ label, endValue });
  }
}
