import type { Prefab } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { ViewAnimation, ViewLayer } from '../FrameworkDefine';

/** How a view's template wants to be shown; sits on the template's root. */
@component('ViewOptions', { single: true })
export class ViewOptions extends Component {
  @stored showMask = true;
  /** 0 to 255. */
  @stored maskOpacity = 175;
  /** The mask shows a picture of the screen, and what lies below sleeps while the view is open. */
  @stored showSnapshot = false;
  @stored hideWhenClickMask = true;
  @stored destroyWhenClose = false;
  /** Seconds between hiding and destroying. */
  @stored destroyDelay = 0;
  @stored viewAnimation = ViewAnimation.Default;
  @stored viewLayer = ViewLayer.Content;
  /** What the animator moves; none is the view's root. */
  @stored viewAnimationNode: Node | undefined = undefined;
}

/** Where a view will stand, told by its template alone. */
export function layerOf({ data }: Prefab): ViewLayer {
  const options = data.root.components?.find(({ type }) => type === 'ViewOptions');
  return (options?.fields?.viewLayer as ViewLayer | undefined) ?? ViewLayer.Content;
}
