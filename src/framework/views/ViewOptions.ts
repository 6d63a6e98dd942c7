import type { Prefab } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { ViewAnimation, ViewLayer } from '../constants/FrameworkDefine';

/** How a view is shown. This component is on the root node of the view's prefab. */
@component('ViewOptions', { single: true })
export class ViewOptions extends Component {
  @stored showMask = true;
  /** 0 to 255. */
  @stored maskOpacity = 175;
  /** True if the mask shows a screenshot. The nodes below it are hidden while the view is open. */
  @stored showSnapshot = false;
  @stored hideWhenClickMask = true;
  @stored destroyWhenClose = false;
  /** Seconds between closing and destroying the view. Only used if `destroyWhenClose` is true. */
  @stored destroyDelay = 0;
  @stored viewAnimation = ViewAnimation.Default;
  @stored viewLayer = ViewLayer.Content;
  /** The node that moves when the view opens and closes. By default it is the root node. */
  @stored viewAnimationNode: Node | undefined = undefined;
}

/** Returns the layer of a view that is not created yet. */
export function layerOf({ data }: Prefab): ViewLayer {
  const options = data.root.components?.find(({ type }) => type === 'ViewOptions');
  return (options?.fields?.viewLayer as ViewLayer | undefined) ?? ViewLayer.Content;
}
