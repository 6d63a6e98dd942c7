import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { ViewLayer } from '../constants/FrameworkDefine';

/** The parent nodes of the views, from the lowest layer to the highest. `MainUI` has a field for each name. */
export const LAYER_NODES = [
  [ViewLayer.Root, 'rootUIContainer'],
  [ViewLayer.Content, 'contentUIContainer'],
  [ViewLayer.Popup, 'popupUIContainer'],
  [ViewLayer.Animation, 'animationUIContainer'],
  [ViewLayer.Guide, 'guideUIContainer'],
  [ViewLayer.Top, 'topUIContainer'],
  [ViewLayer.Supreme, 'supremeUIContainer'],
] as const;

/** Contains one parent node for each layer of views. */
@component('MainUI', { order: -10, single: true })
export class MainUI extends Component {
  static instance: MainUI | undefined;

  @stored rootUIContainer: Node | undefined = undefined;
  @stored contentUIContainer: Node | undefined = undefined;
  @stored popupUIContainer: Node | undefined = undefined;
  @stored animationUIContainer: Node | undefined = undefined;
  @stored guideUIContainer: Node | undefined = undefined;
  @stored topUIContainer: Node | undefined = undefined;
  @stored supremeUIContainer: Node | undefined = undefined;

  /** Returns the parent node of a layer. For an unknown layer, returns the one of `Content`. */
  static uiContainerForLayer(layer: ViewLayer): Node | undefined {
    const containers = MainUI.instance?.containers();
    return containers?.get(layer) ?? containers?.get(ViewLayer.Content);
  }

  static forEach(visit: (container: Node, layer: ViewLayer) => void): void {
    for (const [layer, container] of MainUI.instance?.containers() ?? []) if (container) visit(container, layer);
  }

  override onLoad(): void {
    MainUI.instance = this;
  }

  override onDestroy(): void {
    if (MainUI.instance === this) MainUI.instance = undefined;
  }

  private containers(): Map<ViewLayer, Node | undefined> {
    return new Map(LAYER_NODES.map(([layer, name]) => [layer, this[name]]));
  }
}
