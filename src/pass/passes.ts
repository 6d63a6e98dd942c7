import type { BaseConfigModel } from '#config/BaseConfigModel';
import { configModels } from '#config/generated/models';
import type { PackName } from '#config/packNumber';
import type { SaveNotes } from '#data/parts/SaveNotes';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import type { EnActivityType, PassCardData } from '#schema/pb';
import rows from '../../content/passes.json';
import type { PassLevel } from './PassLevels';
import { PassReward } from './PassReward';

/*
 * All passes, from content/passes.json, for the game and the server. The event of a pass defines how the pass looks
 * (see `PassLook`).
 */

/**
 * Ids of the products that unlock the middle track, the high track, or both. The products are in the table "hotsells".
 */
export interface Goods {
  readonly middle?: string;
  readonly high?: string;
  readonly both?: string;
}

/** A row of content/passes.json. */
interface PassRow {
  readonly event: EnActivityType;
  /** Set if the pass is not in the event calendar: id of its only event run. */
  readonly run?: string;
  /** Name of the pass in the statistics. */
  readonly reportName: string;
  /** Name of the table with the levels. */
  readonly levels: string;
  /** Unit of the points, such as "枚" in "20 枚". */
  readonly unit: string;
  /** Resource type that the animation of earned points uses. Roses by default. */
  readonly resource?: ResourceType;
  /** True if the server ranks players by their points in this pass. */
  readonly ranked?: boolean;
  readonly sells?: Goods;
  /**
   * Tracks for sale in each cup, by cup id. A pass with cups has one record for each cup, and keeps it after the event
   * run.
   */
  readonly cups?: Readonly<Record<string, Goods>>;
  /** Names of the products in the payment window, by product id. Products that are missing here get a general name. */
  readonly titles?: Readonly<Record<string, string>>;
  /** True if tracks can't be bought after the end of the event. */
  readonly soldOnlyInPlay?: boolean;
  /** Name of the setting with the minimum level of the player. */
  readonly opensAt?: PackName;
}

export interface PassSettings extends Omit<PassRow, 'levels'> {
  readonly levels: () => readonly PassLevel[];
}

/** Name of a pass. Its controller is called "<name>ViewController", its page "<name>View". */
export type PassName = keyof typeof rows;

/**
 * Identifies a pass by its event or its cup. The pass of the daily tasks is identified by its entrance (`clientBtnId`).
 */
export interface PassQuery {
  readonly activity?: EnActivityType;
  readonly cupId?: string;
  readonly clientBtnId?: number;
}

export const passes = Object.fromEntries(
  Object.entries(rows as Readonly<Record<PassName, PassRow>>).map(([name, row]) => [
    name,
    { ...row, levels: () => levelsIn(row.levels) },
  ]),
) as Readonly<Record<PassName, PassSettings>>;

/** True if the record belongs to this pass. Two passes can have the same event type, so `run` is compared first. */
export function isRecordOf(
  { run, event, cups }: PassSettings,
  { activityId = '', cupId }: PassCardData,
  { passTypes }: Pick<SaveNotes, 'passTypes'>,
): boolean {
  if (run) return activityId === run;
  if (cupId) return cups !== undefined;
  return passTypes[activityId] === event && !Object.values(passes).some((pass) => pass.run === activityId);
}

/** Returns what a purchase unlocks in this pass, or `Normal` if it belongs to something else. */
export function trackOfPurchase(pass: PassSettings, payId: string): PassReward {
  if (!payId) return PassReward.Normal;
  for (const { middle, high, both } of [pass.sells ?? {}, ...Object.values(pass.cups ?? {})]) {
    if (payId === middle) return PassReward.Middle;
    if (payId === high) return PassReward.High;
    if (payId === both) return PassReward.Double;
  }
  return PassReward.Normal;
}

/** Returns the id of the cup for which a purchase unlocks tracks. */
export const cupOf = ({ cups = {} }: PassSettings, payId: string): string | undefined =>
  Object.keys(cups).find((cupId) => Object.values(cups[cupId] ?? {}).includes(payId));

const tables: Readonly<Record<string, { readonly modelsArray: readonly BaseConfigModel[] }>> = configModels;

const isLevel = (row: BaseConfigModel): row is BaseConfigModel & PassLevel => 'bpPoint' in row && 'kelaoGift' in row;

const levelsIn = (table: string): readonly PassLevel[] => tables[table]?.modelsArray.filter(isLevel) ?? [];
