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

/** The cell of a pass in the order bar. */
export interface PassCell {
  /** Class name of the cell. sideCellRows.ts lists these names from left to right. */
  readonly name: string;
  readonly template: keyof PrefabNodes;
  /**
   * Sprite frame of the animated points, from the cell's prefab or the atlas "common". A call of `earn` can name
   * another one.
   */
  readonly points?: string;
  /** Boards on which the cell appears. The main board by default. */
  readonly boards?: readonly BoardType[];
  /** Replaces the default animation of points. Resolves when the points have arrived. */
  readonly fly?: (gain: Gain, to: Point) => Promise<unknown>;
  /** While this returns true, a new level does not open the page. */
  readonly isBusy?: () => boolean;
}

/** The animated character in the last offer of a pass. */
export interface PassFigure {
  readonly file: string;
  readonly animation: string;
  /** Folder of the animation. By default, the folder "spine" beside the offer's prefab. */
  readonly folder?: string;
  readonly skin?: () => string;
  readonly scale?: number;
  readonly x?: number;
}

/**
 * The offer after the end of an event, for players who have not bought all paid tracks. Its title is a picture in the
 * atlas "remote/-passCard/remind/textures", such as "title_26" for event type 26.
 */
export interface PassReminder {
  /** Name of the automatic window in activity/popups/flows.ts. */
  readonly popup: string;
  /** Key of the preference that stores when the pause `rest` began. */
  readonly key: string;
  readonly figure: PassFigure;
  /** Name of the setting with the minimum level of the pass for this offer. */
  readonly from?: PackName;
  /** Minimum seconds between two offers. One hour by default. */
  readonly rest?: number;
  /** Further condition for the offer. */
  readonly when?: () => boolean;
  /** True if the offer ignores the conditions that all automatic windows share. */
  readonly always?: boolean;
  /** True if the pause `rest` can also start before the end of the event. */
  readonly restsWhenAsked?: boolean;
  /** True if further automatic windows may open after this one. */
  readonly goesOn?: boolean;
}

/** Options for the figure on a climbing page. The figure is the node "marker". */
export interface PassClimb {
  readonly rests: string;
  readonly flies: string;
  /** Animation on the first level. The animation `rests` by default. */
  readonly waits?: string;
  /**
   * Prefix of the preferences that store, for each event run, which level the figure has reached. Without it, the level
   * is remembered only until the game closes.
   */
  readonly keptAs?: string;
}

/**
 * How a pass looks, and how players reach it. Its event registers this with `registerPass`. Until then, only the logic
 * of the pass exists.
 */
export interface PassLook {
  /** Folder of the page. */
  readonly folder: string;
  /** Class of the page. `BasePassCardView` by default. */
  readonly screen?: abstract new () => BasePassCardView;
  readonly redDot?: RedDotType;
  /** Entrance beside the room. Without `after`, it can appear before the event begins. */
  readonly entrance?: ClientActivityType;
  /** Returns properties of the entrance's animation that change during the event. */
  readonly figure?: () => Partial<ButtonSpineInfo>;
  /** If set, the entrance appears only when the pass can be played. After the end it stays while this returns true. */
  readonly after?: () => boolean;
  readonly cell?: PassCell;
  /** Name of the controller of the help window. */
  readonly rules?: string;
  /** Name of the controller of the ranking. */
  readonly ranking?: string;
  /** How long the page has a button for the ranking. "endOfPlay" by default. */
  readonly rankingUntil?: VisitEnd;
  /** Remembers whether the player has seen the help window. If not, it opens first. Used by `TwoTrackPassView`. */
  readonly rulesSeen?: Seen;
  /** Animations of the figure in `ClimbingPassView`. */
  readonly climb?: PassClimb;
  /**
   * Opens the page where the player earns points. By default, this is the board of the main game or of the current cup.
   */
  readonly leadsTo?: () => void;
  /** Returns the id of the current cup, if the pass belongs to cups. */
  readonly cup?: () => string | undefined;
  readonly reminder?: PassReminder;
  /** Character for the last offer if the event opens the offer itself. */
  readonly offeredBy?: PassFigure;
}

const looks = new Map<PassSettings, PassLook>();

export const lookOf = (pass: PassSettings): PassLook | undefined => looks.get(pass);

export function giveLook(pass: PassSettings, look: PassLook): void {
  looks.set(pass, look);
}
