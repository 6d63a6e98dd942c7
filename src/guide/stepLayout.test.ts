/*
 * Checks the layout of tutorial steps by calculation, without drawing anything. The first group
 * tries targets all over three screen sizes, and the other two tests each fix one special case of
 * the prompt. The hand is placed first in each, because the speaker and the prompt have to make
 * room for it.
 */
import { describe, expect, it } from 'vitest';
import { Circle, Rect } from '#engine/math';
import { boxOf, createWiderOutline, outline, placeHand, placePrompt, placeSpeaker, RING_WIDTHS } from './stepLayout';
import type { Shape } from './TutorialParams';

const SCREENS = { phone: [750, 1334], 'tall phone': [750, 1624], tablet: [1000, 1334] } as const;
const PAPER = { width: 380, height: 89 };

function bounds(shape: ReturnType<typeof outline>): Rect {
  if (shape.kind === 'polygon') throw new Error('Nothing here has corners of its own.');
  if (shape.kind === 'rect') return new Rect(shape.x, shape.y, shape.width, shape.height);
  return boxOf(new Circle(shape.x, shape.y, shape.radius));
}

const isWithin = (inner: Rect, outer: Rect): boolean =>
  inner.x >= outer.x && inner.y >= outer.y && inner.right <= outer.right && inner.top <= outer.top;

describe.each(Object.entries(SCREENS))('on a %s', (_name, [width, height]) => {
  const area = new Rect(-width / 2, -height / 2, width, height);
  // Fractions of half the screen. At -1 and 1 the target's middle is on the edge, so half of it is
  // outside.
  const sides = [-1, -0.8, -0.3, 0, 0.4, 0.85, 1];
  const holes: Shape[] = sides.flatMap((x) =>
    sides.flatMap((y) => {
      const center = { x: (x * width) / 2, y: (y * height) / 2 };
      const at = (w: number, h: number) => new Rect(center.x - w / 2, center.y - h / 2, w, h);
      // Covers both kinds of ring: the square of 106 and the circle get round ones if they fit,
      // while 180 exceeds the limit of 135 for rectangles.
      return [at(106, 106), at(180, 138), new Circle(center.x, center.y, 68)];
    }),
  );

  it('keeps rings and prompts on the screen, and the speaker away from the target', () => {
    for (const hole of holes) {
      const target = boxOf(hole);
      const ring = createWiderOutline(outline(hole, area), RING_WIDTHS.rim_outer);
      expect(isWithin(bounds(ring), area), `ring at ${target.center.x}, ${target.center.y}`).toBe(true);

      const hand = placeHand(target.center, target.center, area);
      const y = placeSpeaker(180, [target], hand, area);
      const bubble = new Rect(-327, y - 73, 654, 146);
      expect(bubble.intersects(target), `bubble over ${target.center.x}, ${target.center.y}`).toBe(false);

      const { tip, shift, isAbove } = placePrompt(target.center, [], hand, area, PAPER);
      // The y coordinate is the lower edge, so a prompt above starts at the tip and one below ends
      // there.
      const paper = new Rect(tip.x + shift - PAPER.width / 2, isAbove ? tip.y : tip.y - PAPER.height, 380, 89);
      expect(isWithin(paper, area), `prompt at ${target.center.x}, ${target.center.y}`).toBe(true);
    }
  });
});

it('covers neither of the two items to merge', () => {
  const area = new Rect(-375, -667, 750, 1334);
  const [low, high] = [new Rect(-53, -53, 106, 106), new Rect(-53, 43, 106, 106)];
  const hand = placeHand(low.center, high.center, area);
  // Above, the prompt would reach from y = 70 to 159 and cover the upper item, which spans 43 to
  // 149.
  expect(placePrompt(low.center, [high], hand, area, PAPER).isAbove).toBe(false);
});

it('points the prompt at the hand if the edge of the screen leaves no space beside it', () => {
  const area = new Rect(-375, -667, 750, 1334);
  const tab = { x: -315, y: -600 };
  const hand = placeHand(tab, tab, area);
  // The tip is at (-223, -428), which is 92 beside the tab and 172 above it.
  const { tip } = placePrompt(tab, [], hand, area, PAPER);
  // The tip is above the hand, and not directly above the tab.
  expect([tip.x - tab.x > 53, tip.y - tab.y > 160]).toEqual([true, true]);
});
