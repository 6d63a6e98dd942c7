/*
 * Holds the item lines of the collection book and decides where red dots appear. `onGameStart`
 * builds the lines for each tab from the config tables, and the view and the red dot condition
 * read them from there. After closing, the view stays in memory for a while so that it can open
 * again quickly, and a timer then destroys it.
 */
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { ChefMergeLineModel, MergelineModel, SummerLineModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { Rect } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { PlatformManager } from '#platform/PlatformManager';
import { AtlasType, DestroyAtlasAssetDelayTime } from './AtlasDefine';
import type { AtlasView } from './AtlasView';
import { ItemAtlasAreaData, type LineRow } from './ItemAtlasAreaData';

/** Item line that the collection book does not show. */
const ROSE_LINE_ID = '20038';
/**
 * The order is also the priority in `getViewInitType`: with rewards in both the cup and chef tabs,
 * the book opens at cup.
 */
const TABS = [AtlasType.ITEM, AtlasType.CUP, AtlasType.CHEF] as const;

/** Controls the collection book, which gives rewards for discovered items. */
@registerClass('AtlasViewController')
export class AtlasViewController extends BaseViewController<AtlasView> {
  private areas = new Map<AtlasType, readonly ItemAtlasAreaData[]>();
  private destroyTimer = 0;

  get itemAtlasAreaDatas(): readonly ItemAtlasAreaData[] {
    return this.areasOf(AtlasType.ITEM);
  }

  get cupAtlasAreaDatas(): readonly ItemAtlasAreaData[] {
    return this.areasOf(AtlasType.CUP);
  }

  get chefAtlasAreaDatas(): readonly ItemAtlasAreaData[] {
    return this.areasOf(AtlasType.CHEF);
  }

  areasOf(type: AtlasType): readonly ItemAtlasAreaData[] {
    // Before `onGameStart` the map is empty, so callers get an empty list and no red dot.
    return this.areas.get(type) ?? [];
  }

  /** True if the player's level and operating system allow the collection book. */
  get canShow(): boolean {
    // Without a platform the name is empty and matches neither system, so only the level decides.
    // A missing player counts as level 1.
    const os = PlatformManager.instance.platform?.os() ?? '';
    return (PlayerManager.instance?.userData.level ?? 1) >= packNumber('bookLevel') && !/windows|mac/i.test(os);
  }

  override onGameStart(): void {
    const lines = (rows: readonly LineRow[], type: AtlasType) =>
      rows
        .filter(({ Maxlv, collectionShow }) => Maxlv > 0 && collectionShow === 1)
        .map((row) => new ItemAtlasAreaData(row, type));
    this.areas = new Map([
      [AtlasType.ITEM, lines(MergelineModel.modelsArray, AtlasType.ITEM).filter(({ id }) => id !== ROSE_LINE_ID)],
      [AtlasType.CUP, lines(SummerLineModel.modelsArray, AtlasType.CUP)],
      [AtlasType.CHEF, lines(ChefMergeLineModel.modelsArray, AtlasType.CHEF)],
    ]);
    // Must follow the assignment above, because the red dot condition reads `areas`.
    this.updateReddotVisible();
  }

  hasItemAtlasReward(): boolean {
    return this.getReddotVisible(AtlasType.ITEM);
  }

  hasCupAtlasReward(): boolean {
    return this.getReddotVisible(AtlasType.CUP);
  }

  hasChefAtlasReward(): boolean {
    return this.getReddotVisible(AtlasType.CHEF);
  }

  hasReward(): boolean {
    // Unlike the checks for single tabs, this one also requires that the player may see the book.
    // Otherwise a dot could point to a book that can't be opened.
    return this.canShow && TABS.some((type) => this.getReddotVisible(type));
  }

  updateReddotVisible(): void {
    refreshRedDots(RedDotType.Atlas);
  }

  getReddotVisible(type: AtlasType): boolean {
    return this.areasOf(type).some(({ hadReward }) => hadReward);
  }

  /**
   * The tab that is selected when the book opens: the first one with a reward, otherwise the tab for items of the main
   * board.
   */
  getViewInitType(): AtlasType {
    return TABS.find((type) => this.getReddotVisible(type)) ?? AtlasType.ITEM;
  }

  getCloseBtnRect(): Rect {
    return this.view?.getCloseBtnRect() ?? new Rect(0, 0, 0, 0);
  }

  override viewWillAppear(): void {
    // Opening the book again within the delay keeps its view, because the pending removal is
    // cancelled.
    Entry.getManager(TimerManager)?.cancel(this.destroyTimer);
  }

  override viewDidDisappear(): void {
    const timers = Entry.getManager(TimerManager);
    // Only the latest timer id is stored, so an older timer has to be cancelled before its id is
    // overwritten.
    timers?.cancel(this.destroyTimer);
    // Without a timer manager no removal is planned, and the view stays.
    this.destroyTimer = timers?.delayCall(DestroyAtlasAssetDelayTime, () => this.destroyView()) ?? 0;
  }
}

// Runs on import, possibly before the controller exists, so the controller is looked up at each
// check. Until it is found, there is no dot.
RedDotManager.setCondition(RedDotType.Atlas, () => Entry.getController('AtlasViewController')?.hasReward() ?? false);
