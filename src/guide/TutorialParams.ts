import { Circle, type Point, Rect, ZERO } from '#engine/math';

/** Options of a tutorial step for the overlay. The values are bits that can be combined. */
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
  /** One hole in the overlay around all rectangular targets. */
  Union = 1,
}

export type Shape = Rect | Circle;

/** Data of one tutorial step for the overlay. */
export interface TutorialParams {
  readonly option: number;
  readonly overlay: boolean;
  readonly overlayAlpha: number;
  /** True if the overlay blocks touches to the game below it. Close buttons can still work. */
  readonly blockEvent: boolean;
  readonly clickAtLocation: Point;
  readonly dragEndLocation: Point;
  readonly npcLocation: Point;
  readonly npcImage: string;
  readonly npcSpeakLanguage: string;
  readonly npcLanguageParams: readonly string[];
  readonly npcSpine: number;
  readonly holes: readonly Shape[];
  /** Areas of the targets. One of the `holes` in the overlay can contain several of them. */
  readonly targets: readonly Shape[];
  onTutorialTouch(point: Point): void;
  onTutorialDragStart(start: Point): void;
  onTutorialDragMove(start: Point, current: Point, delta: Point): void;
  onTutorialDragEnd(start: Point, end: Point): void;
  onTutorialRunActions(auto: boolean): void;
}

export const rectAround = ({ x, y }: Point, width: number, height = width): Rect =>
  new Rect(x - width / 2, y - height / 2, width, height);

export const centerOf = (shape: Shape | undefined): Point => {
  if (!shape) return ZERO;
  return shape instanceof Circle ? { x: shape.x, y: shape.y } : shape.center;
};

export const isEmptyShape = (shape: Shape): boolean => (shape instanceof Circle ? shape.radius <= 0 : shape.isEmpty);

export const union = (rects: readonly Rect[]): Rect | undefined =>
  rects.length ? rects.reduce((all, rect) => all.union(rect)) : undefined;
