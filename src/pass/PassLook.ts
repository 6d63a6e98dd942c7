import type { VisitEnd } from '#activity/Activity';
import type { ButtonSpineInfo } from '#activity/entrances/ButtonDefine';
import type { Seen } from '#activity/kit/Seen';
import type { RedDotType } from '#common/redDots/RedDotType';
import type { PackName } from '#config/packNumber';
import type { Point } from '#engine/math';
import type { BoardType } from '#framework/BoardType';
import type { ClientActivityType } from '#framework/GameEnum';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import type { Gain } from './entrance/Gain';
import type { PassSettings } from './passes';
import type { BasePassCardView } from './screen/BasePassCardView';

/** A pass among the orders. */
export interface PassCell {
  /** Its name, which sideCellRows.ts knows the place of. */
  readonly name: string;
  readonly template: keyof PrefabNodes;
  /** What flies in: a frame of the common atlas, or one that the template holds; nothing when each gain has its own. */
  readonly points?: string;
  /** Only the main board when nothing is said. */
  readonly boards?: readonly BoardType[];
  /** Points fly in their own way; over when they have arrived. */
  readonly fly?: (gain: Gain, to: Point) => Promise<unknown>;
  /** Something of the event is going on: a new level opens the pass later. */
  readonly isBusy?: () => boolean;
}

/** Who holds up the cards of the last offer. */
export interface PassFigure {
  readonly file: string;
  readonly animation: string;
  /** Else it lies beside the window itself. */
  readonly folder?: string;
  readonly skin?: () => string;
  readonly scale?: number;
  readonly x?: number;
}

/**
 * The last offer, when the season is over and a paid track was never bought. Its heading is the picture
 * "title_<number of the event>" of content/art/social.ts.
 */
export interface PassReminder {
  /** Its place in popups/flows.ts. */
  readonly popup: string;
  /** The preference that knows when it was shown last. */
  readonly key: string;
  readonly figure: PassFigure;
  /** The level of the pass from which it is worth it. */
  readonly from?: PackName;
  /** Seconds between two of them; an hour when nothing is said. */
  readonly rest?: number;
  /** Whom it concerns besides. */
  readonly when?: () => boolean;
  /** It needs none of the conditions that all windows share. */
  readonly always?: boolean;
  /** The rest begins when it is asked for, also while play still goes on. */
  readonly restsWhenAsked?: boolean;
  /** The windows after it still get their turn. */
  readonly goesOn?: boolean;
}

/** The figure of a climbing screen: the animations of the template's "marker". */
export interface PassClimb {
  readonly rests: string;
  readonly flies: string;
  /** On the first level, before it has flown. */
  readonly waits?: string;
  /** The preference, by the run, with how far the way was shown. Without one, what was reached at the start of the game was. */
  readonly keptAs?: string;
}

/** What players see of a pass. Its event brings it with `registerPass`; until then only the rules of the pass are there. */
export interface PassLook {
  /** Where the templates of its screen lie. */
  readonly folder: string;
  /** The list of levels when nothing is said. */
  readonly screen?: abstract new () => BasePassCardView;
  readonly redDot?: RedDotType;
  /** Beside the room: from the moment on in which the event is announced, for everybody who sees events. */
  readonly entrance?: ClientActivityType;
  /** What of the entrance's figure changes with play. */
  readonly figure?: () => Partial<ButtonSpineInfo>;
  /** With it the entrance comes when the pass can be played, and stays after play for whom this says yes. */
  readonly after?: () => boolean;
  readonly cell?: PassCell;
  /** The controllers of the page with its rules and of its ranking. */
  readonly rules?: string;
  readonly ranking?: string;
  /** How long the screen leads to the ranking; the end of play when nothing is said. */
  readonly rankingUntil?: VisitEnd;
  /** Until the rules were seen they open before the levels move; for the screen with two tracks. */
  readonly rulesSeen?: Seen;
  /** For the climbing screen. */
  readonly climb?: PassClimb;
  /** To where its points are earned, if that is not the main board. */
  readonly leadsTo?: () => void;
  /** The cup that is played now. */
  readonly cup?: () => string | undefined;
  readonly reminder?: PassReminder;
  /** For a last offer that the event itself opens. */
  readonly offeredBy?: PassFigure;
}

const looks = new Map<PassSettings, PassLook>();

export const lookOf = (pass: PassSettings): PassLook | undefined => looks.get(pass);

export function giveLook(pass: PassSettings, look: PassLook): void {
  looks.set(pass, look);
}
