/*
 * Copies the current figures of the event and its pass into the nodes of the scratch page. It
 * keeps no values of its own: each call reads the controllers again, so it can run at any time.
 * `ScratchView` calls `show` when a card is shown, and single parts when only those figures have
 * changed, such as the prices after one cell is opened.
 */
import { amountText } from '#common/rewards/amountText';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { setLabelText } from '#framework/views/setLabelText';
import { RewardManager } from '#shell/rewards/RewardManager';
import { rewardsOfRow } from './ScratchController';
import type { ScratchView } from './ScratchView';

const PRICE_NODES = { free: 'refresh_free', video: 'refresh_ad', diamonds: 'refresh_diamond' } as const;

/**
 * Shows the numbers around the card: the player's coins, the prices, the big prize, and the progress of the event's
 * pass.
 */
export class CardInfo {
  constructor(private readonly page: ScratchView) {}

  show(): void {
    this.showCoins();
    this.showPrice();
    this.showBigPrize();
    this.showPass();
  }

  showCoins(): void {
    this.page.setText('coin_count', this.rules?.scratchCoinCount ?? 0);
  }

  /** Shows the price to open all remaining cells, and the price of a new card. */
  showPrice(): void {
    const { allTakeConsume = 0, cardPrice = 'free' } = this.rules ?? {};
    this.page.setText('all_price', allTakeConsume);
    // A number is a price in diamonds, while "free" and "video" are already keys of `PRICE_NODES`.
    // For example, 15 becomes "diamonds", so the loop activates `refresh_diamond` and deactivates
    // the other two nodes.
    const shown = typeof cardPrice === 'number' ? 'diamonds' : cardPrice;
    for (const [price, node] of Object.entries(PRICE_NODES)) this.page.setNodeActive(node, price === shown);
    this.page.setText('refresh_diamond_label', cardPrice);
  }

  private get rules() {
    return Entry.getController('ScratchController');
  }

  private showBigPrize(): void {
    const rewards = rewardsOfRow(this.rules?.scratchData?.prizeConfigId ?? '');
    // Children and rewards are paired by index. With two rewards and three children, the third
    // child is hidden; rewards beyond the last child are not shown.
    this.page.getNodeWithName('things')?.children.forEach((thing, i) => {
      const reward = rewards[i];
      thing.active = reward !== undefined;
      RewardManager.showReward(thing.child('reward')?.getComponent(Sprite), reward);
      setLabelText(thing.child('count'), amountText(reward));
    });
  }

  private showPass(): void {
    const { page } = this;
    const pass = Entry.getController('ScratchPassCardViewController');
    const isShown = pass?.canVisit('endOfShow') ?? false;
    page.setNodeActive('pass_card', isShown);
    // Stops after the node is hidden, so its texts and bar keep their old values until the pass
    // can be visited.
    if (!pass || !isShown) return;
    const { progress, currentExp, needExp, level } = pass.passCardDisplayData;
    const bar = page.getComponentWithName('pass_progress', ProgressBar);
    if (bar) bar.progress = progress;
    const isOver = pass.getFinishAll();
    page.setText('pass_text', isOver ? '' : `${currentExp}/${needExp}`);
    // The text is set even while levels remain, because `isOver` alone decides below whether its
    // node is visible. Once the pass is finished, this text replaces the experience numbers, which
    // are blanked above.
    page.setText(
      'pass_complete',
      i18nManager.getLabel(pass.getNotHasNextRewards() ? 'pass_all_taken' : 'pass_all_done'),
    );
    page.setNodeActive('pass_complete', isOver);
    page.setText('pass_level', level);
  }
}
