/*
 * Fills the pass area of the album page from the current state of the season's activity and its
 * pass. `update` first decides whether the area is visible at all, then shows either the points or
 * a text that replaces them, and finally lets the rewards of the next level take turns in one
 * picture. It keeps no state between calls, so it has to be called again after the pass or the
 * season has changed.
 */
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { SDKManager } from '#platform/SDKManager';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { showAlternately } from '#shell/rewards/showAlternately';
import { CardController } from '../CardController';
import { seasonPassProgress } from '../season/seasonPoints';
import type { CardView } from './CardView';

/**
 * Looked up again for each use, since the controller may be undefined.
 */
const getPass = () => Entry.getController('CardBattlepassViewController');

/** Shows the player's progress on the season's pass, and the rewards of the next level. */
export class PassBar {
  constructor(private readonly page: CardView) {}

  update(): void {
    const { page } = this;
    const pass = getPass();
    const event = CardController.instance?.cardActivity;
    // Needs a pass, available payment and an activity that is online and already open. Past the
    // early return below, TypeScript also knows from this constant that `pass` and `event` are
    // defined.
    const isShown =
      pass !== undefined && SDKManager.Pay.hasPay && event?.isOnline() === true && !event.isOnlineButNotOpen();
    page.setNodeActive('progress_container', isShown);
    if (!isShown) return;
    const bar = page.getComponentWithName('progress_bar', ProgressBar);
    const { levelProgress, text } = seasonPassProgress(pass);
    if (bar) bar.progress = levelProgress;
    page.setText('progress_text', text);
    // The end text and the points exclude each other: exactly one of the two nodes is active.
    const end = this.getEndText(event.isOnlineButClose());
    page.setNodeActive('progress_text', end === undefined);
    page.setNodeActive('pass_complete', end !== undefined);
    page.setText('pass_complete', end ?? '');
    const picture = page.getComponentWithName('reward_icon', Sprite);
    showAlternately(picture, pass.getNextLevelReward(), (reward) => this.showNext(picture, reward));
  }

  /** Returns the text that replaces the points if the season is over or the pass is complete. Otherwise undefined. */
  private getEndText(isOver: boolean): string | undefined {
    // The end of the season comes first, so a completed pass shows this text too once the season
    // is over.
    if (isOver) return i18nManager.getLabel('card_season_over');
    const pass = getPass();
    if (!pass?.getFinishAll()) return undefined;
    // A complete pass has two texts, depending on whether rewards are still waiting to be
    // collected.
    return i18nManager.getLabel(pass.isHasUnGeted() ? 'pass_all_done' : 'pass_all_taken');
  }

  private showNext(picture: Sprite | undefined, reward: RewardItem | undefined): void {
    RewardManager.showReward(picture, reward);
    // A missing reward counts as 0. The number appears only from 2 on, so a single item is shown
    // without it.
    const amount = reward?.amount ?? 0;
    this.page.setNodeActive('reward_num', amount > 1);
    this.page.setText('reward_num', amount);
  }
}
