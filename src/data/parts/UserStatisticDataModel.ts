/*
 * Tracks which items the player has discovered and how far the areas of the collection book have
 * come, and converts both to and from the save. `deserialization` has to run first, because it
 * creates the set of discovered items. After that, each newly added item is announced with an
 * event, and areas of the book are created when they are first requested.
 */
import { create } from '@bufbuild/protobuf';
import { MainboardModel } from '#config/generated/models';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import * as pb from '#schema/pb';
import { AtlasState, AtlasType } from '../enums/AtlasType';
import { itemConfigForId } from '../itemTables';
import type { ISerializationModel } from '../models/ISerializationModel';

/**
 * Values of the column `type` for cells whose item is visible to a new player: 0 for items without a cover, 2 for items
 * under ice.
 */
const VISIBLE_CELL_TYPES = [0, 2];
const PAGES = [AtlasType.ITEM, AtlasType.ROOM, AtlasType.CUP, AtlasType.CHEF];

/**
 * Part 8 of the save: discovered items, the collection book, and the number of main orders that were completed today.
 */
export class UserStatisticDataModel implements ISerializationModel<pb.UserStatisticData> {
  /**
   * Undefined until the save is loaded. Until then every item counts as new, but
   * `addNewMergeItemId` records nothing.
   */
  mergeItemIdSet?: Set<string>;
  readonly atlasDataMap = new Map<AtlasType, pb.AtlasAreaData[]>();
  dayCompleteMainTaskCount = 0;

  isNewMergeItemId(itemId: string): boolean {
    return !this.mergeItemIdSet?.has(itemId);
  }

  addNewMergeItemId(itemId: string): void {
    if (!itemId || !this.mergeItemIdSet || this.mergeItemIdSet.has(itemId)) return;
    // The id is added before the event, so a listener that calls `isNewMergeItemId` already gets
    // false.
    this.mergeItemIdSet.add(itemId);
    EventManager.instance?.dispatchEvent(EventName.NEW_MERGE_ITEM, itemId);
  }

  /** Returns the highest discovered item level of an item line, or 0 if the player has discovered none of its items. */
  getItemAtlasUnlockLevel(mergeLine: string): number {
    if (!mergeLine) return 0;
    const rows = [...(this.mergeItemIdSet ?? [])].map(itemConfigForId).filter((row) => row?.ownchain === mergeLine);
    // The leading 0 is the result for an empty list, where `Math.max` would otherwise return
    // -Infinity. Levels 1, 3 and 2 give 3.
    return Math.max(0, ...rows.map((row) => row?.lv ?? 0));
  }

  /**
   * Returns the stored object itself, so changes that a caller makes to it end up in the save. A
   * missing area is created and stored by the read.
   */
  getAtlasAreaData(type: AtlasType, areaId: string): pb.AtlasAreaData {
    const areas = this.atlasDataMap.get(type) ?? [];
    this.atlasDataMap.set(type, areas);
    const found = areas.find((area) => area.areaId === areaId);
    if (found) return found;
    const area = create(pb.AtlasAreaDataSchema, { areaId, state: AtlasState.INIT });
    areas.push(area);
    return area;
  }

  increaseMainTaskCompleteCount(): number {
    this.dayCompleteMainTaskCount += 1;
    return this.dayCompleteMainTaskCount;
  }

  serialization(): pb.UserStatisticData {
    return create(pb.UserStatisticDataSchema, {
      mergeItemIds: [...(this.mergeItemIdSet ?? [])].filter(Boolean),
      atlasDatas: [...this.atlasDataMap]
        .filter(([, areas]) => areas.length > 0)
        .map(([type, areas]) => ({ type, areaDatas: areas.filter(holdsProgress) })),
      dayCompleteMainTaskCount: this.dayCompleteMainTaskCount,
    });
  }

  deserialization(message: pb.UserStatisticData | undefined): this {
    // An empty list is treated like a missing save, so the player starts with the visible items of
    // the first board.
    const discovered = message?.mergeItemIds.length ? message.mergeItemIds : itemsOfTheFirstBoard();
    this.mergeItemIdSet = new Set(discovered);
    this.atlasDataMap.clear();
    // Creates the known pages first, then saved pages replace their empty lists.
    for (const page of PAGES) this.atlasDataMap.set(page, []);
    for (const { type = 0, areaDatas } of message?.atlasDatas ?? []) this.atlasDataMap.set(type, [...areaDatas]);
    this.dayCompleteMainTaskCount = message?.dayCompleteMainTaskCount ?? 0;
    return this;
  }
}

/**
 * Areas without progress are left out of the save, since `getAtlasAreaData` creates them again on
 * request.
 */
const holdsProgress = (area: pb.AtlasAreaData): boolean => area.state === AtlasState.REWARD || area.ids.length > 0;

const itemsOfTheFirstBoard = (): string[] =>
  MainboardModel.modelsArray.filter((row) => VISIBLE_CELL_TYPES.includes(row.type)).map((row) => String(row.item));

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.NEW_MERGE_ITEM]: string;
  }
}
