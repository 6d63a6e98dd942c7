import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { randomElement } from '#framework/lists';

const SKINS = ['A', 'B', 'C', 'D', 'E', 'F'];

/** Changes the skin of the figure to `skin`. Without it, selects another helper of the workshop at random. */
export function changeHelperSkin(helper: Skeleton, host?: string): void {
  const others = SKINS.filter((skin) => skin !== helper.skin);
  helper.skin = host ?? randomElement(others) ?? helper.skin;
}

interface Place {
  getNodeWithName(name: 'hall' | 'bench' | 'helper'): Node | undefined;
}

/**
 * Shows the background and the figure of the event in a window. `skin` is the figure's skin. Without it, the window
 * shows a helper of the workshop.
 */
export function decorateWindow(window: Place, host?: string): Skeleton | undefined {
  for (const name of ['hall', 'bench'] as const)
    window
      .getNodeWithName(name)
      ?.getComponent(Sprite)
      ?.setFrameByName(`${name}_${host ?? 'maker'}`);
  const helper = window.getNodeWithName('helper')?.getComponent(Skeleton);
  if (helper) changeHelperSkin(helper, host);
  return helper;
}
