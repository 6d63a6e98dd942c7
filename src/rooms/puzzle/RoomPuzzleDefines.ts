import type { Node } from '#engine/Node';

/** How far one of a room's riddles has come; the save keeps it. */
export enum RoomPuzzleStep {
  /** Counts as unsolved. */
  UNKNOWN = 0,
  UNSOLVED = 1,
  ERROR = 2,
  SOLVED = 3,
}

export enum RoomPuzzleAnimationType {
  NONE = 0,
  /** Of the skeleton that the node has already. */
  OBJECT_SPINE = 1,
  CLIP = 2,
  /** Of a skeleton from the room's folder. */
  SINGLE_SPINE = 3,
  /** Pictures of the room's atlas whose names are counted from 1. */
  SCRIPT_FRAME = 4,
  NODE_VISIBLE = 5,
}

/** Something that moves in the scene of a riddle. Times are in seconds; what is left out is 0, empty or false. */
export interface RoomPuzzleAnimation {
  readonly target?: Node | undefined;
  /** `OBJECT_SPINE` when left out. */
  readonly type?: RoomPuzzleAnimationType;
  /** The skeleton or the atlas. */
  readonly file?: string;
  /** The animation, or what the names of its pictures begin with. */
  readonly name?: string;
  /** For `NODE_VISIBLE`: how it ends. */
  readonly nodeVisible?: boolean;
  readonly delay?: number;
  /** How long it counts as running after its start. */
  readonly keep?: number;
  readonly frameRate?: number;
  readonly loop?: boolean;
  readonly sound?: string;
  readonly soundDelay?: number;
}

/** The blinking frame around the trouble. */
export interface RoomPuzzleBorderAnimation {
  readonly anchorNode?: Node | undefined;
  /** "puzzle" when left out. */
  readonly atlas?: string;
  /** Empty: no frame. */
  readonly borderImage?: string;
}

/** The view moves closer. */
export interface RoomPuzzleFocusAnimation {
  readonly focusNode?: Node | undefined;
  /** 1.5 when left out. */
  readonly focusScale?: number;
  /** Of each way; 0.33 when left out. */
  readonly duration?: number;
}

/** One of the two answers to a riddle. */
export interface RoomPuzzleChoiceItem {
  readonly choiceAnimations?: readonly RoomPuzzleAnimation[];
  /** In place of them after the wrong answer. */
  readonly choiceAnimationsFromFail?: readonly RoomPuzzleAnimation[];
  /** The scene as it is when this answer was given earlier. */
  readonly idleAnimations?: readonly RoomPuzzleAnimation[];
}

/** A riddle as the room's prefab describes it. */
export interface RoomPuzzleChoice {
  /** The riddle is left out once this object is built. */
  readonly skipObject?: string;
  readonly initAnimations?: readonly RoomPuzzleAnimation[];
  readonly borderAnimation?: RoomPuzzleBorderAnimation;
  readonly fineItem: RoomPuzzleChoiceItem;
  readonly failItem: RoomPuzzleChoiceItem;
  /** The wrong answer stands first. */
  readonly failForward?: boolean;
  readonly focusAnimation?: RoomPuzzleFocusAnimation;
  /** The trouble itself. */
  readonly wrongNode?: Node | undefined;
}

/** A riddle that is due. */
export interface NextPuzzleChoice extends RoomPuzzleChoice {
  /** Its place in the room, from 1. */
  readonly id: number;
  readonly step: RoomPuzzleStep;
}
