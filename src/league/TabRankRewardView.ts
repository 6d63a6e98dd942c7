/*
 * Runs the window in which results are claimed, in one of two modes chosen by the opening data.
 * For a chest, control goes from the tap on the mask through the opening animation and the flight
 * of the rewards to a second tap, which hands the record to the controller. For titles, it creates
 * one card each and hands over to the controller through the confirm button. The view claims
 * nothing itself and does not close itself; the controller does both. The current record is shared
 * by these steps, and they compare it after each wait to notice that another result has taken
 * over.
 */
import { FigureLoader } from '#activity/entrances/list/FigureLoader';
import { Layout } from '#engine/components/Layout';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import type { GameRankSettleRecord } from '#net/SingleRoomState';
import { RewardItem } from '#shell/rewards/RewardItem';
import { chestOf } from './grades';
import { TabHonorRewardView } from './TabHonorRewardView';
import {
  type HonorItem,
  type RankAwardOpening,
  rewardsOf,
  type TabRankRewardViewController,
} from './TabRankRewardViewController';

const SLOTS = ['rewardRoot01', 'rewardRoot02', 'rewardRoot03'] as const;
const REWARD_DISTANCE = 186;

/**
 * Shows a result of the league: a chest, or the titles that the player has won. The first tap opens the chest, and the
 * next one claims its rewards.
 */
@registerClass('TabRankRewardView')
export class TabRankRewardView extends BaseView<'remote/-tabrank/main/prefab/reward/tab_rank_reward_view'> {
  /**
   * The chest on display, or undefined while titles are shown. The tap handlers do nothing without
   * it.
   */
  private record: GameRankSettleRecord | undefined;
  private chest: FigureLoader | undefined;
  /**
   * The child views created for the current opening, kept so that `clear` can destroy them before
   * the next one.
   */
  private cells: readonly RewardItem[] = [];
  private cards: readonly TabHonorRewardView[] = [];

  override onInit(): void {
    const chest = this.getNodeWithName('reward_spine');
    this.chest = chest && new FigureLoader(chest);
    this.addClickEventListenerByName('all_mask', () => void this.openChest());
    this.addClickEventListenerByName('screen', () => {
      if (this.record) void this.rules.onGoOnHandle(this.record);
    });
    this.addClickEventListenerByName('confirm', () => void this.rules.handleHonors());
  }

  /**
   * The controller opens this window once per chest and again for the titles, so the content of
   * the previous opening must be removed first.
   */
  override onOpen(opening: RankAwardOpening): void {
    this.clear();
    this.setNodeActive('prop_award_panel', opening.isProp);
    this.setNodeActive('honor_panel', !opening.isProp);
    if (opening.isProp) this.showChest(opening.record);
    else this.showHonors(opening.honors);
  }

  override onDestroy(): void {
    this.chest?.clear();
  }

  private get rules(): TabRankRewardViewController {
    return this.viewController as TabRankRewardViewController;
  }

  private clear(): void {
    for (const each of [...this.cells, ...this.cards]) {
      // The node is read before the view is destroyed, so that it can still be destroyed
      // afterwards.
      const { node } = each;
      each.destroy();
      node?.destroy();
    }
    this.cells = [];
    this.cards = [];
  }

  /**
   * Puts the window in its closed-chest state: the mask takes the first tap, while the screen that
   * claims the rewards stays inactive until `openChest` has finished.
   */
  private showChest(record: GameRankSettleRecord): void {
    this.record = record;
    const grade = Entry.getController('TabRankViewController')?.LastStage ?? 0;
    const path = `remote/-tabrank/main/spine/box${chestOf(grade, record.rank)}/PHBgiftBox`;
    void this.chest?.show(path, 'idle');
    this.setText('ranking_label', record.rank);
    for (const name of ['all_mask', 'ranking_sprite', 'go_btn'] as const) this.setNodeActive(name, true);
    this.setNodeActive('screen', false);
    for (const name of SLOTS) this.setNodeActive(name, false);
    this.showButton('open_label');
  }

  /**
   * Hides the mask at once, so that a second tap can't open the chest again, and activates the
   * claiming screen as its last step.
   */
  private async openChest(): Promise<void> {
    const { record } = this;
    if (!record) return;
    for (const name of ['all_mask', 'ranking_sprite', 'go_btn'] as const) this.setNodeActive(name, false);
    playSound(AudioPath.REWARD_OPEN);
    const chest = this.getComponentWithName('reward_spine', Skeleton);
    await chest?.play('open');
    // During the animation the window may have closed or moved on to another record. Going on
    // would then change the wrong result.
    if (!this.isActive() || this.record !== record) return;
    if (chest?.has('open_idle')) chest.setAnimation('open_idle', true);
    // A failure here is only logged, because the player must still get the button and the screen
    // needed to claim the rewards.
    try {
      await this.showRewards(record);
    } catch (error) {
      Logger.error('The rewards of a chest could not be shown.', error);
    }
    // Checked again, because the animation of the rewards was another wait.
    if (!this.isActive() || this.record !== record) return;
    this.showButton('continue_label');
    this.setNodeActive('go_btn', true);
    this.setNodeActive('screen', true);
  }

  /** Animates the rewards from the chest to their positions. */
  private async showRewards(record: GameRankSettleRecord): Promise<void> {
    const prefab = this.getPrefabWithName('reward_item');
    const from = this.getNodeWithName('reward_spine')?.toWorld();
    if (!prefab || !from) return;
    // There are three slots, so further rewards are not displayed here.
    const rewards = rewardsOf(record).slice(0, SLOTS.length);
    this.cells = SLOTS.flatMap((name, i) => {
      const [slot, reward] = [this.getNodeWithName(name), rewards[i]];
      if (!slot || !reward) return [];
      const node = instantiate(prefab);
      slot.active = true;
      // Centers the row around 0: one reward stands at 0, two at -93 and 93, three at -186, 0 and
      // 186.
      slot.x = (i - (rewards.length - 1) / 2) * REWARD_DISTANCE;
      slot.addChild(node);
      const cell = new RewardItem(this);
      cell.bindNode(node);
      cell.setData(reward);
      return cell;
    });
    await Promise.all(this.cells.map((cell, i) => cell.animShow(from, i)));
  }

  private showButton(frame: string): void {
    const sprite = this.getComponentWithName('go_word', Sprite);
    if (sprite) sprite.spriteFrame = this.getSpriteFrameWithName(frame);
  }

  private showHonors(honors: readonly HonorItem[]): void {
    this.record = undefined;
    const prefab = this.getPrefabWithName('tab_honor_reward_view');
    const layoutNode = this.getNodeWithName('honor_layout');
    this.setNodeActive('confirm', false);
    if (!prefab || !layoutNode) return;
    playSound(AudioPath.RECEIVE_HONOR);
    this.cards = honors.map((honor) => {
      const node = instantiate(prefab);
      layoutNode.addChild(node);
      const card = new TabHonorRewardView(this);
      card.bindNode(node);
      // Each card activates the button when its own animation ends, so the first one to finish
      // makes it available.
      void card.showHonor(honor).then(() => this.setNodeActive('confirm', true));
      return card;
    });
    this.arrange(layoutNode);
  }

  /** Arranges the titles in rows of two. If the last one is alone in its row, it is centered. */
  private arrange(layoutNode: Node): void {
    const layout = layoutNode.getComponent(Layout);
    if (!layout) return;
    layout.enabled = true;
    layout.updateLayout();
    layout.enabled = false;
    const last = this.cards.at(-1);
    if (last && this.cards.length % 2) last.boundNode.x = 0;
  }
}
