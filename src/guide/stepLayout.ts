import type { Shape as Outline } from '#engine/components/StencilMask';
import { Circle, clamp, type Point, Rect } from '#engine/math';
import { centerOf, rectAround, type Shape } from './TutorialParams';

/*
 * Where the things of a step go on any screen: nothing covers what it points at, and nothing is cut by an edge. All
 * in the overlay's own space, in which `area` is the screen.
 */

/** How far each ring reaches beyond its hole. */
export const RING_WIDTHS = { rim_outer: 15, rim: 11, rim_inner: 2 } as const;
const EDGE = RING_WIDTHS.rim_outer + 3;
const ROUND = 18;
/** Up to this width, things as high as wide get a ring. */
const RINGED = 135;

/** From its target: how far the hand reaches to its side, and down or up, and where its cuff ends. */
const HAND = { side: 130, down: 160, cuff: 92 } as const;
/** From the middle of the bubble: the speaker's ears, and the bubble's foot. */
const SPEAKER = { above: 290, below: 82 } as const;
const GAP = 12;
/** Of a prompt, from the middle of its target; beside a hand, so far to the side. */
const ABOVE = 70;
const BESIDE = 16;
/** Nearer to its ends a prompt's paper is too round for the tail. */
export const CORNER = 44;

export interface Hand {
  readonly start: Point;
  readonly end: Point;
  /** Mirrored where it would lie beyond an edge. */
  readonly scaleX: 1 | -1;
  readonly scaleY: 1 | -1;
}

export interface Prompt {
  /** The point of its tail. */
  readonly tip: Point;
  /** From the tail to the middle of its paper. */
  readonly shift: number;
  readonly isAbove: boolean;
}

export const boxOf = (shape: Shape): Rect =>
  shape instanceof Circle ? rectAround(centerOf(shape), shape.radius * 2) : shape;

/** Cells and round buttons get a ring; larger things, and those at an edge, a frame. */
export function outline(hole: Shape, area: Rect): Outline {
  const center = centerOf(hole);
  const { width, height } = boxOf(hole);
  const side = Math.max(width, height);
  const isRound = hole instanceof Circle || (side <= RINGED && Math.min(width, height) > side * 0.8);
  const box = isRound ? rectAround(center, side) : rectAround(center, width, height);
  const free = new Rect(area.x + EDGE, area.y + EDGE, area.width - 2 * EDGE, area.height - 2 * EDGE);
  const shown = box.intersection(free);
  const isWhole = shown.width === box.width && shown.height === box.height;
  if (isRound && isWhole) return { kind: 'circle', ...center, radius: side / 2 };
  const { x, y } = shown;
  return { kind: 'rect', x, y, width: shown.width, height: shown.height, radius: ROUND };
}

export function widened(shape: Outline, more: number): Outline {
  if (shape.kind === 'polygon') return shape;
  if (shape.kind === 'circle') return { ...shape, radius: shape.radius + more };
  const { x, y, width, height, radius = 0 } = shape;
  const size = { width: width + 2 * more, height: height + 2 * more };
  return { kind: 'rect', x: x - more, y: y - more, ...size, radius: radius + more };
}

/** It comes from the right below, if there is room. */
export function placeHand(start: Point, end: Point, area: Rect): Hand {
  const scaleX = Math.max(start.x, end.x) > area.right - HAND.side ? -1 : 1;
  const scaleY = Math.min(start.y, end.y) < area.y + HAND.down ? -1 : 1;
  return { start, end, scaleX, scaleY };
}

function reachOf({ start, end, scaleX, scaleY }: Hand): Rect {
  const reach = ({ x, y }: Point) =>
    new Rect(scaleX > 0 ? x : x - HAND.side, scaleY > 0 ? y - HAND.down : y, HAND.side, HAND.down);
  return reach(start).union(reach(end));
}

/** As near to the wished height as holes and hand allow. */
export function placeSpeaker(wish: number, holes: readonly Rect[], hand: Hand | undefined, area: Rect): number {
  const { above, below } = SPEAKER;
  const [lowest, highest] = [area.y + below + GAP, area.top - above - GAP];
  const taken = [...holes, ...(hand ? [reachOf(hand)] : [])];
  const isFree = (y: number) => taken.every((thing) => thing.top <= y - below || thing.y >= y + above);
  const wished = clamp(wish, lowest, highest);
  const places = taken.flatMap((thing) => [thing.y - above - GAP, thing.top + below + GAP]);
  const [best = wished] = [wished, ...places]
    .filter((y) => y >= lowest && y <= highest && isFree(y))
    .sort((a, b) => Math.abs(a - wished) - Math.abs(b - wished));
  return best;
}

/**
 * Above what it speaks of; below it where the screen ends or another target would be covered. Where the hand comes
 * from the same side, it hangs beside the hand.
 */
export function placePrompt(
  target: Point,
  others: readonly Rect[],
  hand: Hand | undefined,
  area: Rect,
  { width, height }: { readonly width: number; readonly height: number },
): Prompt {
  const place = (isAbove: boolean): Prompt => {
    const isBesideHand = hand?.scaleY === (isAbove ? -1 : 1);
    const away = isBesideHand ? -hand.scaleX * BESIDE : 0;
    const wished = target.x + away + Math.sign(away) * (width / 2 - CORNER);
    const half = Math.max(0, (area.width - width) / 2 - GAP);
    const middle = clamp(wished, area.center.x - half, area.center.x + half);
    // Where an edge pushes it back over the hand, it hangs on the cuff: something else may lie between it and the target.
    const isPushed = isBesideHand && Math.abs(middle - wished) > CORNER / 2;
    const far = isPushed ? HAND.down + GAP : ABOVE;
    const tip = { x: target.x + (isPushed ? hand.scaleX * HAND.cuff : away), y: target.y + (isAbove ? far : -far) };
    return { tip, shift: middle - tip.x, isAbove };
  };
  const fits = ({ tip, shift, isAbove }: Prompt): boolean => {
    const paper = new Rect(tip.x + shift - width / 2, isAbove ? tip.y : tip.y - height, width, height);
    return paper.top <= area.top && paper.y >= area.y && !others.some((other) => other.intersects(paper));
  };
  return [place(true), place(false)].find(fits) ?? place(true);
}
