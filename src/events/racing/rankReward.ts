import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/Logger';
import { playSound } from '#framework/playSound';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { BaseRankAwardItem } from '#rank/common/BaseRankAwardItem';

/** What the place in a race has won. */
export interface RankPrize {
  readonly packageId: string;
  /** From 1. */
  readonly rank: number;
}

/** Shows the player what his place has won; it is his when the window has closed. */
export abstract class RankRewardController extends BaseViewController {
  /** Where its things stood, in the world: for pages that let them fly on. */
  places: readonly Point[] = [];
  private gone: (() => void) | undefined;

  /** Ends when the window has gone, or could not come. */
  present(prize: RankPrize): Promise<void> {
    return new Promise((resolve) => {
      this.gone = resolve;
      this.showView(prize, () => this.isViewVisible || this.end());
    });
  }

  override viewDidDisappear(): void {
    this.end();
  }

  private end(): void {
    this.gone?.();
    this.gone = undefined;
  }
}

/** "XRankRewardView" with its "XRankRewardViewController"; `rankReward` of the prefab kit makes the template. */
export function registerRankReward(name: string, folder: string): void {
  registerClass(name)(
    class extends RankRewardView {
      viewPrefabDirectory(): string {
        return folder;
      }
    },
  );
  viewController(`${name}Controller`)(class extends RankRewardController {});
}

/** The finest chest for the first. */
const chestOf = (rank: number): string => `remote/-tabrank/main/spine/box${rank}/PHBgiftBox`;

abstract class RankRewardView extends BaseView {
  private cells: readonly BaseRankAwardItem[] = [];
  private chest = '';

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

  override onOpen(prize?: RankPrize): void {
    if (!prize) return;
    const rewards = convertConfigPropsToPbDatas(prize.packageId);
    this.cells.forEach((cell, i) => {
      cell.initData(rewards[i]);
      cell.showFlash();
    });
    this.gather(rewards.length);
    this.setText('rank', prize.rank);
    playSound(AudioPath.REWARD_SHOW);
    void this.openChest(chestOf(prize.rank));
  }

  override onOpenAnimationComplete(): void {
    const controller = this.viewController as RankRewardController | undefined;
    if (controller) controller.places = this.cells.map((cell) => cell.boundNode.worldPosition);
  }

  override onDestroy(): void {
    if (this.chest) Entry.getManager(AssetsManager)?.releaseAsset(this.chest, 'spine');
  }

  /** Few things stand in the middle, too. */
  private gather(count: number): void {
    const awards = this.getNodeWithName('awards');
    const [first, second] = this.cells.map(({ boundNode }) => boundNode);
    if (awards && first && second)
      awards.x = ((this.cells.length - Math.min(count, this.cells.length)) / 2) * (second.x - first.x);
  }

  private async openChest(path: string): Promise<void> {
    const assets = Entry.getManager(AssetsManager);
    const data = await assets?.loadSpineAsync(path).catch((error: unknown) => {
      Logger.error(`The chest ${path} did not come.`, error);
    });
    const skeleton = this.getComponentWithName('reward_spine', Skeleton);
    if (!data) return;
    if (!this.isValid() || !skeleton || this.chest) {
      assets?.releaseAsset(path, 'spine');
      return;
    }
    this.chest = path;
    skeleton.data = data;
    await skeleton.playInto('open', 'open_idle');
  }
}
