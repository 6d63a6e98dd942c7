import type { Shape as Outline } from '#engine/components/StencilMask';
import { Circle, clamp, type Point, Rect } from '#engine/math';
import { centerOf, rectAround, type Shape } from './TutorialParams';

/*
 * This file positions the parts of a tutorial step on screens of any size. They should not cover a target or leave the
 * screen. All coordinates are local to the overlay, and `area` is the whole screen.
 */

/** Distance from a hole in the overlay to the outer edge of each ring around it. */
export const RING_WIDTHS = { rim_outer: 15, rim: 11, rim_inner: 2 } as const;
const EDGE_DISTANCE = RING_WIDTHS.rim_outer + 3;
const CORNER_RADIUS = 18;
/** Maximum width and height of a rectangular target that gets a round ring. */
const MAX_RING_SIZE = 135;

/**
 * Space that the hand needs beside and below its target. `cuff` is the horizontal distance from the target to the cuff
 * of the hand's glove.
 */
const HAND_SIZE = { side: 130, down: 160, cuff: 92 } as const;
/** Space that the speaking character needs above and below the middle of the speech bubble. */
const SPEAKER_SIZE = { above: 290, below: 82 } as const;
const GAP = 12;
/** Vertical distance from the middle of the target to the tip of the prompt's tail, unless the hand needs the space. */
const PROMPT_DISTANCE = 70;
const PROMPT_OFFSET = 16;
/** Width of a prompt's rounded ends, where the tail can't be attached. */
export const PROMPT_END_WIDTH = 44;

export interface Hand {
  readonly start: Point;
  readonly end: Point;
  /** -1 if the hand is mirrored, because it would otherwise leave the screen. */
  readonly scaleX: 1 | -1;
  readonly scaleY: 1 | -1;
}

export interface Prompt {
  /** Position of the tail's tip. */
  readonly tip: Point;
  /** Horizontal distance from the tail's tip to the middle of the prompt. */
  readonly shift: number;
  readonly isAbove: boolean;
}

export const boxOf = (shape: Shape): Rect =>
  shape instanceof Circle ? rectAround(centerOf(shape), shape.radius * 2) : shape;

/**
 * Returns a circle around round targets and small, nearly square ones, if it fits on the screen. Otherwise returns a
 * rectangle.
 */
export function outline(hole: Shape, area: Rect): Outline {
  const center = centerOf(hole);
  const { width, height } = boxOf(hole);
  const side = Math.max(width, height);
  const isRound = hole instanceof Circle || (side <= MAX_RING_SIZE && Math.min(width, height) > side * 0.8);
  const box = isRound ? rectAround(center, side) : rectAround(center, width, height);
  const visibleArea = new Rect(
    area.x + EDGE_DISTANCE,
    area.y + EDGE_DISTANCE,
    area.width - 2 * EDGE_DISTANCE,
    area.height - 2 * EDGE_DISTANCE,
  );
  const shown = box.intersection(visibleArea);
  const isWhole = shown.width === box.width && shown.height === box.height;
  if (isRound && isWhole) return { kind: 'circle', ...center, radius: side / 2 };
  const { x, y } = shown;
  return { kind: 'rect', x, y, width: shown.width, height: shown.height, radius: CORNER_RADIUS };
}

export function createWiderOutline(shape: Outline, more: number): Outline {
  if (shape.kind === 'polygon') return shape;
  if (shape.kind === 'circle') return { ...shape, radius: shape.radius + more };
  const { x, y, width, height, radius = 0 } = shape;
  const size = { width: width + 2 * more, height: height + 2 * more };
  return { kind: 'rect', x: x - more, y: y - more, ...size, radius: radius + more };
}

/** Places the hand to the right of its target and below it. If there is not enough space, the hand is mirrored. */
export function placeHand(start: Point, end: Point, area: Rect): Hand {
  const scaleX = Math.max(start.x, end.x) > area.right - HAND_SIZE.side ? -1 : 1;
  const scaleY = Math.min(start.y, end.y) < area.y + HAND_SIZE.down ? -1 : 1;
  return { start, end, scaleX, scaleY };
}

function areaOfHand({ start, end, scaleX, scaleY }: Hand): Rect {
  const reach = ({ x, y }: Point) =>
    new Rect(scaleX > 0 ? x : x - HAND_SIZE.side, scaleY > 0 ? y - HAND_SIZE.down : y, HAND_SIZE.side, HAND_SIZE.down);
  return reach(start).union(reach(end));
}

/**
 * Returns the y coordinate nearest to `preferredY` where the speaking character covers neither a hole nor the hand. If
 * there is none, the character may cover them.
 */
export function placeSpeaker(preferredY: number, holes: readonly Rect[], hand: Hand | undefined, area: Rect): number {
  const { above, below } = SPEAKER_SIZE;
  const [lowest, highest] = [area.y + below + GAP, area.top - above - GAP];
  const obstacles = [...holes, ...(hand ? [areaOfHand(hand)] : [])];
  const isUnobstructed = (y: number) =>
    obstacles.every((obstacle) => obstacle.top <= y - below || obstacle.y >= y + above);
  const clampedY = clamp(preferredY, lowest, highest);
  const candidates = obstacles.flatMap((obstacle) => [obstacle.y - above - GAP, obstacle.top + below + GAP]);
  const [best = clampedY] = [clampedY, ...candidates]
    .filter((y) => y >= lowest && y <= highest && isUnobstructed(y))
    .sort((a, b) => Math.abs(a - clampedY) - Math.abs(b - clampedY));
  return best;
}

/** Places the prompt above its target, or below it if the prompt only fits there. */
export function placePrompt(
  target: Point,
  others: readonly Rect[],
  hand: Hand | undefined,
  area: Rect,
  { width, height }: { readonly width: number; readonly height: number },
): Prompt {
  const createPrompt = (isAbove: boolean): Prompt => {
    const isBesideHand = hand?.scaleY === (isAbove ? -1 : 1);
    const handOffset = isBesideHand ? -hand.scaleX * PROMPT_OFFSET : 0;
    const preferredX = target.x + handOffset + Math.sign(handOffset) * (width / 2 - PROMPT_END_WIDTH);
    const maxOffset = Math.max(0, (area.width - width) / 2 - GAP);
    const middle = clamp(preferredX, area.center.x - maxOffset, area.center.x + maxOffset);
    // If the edge of the screen pushes the prompt over the hand, the prompt points at the cuff of the hand instead of
    // the target.
    const isPushed = isBesideHand && Math.abs(middle - preferredX) > PROMPT_END_WIDTH / 2;
    const distance = isPushed ? HAND_SIZE.down + GAP : PROMPT_DISTANCE;
    const tip = {
      x: target.x + (isPushed ? hand.scaleX * HAND_SIZE.cuff : handOffset),
      y: target.y + (isAbove ? distance : -distance),
    };
    return { tip, shift: middle - tip.x, isAbove };
  };
  const fits = ({ tip, shift, isAbove }: Prompt): boolean => {
    const promptArea = new Rect(tip.x + shift - width / 2, isAbove ? tip.y : tip.y - height, width, height);
    return (
      promptArea.top <= area.top && promptArea.y >= area.y && !others.some((other) => other.intersects(promptArea))
    );
  };
  return [createPrompt(true), createPrompt(false)].find(fits) ?? createPrompt(true);
}
