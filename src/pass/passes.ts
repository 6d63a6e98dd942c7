import type { BaseConfigModel } from '#config/BaseConfigModel';
import { configModels } from '#config/generated/models';
import type { PackName } from '#config/packNumber';
import type { ResourceType } from '#framework/ResourceDefine';
import type { EnActivityType, PassCardData } from '#schema/pb';
import rows from '../../content/passes.json';
import type { PassLevel } from './PassLevels';
import { PassReward } from './PassReward';

/* Every pass as game, server and designers know it: content/passes.json. What players see of one comes with its event. */

/** Rows of "hotsells" by what they open; a pass without a track does not sell it. */
export interface Goods {
  readonly middle?: string;
  readonly high?: string;
  readonly both?: string;
}

/** A row of content/passes.json. */
interface PassRow {
  readonly event: EnActivityType;
  /** The name of its only run; else runs are called as those of the event. */
  readonly run?: string;
  /** As the reports call it. */
  readonly reportName: string;
  /** The table with its levels. */
  readonly levels: string;
  /** How its points are counted: "20 枚". */
  readonly unit: string;
  /** What its points are to the status bar. */
  readonly resource?: ResourceType;
  /** The server ranks the players of its event by its points. */
  readonly ranked?: boolean;
  readonly sells?: Goods;
  /** It has a record for each cup, which lasts from one run to the next; what it sells belongs to one of them. */
  readonly cups?: Readonly<Record<string, Goods>>;
  /** What the player reads when he pays, by the rows of "hotsells"; else all are passes to him. */
  readonly titles?: Readonly<Record<string, string>>;
  /** After play its tracks are sold no more. */
  readonly soldOnlyInPlay?: boolean;
  /** The player's level from which it is played. */
  readonly opensAt?: PackName;
}

export interface PassSettings extends Omit<PassRow, 'levels'> {
  readonly levels: () => readonly PassLevel[];
}

/** The beginning of its names: "XViewController" holds its rules, "XView" is its screen. */
export type PassName = keyof typeof rows;

/** How others ask for a pass: by its event, a cup, or the entrance of the one that belongs to no event. */
export interface PassQuestion {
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

/** Two passes may share an event; the one with a run of its own is known by its name. */
export function isRecordOf({ run, event }: PassSettings, { activityId, activityType }: PassCardData): boolean {
  if (run) return activityId === run;
  return (
    activityType === event && !Object.values(passes).some((pass) => pass.run !== undefined && pass.run === activityId)
  );
}

/** What a row of the store opens on a pass; `Normal` for everything else. */
export function soldAs(pass: PassSettings, payId: string): PassReward {
  if (!payId) return PassReward.Normal;
  for (const { middle, high, both } of [pass.sells ?? {}, ...Object.values(pass.cups ?? {})]) {
    if (payId === middle) return PassReward.Middle;
    if (payId === high) return PassReward.High;
    if (payId === both) return PassReward.Double;
  }
  return PassReward.Normal;
}

/** The cup whose tracks this row of the store opens. */
export const cupOf = ({ cups = {} }: PassSettings, payId: string): string | undefined =>
  Object.keys(cups).find((cupId) => Object.values(cups[cupId] ?? {}).includes(payId));

const tables: Readonly<Record<string, { readonly modelsArray: readonly BaseConfigModel[] }>> = configModels;

const isLevel = (row: BaseConfigModel): row is BaseConfigModel & PassLevel => 'bpPoint' in row && 'kelaoGift' in row;

const levelsIn = (table: string): readonly PassLevel[] => tables[table]?.modelsArray.filter(isLevel) ?? [];
