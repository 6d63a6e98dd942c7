/*
 * Fills the award window from the controller's current `record` and sends a tap back to
 * `onGoOnHandle`, which claims the reward and hides the window. Nodes are looked up once in
 * `onInit`, while everything that depends on the record is set in `onOpen`, because the controller
 * shows the same window for one record after another. The controller must therefore set `record`
 * before it shows the window.
 */
import { FigureLoader } from '#activity/entrances/list/FigureLoader';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { Skeleton } from '#engine/components/Skeleton';
import { EventName } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { lookOf } from '#pass/PassLook';
import { passes } from '#pass/passes';
import { EnRankType as Type } from '#schema/pb';
import type { BaseRankAwardViewController } from './BaseRankAwardViewController';
import { BaseRankAwardItem } from './common/BaseRankAwardItem';

const CELLS = ['awardItem01', 'awardItem02', 'awardItem03'] as const;
/** Number of different chests: one for each of the first three places, and one for all others. */
const CHEST_COUNT = 4;

/** Shows the player's place in an ended ranking and the rewards for it. A tap claims them. */
export abstract class BaseRankAwardView extends BaseView<'remote/-passCard/-mainPassCard/rank/prefab/main_rank_award_view'> {
  private awards: readonly BaseRankAwardItem[] = [];
  private chest: FigureLoader | undefined;

  override viewPrefabDirectory(): string {
    return this.page.ranking.folder;
  }

  override onInit(): void {
    // Cells whose node is missing are left out, so later code must not count on three entries.
    this.awards = CELLS.flatMap((name) => {
      const node = this.getNodeWithName(name);
      const cell = new BaseRankAwardItem(this);
      if (node) cell.bindNode(node);
      return node ? cell : [];
    });
    const chest = this.getNodeWithName('reward_spine');
    this.chest = chest && new FigureLoader(chest);
    this.addClickEventListenerByName('all_mask', () => void this.page.onGoOnHandle());
    // The player can buy the pass while this window exists, so the clothes are updated at once.
    this.addEventListener(EventName.PASSCAED_BUY_SUCCESS, () => this.updateCharacterSkin());
  }

  override onOpen(): void {
    const { record } = this.page;
    if (!record) return;
    this.updateCharacterSkin();
    // Places 1 to 3 have their own chest. Place 7 gives min(7, 4) = 4 and so loads `box4`.
    const chest = Math.min(record.rank, CHEST_COUNT);
    void this.chest?.show(`remote/-tabrank/main/spine/box${chest}/PHBgiftBox`, 'idle');
    const isDay = record.rankType === Type.RANK_TYPE_DAY;
    this.setNodeActive('day_ranking_sprite', isDay);
    // Every type other than the daily one uses the group sprite and label.
    this.setNodeActive('group_ranking_sprite', !isDay);
    this.setNodeActive('challenge_over_node', record.rankType === Type.RANK_TYPE_GROUP);
    this.setText(isDay ? 'day_ranking_label' : 'group_ranking_label', record.rank);
    const rewards = convertConfigPropsToPbDatas(record.propsId);
    this.awards.forEach((cell, i) => {
      // `rewards[i]` is undefined for cells beyond the last reward. Rewards beyond the last cell
      // are not shown.
      cell.initData(rewards[i]);
      cell.showFlash();
    });
    this.centerRewards(rewards.length);
    playSound(AudioPath.PB_LEVEL_SHOW);
  }

  override onDestroy(): void {
    this.chest?.clear();
  }

  /** Centers the visible rewards, because there can be fewer than three. */
  private centerRewards(count: number): void {
    // With no rewards, or more rewards than cells, `last` is undefined and the row stays where it
    // is.
    const [rewardsNode, first, last] = [this.getNodeWithName('prizes'), this.awards[0], this.awards[count - 1]];
    // Moves the midpoint of the outer cells to 0 in the parent. With cells at -200 and 0 and a
    // scale of 1, the midpoint is -100, so x becomes 100.
    if (rewardsNode && first && last)
      rewardsNode.x = (-rewardsNode.scaleX * (first.boundNode.x + last.boundNode.x)) / 2;
  }

  /** Updates the clothes of the character. They can depend on the tracks of the pass that the player has bought. */
  private updateCharacterSkin(): void {
    const character = this.boundNode.find('cat')?.getComponent(Skeleton);
    const skin = lookOf(passes[this.page.ranking.pass])?.reminder?.figure.skin;
    if (character && skin) character.skin = skin();
  }

  private get page(): BaseRankAwardViewController {
    return this.viewController as BaseRankAwardViewController;
  }
}
