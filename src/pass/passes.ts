import { RedDotType } from '#common/redDots/RedDotType';
import { BattlePassModel, CardBattlePassModel, MainLineBattlepassModel } from '#config/generated/models';
import { ClientActivityType, ClientButtonType } from '#framework/GameEnum';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { EnActivityType as Event, type PassCardData } from '#schema/pb';
import type { PassLevel } from './PassLevels';
import { PassReward } from './PassReward';

/** How others name a pass: by its event, a cup, or the entrance of one that belongs to no event of its own. */
export interface PassName {
  readonly activity?: Event;
  readonly cupId?: string;
  readonly clientBtnId?: ClientButtonType;
}

export interface PassCell {
  /** Its name, which sideCellRows.ts knows the place of. */
  readonly name: string;
  readonly template: keyof PrefabNodes;
  /** What flies in: a frame of the common atlas. */
  readonly points: string;
}

/** The last offer, when the season is over and a paid track was never bought. */
export interface PassReminder {
  /** Its place in popups/flows.ts. */
  readonly popup: string;
  /** The preference that knows when it was shown last. */
  readonly key: string;
  /** The row of "packs" with the level of the pass from which it is worth it. */
  readonly from?: string;
  /** Who holds the cards up: a figure of the folder remind/spine, and what it plays. */
  readonly figure: readonly [file: string, animation: string];
}

/** What one pass has of its own; all else is the same for every pass. */
export interface PassSettings {
  readonly event: Event;
  /** The name of its only run; else runs are called as those of the event. */
  readonly run?: string;
  /** As the reports call it. */
  readonly reportName: string;
  readonly levels: () => readonly PassLevel[];
  /** Rows of "hotsells" by what they open; a pass without a track does not sell it. */
  readonly sells: { readonly middle?: string; readonly high?: string; readonly both?: string };
  /** What the player reads when he pays, by the same rows; else all are passes to him. */
  readonly titles?: Readonly<Record<string, string>>;
  /** The row of "packs" with the player's level from which it is played. */
  readonly opensAt?: string;
  readonly redDot?: RedDotType;
  /** Beside the room. */
  readonly entrance?: ClientActivityType;
  /** Among the orders of the main board. */
  readonly cell?: PassCell;
  /** It is found by this entrance, and shares its event with another pass. */
  readonly button?: ClientButtonType;
  /** It has a record for each cup, and is found by them. */
  readonly ofCups?: boolean;
  /** Where the templates of its screen lie. */
  readonly folder: string;
  /** How its points are counted: "20 枚". */
  readonly unit: string;
  /** The controllers of the page with its rules and of its ranking. */
  readonly rules?: string;
  readonly ranking?: string;
  readonly reminder?: PassReminder;
}

/** Every pass, by the beginning of its names: "XViewController" holds its rules, "XView" is its screen. */
export const passes = {
  MainPassCard: {
    event: Event.ACTIVITY_TYPE_MAIN_PASS_CARD,
    reportName: 'rosebp',
    levels: () => BattlePassModel.modelsArray,
    sells: { middle: '170007', high: '170008', both: '170024' },
    titles: { '170007': '花园银卡', '170008': '花园金卡', '170024': '花园银卡和金卡' },
    redDot: RedDotType.MainPasscard,
    entrance: ClientActivityType.ROSE_PASS,
    cell: {
      name: 'MainEntrance',
      template: 'remote/-passCard/-mainPassCard/entrance/prefab/main_entrance',
      points: 'res_15',
    },
    folder: 'remote/-passCard/-mainPassCard/passCard/Prefab',
    unit: '枚',
    rules: 'MainRuleViewController',
    ranking: 'MainRankViewController',
    reminder: {
      popup: 'MainPassCardRemindViewTask',
      key: 'com.game.remind.main',
      figure: ['CrownPopUp', 'idle'],
    },
  },
  /** Of the daily tasks. */
  MainLineBpPassCard: {
    event: Event.ACTIVITY_TYPE_MATCH_CARD,
    run: 'main_line_id_1001',
    reportName: 'main_bp_01',
    levels: () => MainLineBattlepassModel.modelsArray,
    sells: { middle: '170039' },
    opensAt: '30888',
    button: ClientButtonType.MAIN_LINE_BP,
    folder: 'remote/-activity/-mainLineBp/passcard/prefab',
    unit: '个团子',
    rules: 'MainLineBpPassCardRuleViewController',
    reminder: {
      popup: 'MainBpPassCardRemindViewTask',
      key: 'com.game.remind.mainbp',
      figure: ['Snack', 'idle'],
    },
  },
  /** Of a card season. */
  CardBattlepass: {
    event: Event.ACTIVITY_TYPE_MATCH_CARD,
    reportName: 'card',
    levels: () => CardBattlePassModel.modelsArray,
    sells: { high: '170015' },
    redDot: RedDotType.CardBattlePass,
    folder: 'remote/-passcard/cardbattlepass/prefab',
    unit: '分',
    rules: 'CardRuleViewController',
  },
} as const satisfies Readonly<Record<string, PassSettings>>;

/** Two passes may share an event; the one with a run of its own is known by its name. */
export function isRecordOf({ run, event }: PassSettings, { activityId, activityType }: PassCardData): boolean {
  if (run) return activityId === run;
  const all: readonly PassSettings[] = Object.values(passes);
  return activityType === event && !all.some((pass) => pass.run !== undefined && pass.run === activityId);
}

/** What a row of the store opens on a pass; `Normal` for everything else. */
export function soldAs({ sells }: PassSettings, payId: string): PassReward {
  if (!payId) return PassReward.Normal;
  if (payId === sells.middle) return PassReward.Middle;
  if (payId === sells.high) return PassReward.High;
  return payId === sells.both ? PassReward.Double : PassReward.Normal;
}
