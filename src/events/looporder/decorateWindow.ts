import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { randomElement } from '#framework/utils/lists';

const SKINS = ['A', 'B', 'C', 'D', 'E', 'F'];

/**
 * Changes the skin of the figure to `skin`. Without `skin`, the figure becomes another helper of the workshop, chosen
 * at random.
 */
export function changeHelperSkin(helper: Skeleton, skin?: string): void {
  const others = SKINS.filter((each) => each !== helper.skin);
  helper.skin = skin ?? randomElement(others) ?? helper.skin;
}

interface NodeOwner {
  getNodeWithName(name: 'hall' | 'bench' | 'helper'): Node | undefined;
}

/**
 * Shows the event's background and figure in a window. Without `skin`, shows the background of the workshop and one of
 * its helpers.
 */
export function decorateWindow(window: NodeOwner, skin?: string): Skeleton | undefined {
  for (const name of ['hall', 'bench'] as const)
    window
      .getNodeWithName(name)
      ?.getComponent(Sprite)
      ?.setFrameByName(`${name}_${skin ?? 'maker'}`);
  const helper = window.getNodeWithName('helper')?.getComponent(Skeleton);
  if (helper) changeHelperSkin(helper, skin);
  return helper;
}
