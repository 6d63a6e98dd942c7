import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { BaseRankAwardItem } from '#rank/common/BaseRankAwardItem';

/** The reward for the player's rank in a race. `packageId` is the ID of the reward bundle. */
export interface RankReward {
  readonly packageId: string;
  /** The player's rank, from 1. */
  readonly rank: number;
}

/**
 * Controller of the window that shows the reward for the player's rank. The caller claims the reward after the window
 * has closed.
 */
export abstract class RankRewardController extends BaseViewController {
  /** World positions of the rewards in the window. The page animates the rewards from there. */
  rewardPositions: readonly Point[] = [];
  private onClosed: (() => void) | undefined;

  /** Opens the window. The promise resolves when the window has closed, or could not open. */
  showUntilClosed(rankReward: RankReward): Promise<void> {
    return new Promise((resolve) => {
      this.onClosed = resolve;
      this.showView(rankReward, () => this.isViewVisible || this.resolveClosed());
    });
  }

  override viewDidDisappear(): void {
    this.resolveClosed();
  }

  private resolveClosed(): void {
    this.onClosed?.();
    this.onClosed = undefined;
  }
}

/**
 * Registers the window with the reward for the rank: a view called `name` and its controller. `folder` contains its
 * prefab, which `rankReward` in content/prefabs/kit/race.ts creates.
 */
export function registerRankReward(name: string, folder: string): void {
  registerClass(name)(
    class extends RankRewardView {
      override viewPrefabDirectory(): string {
        return folder;
      }
    },
  );
  viewController(`${name}Controller`)(class extends RankRewardController {});
}

const chestPathOf = (rank: number): string => `remote/-tabrank/main/spine/box${rank}/PHBgiftBox`;

abstract class RankRewardView extends BaseView {
  private cells: readonly BaseRankAwardItem[] = [];
  private chestPath = '';

  override onInit(): void {
    this.cells = [1, 2, 3].flatMap((i) => {
      const node = this.getNodeWithName(`awardItem0${i}`);
      if (!node) return [];
      const cell = new BaseRankAwardItem(this);
      cell.bindNode(node);
      return cell;
    });
    this.addClickEventListenerByName('all_mask', () => this.viewController?.hideView());
  }

  override onOpen(rankReward?: RankReward): void {
    if (!rankReward) return;
    const rewards = convertConfigPropsToPbDatas(rankReward.packageId);
    this.cells.forEach((cell, i) => {
      cell.initData(rewards[i]);
      cell.showFlash();
    });
    this.centerRewards(rewards.length);
    this.setText('rank', rankReward.rank);
    playSound(AudioPath.REWARD_SHOW);
    void this.showChest(chestPathOf(rankReward.rank));
  }

  override onOpenAnimationComplete(): void {
    const controller = this.viewController as RankRewardController | undefined;
    if (controller) controller.rewardPositions = this.cells.map((cell) => cell.boundNode.worldPosition);
  }

  override onDestroy(): void {
    if (this.chestPath) Entry.getManager(AssetsManager)?.releaseAsset(this.chestPath, 'spine');
  }

  /** Moves the row so that fewer than three rewards are centered, too. */
  private centerRewards(count: number): void {
    const awards = this.getNodeWithName('awards');
    const [first, second] = this.cells.map(({ boundNode }) => boundNode);
    if (awards && first && second)
      awards.x = ((this.cells.length - Math.min(count, this.cells.length)) / 2) * (second.x - first.x);
  }

  private async showChest(path: string): Promise<void> {
    const assets = Entry.getManager(AssetsManager);
    const data = await assets?.loadSpineAsync(path).catch((error: unknown) => {
      Logger.error(`The chest animation ${path} could not be loaded.`, error);
    });
    const skeleton = this.getComponentWithName('reward_spine', Skeleton);
    if (!data) return;
    if (!this.isValid() || !skeleton || this.chestPath) {
      assets?.releaseAsset(path, 'spine');
      return;
    }
    this.chestPath = path;
    skeleton.data = data;
    await skeleton.playInto('open', 'open_idle');
  }
}
