/*
 * Offers the reward functions of several modules through one class and adds the steps around them:
 * granting a list, syncing the save and opening the reward window. The methods that grant a list
 * share `takePbRewards`, and differ in what follows it: a sync, a forced sync or the window. The
 * methods that only show rewards do not grant them, so a caller that needs both uses
 * `takeAndShowReward`.
 */
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { ResourceChangeOptions } from '#data/parts/UserResDataModel';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import type { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Entry } from '#framework/Entry';
import type { RewardItem } from '#schema/pb';
import { getRandomNumRewardNum } from './bundles';
import * as flights from './itemTargets';
import * as kinds from './rewardKinds';
import * as lists from './rewardLists';
import * as server from './serverRewards';
import { takeReward } from './takeReward';
import { dispatchUnclaimedChange } from './unclaimedChanged';

/** Style of the window that shows rewards. */
export enum RewardType {
  COMMON = 0,
  PUZZLE = 1,
  MAIN_CARD = 2,
  MATCH_CARD = 3,
  LOW_LEVEL_MATCH_CARD = 4,
  GAME_STONE = 5,
}

export interface PopupOptions {
  readonly rewardType?: RewardType;
  /**
   * Further options are passed on to the window unchanged. Only `rewardType` is read here.
   */
  readonly [more: string]: unknown;
}

type Rewards = readonly RewardItem[] | undefined;

/**
 * Looks up the controller at each call. The result can be undefined, and then the methods below
 * continue without a window.
 */
const rewardWindow = () => Entry.getController('RewardViewController');

/** Functions for rewards: grant them, show them, claim them from the server. */
export class FunctionsUtils {
  /**
   * These fields hold the functions of the modules themselves, so a call through this class runs
   * the same code as a direct call.
   */
  static readonly resTypeToRewardType = kinds.resTypeToRewardType;
  static readonly rewardTypeToResType = kinds.rewardTypeToResType;
  static readonly getDisplayRewards = lists.getDisplayRewards;
  static readonly mergeRewardItems = lists.mergeRewardItems;
  static readonly convertConfigPropsToPbDatas = lists.convertConfigPropsToPbDatas;
  static readonly getRandomNumRewardNum = getRandomNumRewardNum;
  static readonly parseRandomMatchCardRewardToStaticCardRewards = lists.parseRandomMatchCardRewardToStaticCardRewards;
  static readonly claimFromServer = server.claimFromServer;
  static readonly replaceServerRewardData = server.replaceServerRewardData;
  static readonly replaceData = server.replaceData;
  static readonly playGetRewardAnimation = flights.playGetRewardAnimation;
  static readonly playAddItemAnimation = flights.playAddItemAnimation;
  static readonly playAddResAnimation = flights.playAddResAnimation;
  static readonly isBoardViewTop = flights.isBoardViewTop;

  /** Adds rewards to the current save. */
  static takePbRewards(rewards: Rewards, getType: GetType): void {
    for (const reward of rewards ?? []) {
      // Saving is turned off for the single rewards, so that a method such as
      // `takeAndSyncPbRewards` can sync once after the whole list.
      takeReward(reward, { getType, price: -1, isNotShowAnimation: true, isNotSaveData: true });
    }
    // Sent once after the loop, even if the list is empty or undefined.
    dispatchUnclaimedChange();
  }

  static takeAndSyncPbRewards(rewards: Rewards, getType: GetType): void {
    FunctionsUtils.takePbRewards(rewards, getType);
    PlayerManager.sync();
  }

  static takeAndForceSyncPbRewards(rewards: Rewards, getType: GetType): void {
    FunctionsUtils.takePbRewards(rewards, getType);
    PlayerManager.forceSync();
  }

  /**
   * Grants first, so that `closeCall` runs when the rewards have already been added. Unlike the
   * two methods above, it does not call a sync itself.
   */
  static takeAndShowReward(rewards: Rewards, getType: GetType, options?: PopupOptions, closeCall?: () => void): void {
    FunctionsUtils.takePbRewards(rewards, getType);
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, closeCall, options);
  }

  /**
   * Passes the caller's options on unchanged and, unlike `takePbRewards`, does not call
   * `dispatchUnclaimedChange`.
   */
  static takePbReward(reward: RewardItem, extraInfo: ResourceChangeOptions): void {
    takeReward(reward, extraInfo);
  }

  /** Use this instead of `takePbReward` for a purchased reward that the server has already added to the save. */
  static refreshAfterPay(reward: RewardItem, extraInfo: ResourceChangeOptions): void {
    takeReward(reward, extraInfo, true);
  }

  static showFullScreenRewardViewWithPbData(rewards: Rewards, closeCall?: () => void, options?: PopupOptions): void {
    const shown = lists.getDisplayRewards(rewards);
    // Depends on the rewards to display, not on those passed in. If there are none, no window is
    // looked up.
    const box = shown.length ? rewardWindow() : undefined;
    // Without a window, calls `closeCall` at once, so that the caller can continue.
    if (box) box.showRewardView(options?.rewardType ?? RewardType.COMMON, shown, closeCall, options);
    else closeCall?.();
  }

  static showFullScreenRewardViewReOrder(
    rewards: Rewards,
    viewLayer: ViewLayer,
    closeCall?: () => void,
    options?: PopupOptions,
  ): void {
    const shown = lists.getDisplayRewards(rewards);
    const box = shown.length ? rewardWindow() : undefined;
    // Calls `closeCall` at once here too, if there is nothing to show or no window.
    if (!box) closeCall?.();
    else box.showRewardViewWithReorder(options?.rewardType ?? RewardType.COMMON, shown, viewLayer, closeCall, options);
  }

  /** Returns a tween that makes a node appear by scaling it. The caller starts the tween. */
  static doCheckScaleAnim(node: Node): Tween<Node> {
    // Grows from half size to slightly too large, then settles at normal size after 0.198 + 0.165
    // = 0.363 seconds. The node ends at scale 1, whatever its scale was before.
    return tween(node)
      .set({ scaleX: 0.5, scaleY: 0.5 })
      .to(0.198, { scaleX: 1.07, scaleY: 1.07 })
      .to(0.165, { scaleX: 1, scaleY: 1 });
  }

  /**
   * Splits a list into rows. The last row can be shorter: 7 elements with size 3 give rows of 3, 3
   * and 1. `size` must be above 0, because the loop advances by it.
   */
  static convertTo2DArray<T>(list: readonly T[], size: number): T[][] {
    const rows: T[][] = [];
    for (let start = 0; start < list.length; start += size) rows.push(list.slice(start, start + size));
    return rows;
  }
}
