import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { randomElement } from '#framework/lists';

const SKINS = ['A', 'B', 'C', 'D', 'E', 'F'];

/** Another of the workshop's helpers takes the place of this one, or whoever belongs there. */
export function dressHelper(helper: Skeleton, host?: string): void {
  const others = SKINS.filter((skin) => skin !== helper.skin);
  helper.skin = host ?? randomElement(others) ?? helper.skin;
}

interface Place {
  getNodeWithName(name: 'hall' | 'bench' | 'helper'): Node | undefined;
}

/** A window of a run shows where that was, and who has helped there. */
export function dressPlace(window: Place, host?: string): Skeleton | undefined {
  for (const name of ['hall', 'bench'] as const)
    window
      .getNodeWithName(name)
      ?.getComponent(Sprite)
      ?.setFrameByName(`${name}_${host ?? 'maker'}`);
  const helper = window.getNodeWithName('helper')?.getComponent(Skeleton);
  if (helper) dressHelper(helper, host);
  return helper;
}
