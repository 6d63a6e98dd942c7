import type { VisitEnd } from '#activity/Activity';
import type { ButtonSpineInfo } from '#activity/entrances/ButtonDefine';
import type { SeenFlag } from '#activity/kit/pages/SeenFlag';
import type { RedDotType } from '#common/redDots/RedDotType';
import type { PackName } from '#config/packNumber';
import type { Point } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';
import type { ClientActivityType } from '#framework/constants/GameEnum';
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
   * Sprite frame of the animated points, from the cell's prefab or the atlas "common". A call of `earn` can choose
   * another frame.
   */
  readonly points?: string;
  /** Boards on which the cell appears. The main board by default. */
  readonly boards?: readonly BoardType[];
  /** Replaces the default animation of points. Resolves when the points have arrived. */
  readonly animateIcons?: (gain: Gain, to: Point) => Promise<unknown>;
  /** While this returns true, a new level does not open the page. */
  readonly isBusy?: () => boolean;
}

/** The animated character in the window that offers unbought tracks. */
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
  /** The preference with this key stores when the pause between two offers (`minPauseSeconds`) has begun. */
  readonly key: string;
  readonly figure: PassFigure;
  /** Name of the setting that says from which level of the pass the offer appears. */
  readonly from?: PackName;
  /** Minimum seconds between two offers. One hour by default. */
  readonly minPauseSeconds?: number;
  /** Further condition for the offer. */
  readonly when?: () => boolean;
  /** True if the offer ignores the conditions that all automatic windows share. */
  readonly always?: boolean;
  /**
   * True if the pause `minPauseSeconds` also begins when the other conditions are met but the event has not ended yet.
   * No offer appears then.
   */
  readonly pausesBeforeEventEnd?: boolean;
  /** True if further automatic windows may open after this one. */
  readonly allowsMoreWindows?: boolean;
}

/**
 * Options for the figure that climbs from level to level on the page of a pass. In the prefab, it is the node "marker".
 */
export interface PassClimb {
  readonly idleAnimation: string;
  readonly climbAnimation: string;
  /** Animation on the first level. The animation `idleAnimation` by default. */
  readonly firstLevelAnimation?: string;
  /**
   * Prefix of the preferences that store which level the figure has reached, one for each event run. Without a prefix,
   * this is forgotten when the game closes.
   */
  readonly progressKeyPrefix?: string;
}

/**
 * How a pass looks, and how players reach it. Its event registers this with `registerPass`. Until then, only the logic
 * of the pass exists.
 */
export interface PassLook {
  /** Folder that contains the prefab of the page. */
  readonly folder: string;
  /** Class of the page. `BasePassCardView` by default. */
  readonly screen?: abstract new () => BasePassCardView;
  readonly redDot?: RedDotType;
  /** Entrance beside the room. Without `isShownAfterEnd`, it can appear before the event begins. */
  readonly entrance?: ClientActivityType;
  /** Returns properties of the entrance's animation that change during the event. */
  readonly figure?: () => Partial<ButtonSpineInfo>;
  /**
   * If set, the entrance appears only while the pass can be played, and after the end as long as this function returns
   * true.
   */
  readonly isShownAfterEnd?: () => boolean;
  readonly cell?: PassCell;
  /** Name of the controller of the help window. */
  readonly helpWindow?: string;
  /** Name of the controller of the ranking. */
  readonly ranking?: string;
  /** How long the page has a button for the ranking. "endOfPlay" by default. */
  readonly rankingUntil?: VisitEnd;
  /** Remembers whether the player has seen the help window. If not, `TwoTrackPassView` opens it automatically. */
  readonly rulesSeen?: SeenFlag;
  /** Animations of the figure in `ClimbingPassView`. */
  readonly climb?: PassClimb;
  /**
   * Opens the page where the player earns points. By default, this is the board of the main game or of the current cup.
   */
  readonly openPlayPage?: () => void;
  /** Returns the id of the current cup, if the pass belongs to cups. */
  readonly cup?: () => string | undefined;
  readonly reminder?: PassReminder;
  /**
   * Character in the window that offers unbought tracks. Only for events that open this window themselves, without a
   * `reminder`.
   */
  readonly offerFigure?: PassFigure;
}

const looks = new Map<PassSettings, PassLook>();

export const lookOf = (pass: PassSettings): PassLook | undefined => looks.get(pass);

export function setLook(pass: PassSettings, look: PassLook): void {
  looks.set(pass, look);
}
