import { RedDotType } from '#common/redDots/RedDotType';
import { BattlePassModel } from '#config/generated/models';
import type { ClientButtonType } from '#framework/GameEnum';
import { EnActivityType as Event } from '#schema/pb';
import type { PassLevel } from './PassLevels';
import { PassReward } from './PassReward';

/** How others name a pass: by its event, a cup, or the entrance of one that belongs to no event of its own. */
export interface PassName {
  readonly activity?: Event;
  readonly cupId?: string;
  readonly clientBtnId?: ClientButtonType;
}

/** What one pass has of its own; all else is the same for every pass. */
export interface PassSettings {
  readonly event: Event;
  /** As the reports call it. */
  readonly reportName: string;
  readonly levels: () => readonly PassLevel[];
  /** Rows of "hotsells" by what they open; a pass without a track does not sell it. */
  readonly sells: { readonly middle?: string; readonly high?: string; readonly both?: string };
  /** The row of "packs" with the player's level from which it is played. */
  readonly opensAt?: string;
  readonly redDot?: RedDotType;
  /** It is found by this entrance, and shares its event with another pass. */
  readonly entrance?: ClientButtonType;
  /** It has a record for each cup, and is found by them. */
  readonly ofCups?: boolean;
  /** Where the templates of its screen lie. */
  readonly folder: string;
}

/** Every pass, by the beginning of its names: "XViewController" holds its rules, "XView" is its screen. */
export const passes = {
  MainPassCard: {
    event: Event.ACTIVITY_TYPE_MAIN_PASS_CARD,
    reportName: 'rosebp',
    levels: () => BattlePassModel.modelsArray,
    sells: { middle: '170007', high: '170008', both: '170024' },
    redDot: RedDotType.MainPasscard,
    folder: 'remote/-passCard/-mainPassCard/passCard/Prefab',
  },
} as const satisfies Readonly<Record<string, PassSettings>>;

/** What a row of the store opens on a pass; `Normal` for everything else. */
export function soldAs({ sells }: PassSettings, payId: string): PassReward {
  if (!payId) return PassReward.Normal;
  if (payId === sells.middle) return PassReward.Middle;
  if (payId === sells.high) return PassReward.High;
  return payId === sells.both ? PassReward.Double : PassReward.Normal;
}
