import { Circle, type Point, Rect, ZERO } from '#engine/math';

/** What a step of a guide shows; several at once. */
export enum TutorialOption {
  None = 0,
  Click = 1,
  Drag = 2,
  Auto = 4,
  Arrow = 8,
  NPC = 16,
  Prompt = 32,
}

export enum RectMerge {
  None = 0,
  /** One hole around all. */
  Union = 1,
}

export type Shape = Rect | Circle;

/** One step as the overlay shows it. */
export interface TutorialParams {
  readonly option: number;
  readonly overlay: boolean;
  readonly overlayAlpha: number;
  /** Touches end at the overlay. */
  readonly blockEvent: boolean;
  readonly clickAtLocation: Point;
  readonly dragEndLocation: Point;
  readonly npcLocation: Point;
  readonly npcImage: string;
  readonly npcSpeakLanguage: string;
  readonly npcLanguageParams: readonly string[];
  readonly npcSpine: number;
  readonly holes: readonly Shape[];
  /** What a touch has to hit; several of them may lie in one hole. */
  readonly targets: readonly Shape[];
  onTutorialTouch(point: Point): void;
  onTutorialDragStart(start: Point): void;
  onTutorialDragMove(start: Point, current: Point, delta: Point): void;
  onTutorialDragEnd(start: Point, end: Point): void;
  onTutorialRunActions(auto: boolean): void;
}

/** A rectangle by its middle. */
export const rectAround = ({ x, y }: Point, width: number, height = width): Rect =>
  new Rect(x - width / 2, y - height / 2, width, height);

export const centerOf = (shape: Shape | undefined): Point => {
  if (!shape) return ZERO;
  return shape instanceof Circle ? { x: shape.x, y: shape.y } : shape.center;
};

export const isEmptyShape = (shape: Shape): boolean => (shape instanceof Circle ? shape.radius <= 0 : shape.isEmpty);

export const union = (rects: readonly Rect[]): Rect | undefined =>
  rects.length ? rects.reduce((all, rect) => all.union(rect)) : undefined;
