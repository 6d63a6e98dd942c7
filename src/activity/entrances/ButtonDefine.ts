import type { Point } from '#engine/math';
import type { EventPayloads } from '#framework/EventPayloads';
import type { ClientActivityType, ClientButtonType, GameModule } from '#framework/GameEnum';
import type { EnActivityType } from '#schema/pb';

/** One entrance in a column. */
export interface EntranceButtonRow {
  /** The live event it belongs to; a feature of the game has none. */
  readonly activityType?: EnActivityType;
  /** Which of the event's entrances: its own, its pass, its ranking, its gifts. */
  readonly clientActivityType?: ClientActivityType;
  readonly clientButtonType?: ClientButtonType;
  /** Redraw it while it shows. */
  readonly updateEvents?: readonly (keyof EventPayloads)[];
  readonly validModule?: GameModule;
  /** Names under which guides find it. */
  readonly guideLocations?: readonly string[];
}

/** The figure that an entrance shows in place of a flat picture. */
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
  /** The plate that all share. */
  NORMAL = 1,
  CUSTOM = 2,
}

export const ButtonListPrefabPath = 'remote/-activity/entrybuttons-j/prefab/btn_list';
export const GiftPackLayerPrefabPath = 'remote/-activity/entrybuttons-j/prefab/gift_pack_layer';
