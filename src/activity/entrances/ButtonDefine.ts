import type { Point } from '#engine/math';
import type { ClientActivityType, ClientButtonType, GameModule } from '#framework/constants/GameEnum';
import type { GameEvents } from '#framework/hooks/EventPayloads';
import type { EnActivityType } from '#schema/pb';

/** One entrance in a column. */
export interface EntranceButtonRow {
  /** Event type of the entrance. undefined if the entrance has a `clientButtonType`. */
  readonly activityType?: EnActivityType;
  /**
   * Distinguishes the entrances of one event. An event can have one for its pass and another one for its ranking, for
   * example.
   */
  readonly clientActivityType?: ClientActivityType;
  readonly clientButtonType?: ClientButtonType;
  /** While the entrance is visible, it is updated each time one of these events is dispatched. */
  readonly updateEvents?: readonly (keyof GameEvents)[];
  readonly validModule?: GameModule;
  /** Names under which tutorials find the entrance. */
  readonly guideLocations?: readonly string[];
}

/** Skeleton that replaces the entrance's picture. */
export interface ButtonSpineInfo {
  readonly fileName?: string;
  readonly anim: string;
  readonly path?: string;
  readonly scale?: number;
  readonly position?: Point;
  readonly skin?: string;
}

export enum BtnListType {
  LEFT = 0,
  RIGHT = 1,
}

export enum BtnBgType {
  NONE = 0,
  /** Uses the common background picture. */
  NORMAL = 1,
  CUSTOM = 2,
}

export const ButtonListPrefabPath = 'remote/-activity/entrybuttons-j/prefab/btn_list';
export const GiftPackLayerPrefabPath = 'remote/-activity/entrybuttons-j/prefab/gift_pack_layer';
