import type { Node } from '#engine/Node';

/** Progress of a room's current puzzle. Stored in the save. */
export enum RoomPuzzleStep {
  /** Default value in the save. Treated like `UNSOLVED`. */
  UNKNOWN = 0,
  UNSOLVED = 1,
  ERROR = 2,
  SOLVED = 3,
}

export enum RoomPuzzleAnimationType {
  NONE = 0,
  /** Uses the skeleton that the node already has. */
  OBJECT_SPINE = 1,
  CLIP = 2,
  /** Uses a skeleton from the folder of the room. */
  SINGLE_SPINE = 3,
  /** Shows pictures from an atlas of the room one after another. Their names end with a number, from 1. */
  SCRIPT_FRAME = 4,
  NODE_VISIBLE = 5,
}

/** One animation of a puzzle. It plays in the room. Times are in seconds. */
export interface RoomPuzzleAnimation {
  readonly target?: Node | undefined;
  /** `OBJECT_SPINE` by default. */
  readonly type?: RoomPuzzleAnimationType;
  /** Name of the skeleton or the atlas. */
  readonly file?: string;
  /** Name of the animation. For pictures, the part of their names before the number. */
  readonly name?: string;
  /** For `NODE_VISIBLE`: true if the node appears after `delay`, false if it disappears. */
  readonly nodeVisible?: boolean;
  readonly delay?: number;
  /** Seconds after `delay` until the animation counts as finished. A skeleton can continue to move. */
  readonly keep?: number;
  readonly frameRate?: number;
  readonly loop?: boolean;
  readonly sound?: string;
  readonly soundDelay?: number;
}

/** A blinking frame around the problem of a puzzle. */
export interface RoomPuzzleBorderAnimation {
  readonly anchorNode?: Node | undefined;
  /** Atlas that contains the picture of the frame. "puzzle" by default. */
  readonly atlas?: string;
  /** Name of the frame's picture. Without it, no frame is shown. */
  readonly borderImage?: string;
}

/** Enlarges a part of the room. */
export interface RoomPuzzleFocusAnimation {
  readonly focusNode?: Node | undefined;
  /** 1.5 by default. */
  readonly focusScale?: number;
  /** Seconds for enlarging the room, and also for returning to its normal size. 0.33 by default. */
  readonly duration?: number;
}

/** One of the two answers to a puzzle. */
export interface RoomPuzzleChoiceItem {
  readonly choiceAnimations?: readonly RoomPuzzleAnimation[];
  /** Replaces `choiceAnimations` when the right answer follows a wrong one. */
  readonly choiceAnimationsFromFail?: readonly RoomPuzzleAnimation[];
  /** Animations that show the result of this answer in the room when the player opens the puzzle again. */
  readonly idleAnimations?: readonly RoomPuzzleAnimation[];
}

/** A puzzle, as the prefab of the room describes it. */
export interface RoomPuzzleChoice {
  /** Id of a piece of furniture. If it is built, the puzzle is skipped. */
  readonly skipObject?: string;
  readonly initAnimations?: readonly RoomPuzzleAnimation[];
  readonly borderAnimation?: RoomPuzzleBorderAnimation;
  readonly fineItem: RoomPuzzleChoiceItem;
  readonly failItem: RoomPuzzleChoiceItem;
  /** True if the wrong answer is the first of the two in the window. */
  readonly failForward?: boolean;
  readonly focusAnimation?: RoomPuzzleFocusAnimation;
  /** Node at the position of the problem in the room. The icons of the puzzle are shown there. */
  readonly wrongNode?: Node | undefined;
}

export interface NextPuzzleChoice extends RoomPuzzleChoice {
  /** Number of the puzzle in its room, from 1. */
  readonly id: number;
  readonly step: RoomPuzzleStep;
}
