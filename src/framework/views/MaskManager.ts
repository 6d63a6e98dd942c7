import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { RecyclePoolManager } from '../assets/RecyclePoolManager';
import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import { ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { Mask } from './Mask';
import { RecentChange } from './RecentChange';
import type { ViewOptions } from './ViewOptions';

export const MASK = 'gameassets/common-5/mask';

export interface MaskRequest {
  /** If false, the mask is invisible and blocks no touches. */
  readonly showMask?: boolean;
  readonly showSnapshot?: boolean;
  readonly viewLayer?: ViewLayer;
  readonly hideWhenClickMask?: boolean;
  /** 0 to 255. */
  readonly maskOpacity?: number;
  /** True if current touches continue. By default they are cancelled. */
  readonly keepsTouches?: boolean;
  /** Seconds until the mask starts to fade in. It blocks touches from the start. */
  readonly delay?: number;
  /** Called when a tap closes the mask. */
  readonly callback?: () => void;
}

/** Shows and hides masks, such as the dark layers behind windows. Each mask has a handle. */
@registerClass('MaskManager')
export class MaskManager extends BaseManager {
  private lastHandle = 0;
  private readonly masks = new Map<number, Mask>();
  /** Remembers when a window, or something else that covered the screen, was last removed. */
  readonly lastUncovering = new RecentChange();

  preloadMaskPrefab(): Promise<unknown> {
    return Entry.getManager(RecyclePoolManager)?.preloadRecyclePrefab(MASK) ?? Promise.resolve();
  }

  showMaskWithViewOptions(options: ViewOptions, callback?: () => void): number | undefined {
    if (!options.showMask) return undefined;
    const { showMask, showSnapshot, viewLayer, hideWhenClickMask, maskOpacity } = options;
    return this.showMaskInLayer({
      showMask,
      showSnapshot,
      viewLayer,
      hideWhenClickMask,
      maskOpacity,
      ...(callback && { callback }),
    });
  }

  /** Returns a handle even if no mask could be created. The other functions ignore such a handle. */
  showMaskInLayer(request: MaskRequest): number {
    // Cancels the current touches, because the mask may cover what they have touched.
    if (request.showMask !== false && !request.keepsTouches) engine.touches.cancelAll();
    const handle = ++this.lastHandle;
    const node = Entry.getManager(RecyclePoolManager)?.syncDequeueReuseNode(MASK);
    const mask = node?.getComponent(Mask);
    if (!node || !mask) return handle;
    // The node may have been deactivated before it was returned to the pool.
    node.active = true;
    // Takes the screenshot before the new view is visible.
    if (request.showSnapshot === true) mask.takeSnapshot();
    else mask.destroySnapshot();
    Entry.instance?.viewContainerForLayer(request.viewLayer ?? ViewLayer.Content).addChild(node);
    this.masks.set(handle, mask);
    mask.hideOnClick = request.hideWhenClickMask === true;
    mask.clickHandler = () => {
      this.hideMask(handle);
      request.callback?.();
    };
    mask.blocking = true;
    mask.show(request.maskOpacity ?? 175, request.delay);
    if (request.showMask === false) mask.hideMask();
    else mask.showMask();
    return handle;
  }

  hideMask(handle: number | undefined): void {
    const mask = this.masks.get(handle ?? 0);
    if (!mask || handle === undefined) return;
    mask.destroySnapshot();
    if (mask.isDimming) this.lastUncovering.record();
    mask.hide(() => {
      this.masks.delete(handle);
      Entry.getManager(RecyclePoolManager)?.enqueueReuseNode(MASK, mask.node);
    });
  }

  destroySnapshots(): void {
    for (const mask of this.masks.values()) mask.destroySnapshot();
  }

  /** Disables the mask's `BlockInput`. The nodes below still get no touches, because the mask also has a button. */
  unlockMask(handle: number | undefined): void {
    const mask = this.masks.get(handle ?? 0);
    if (mask) mask.blocking = false;
  }

  hasMask(handle: number | undefined): boolean {
    return this.masks.has(handle ?? 0);
  }

  /** True if no visible node is above the mask in its layer. */
  isOnTop(handle: number | undefined): boolean {
    const node = this.masks.get(handle ?? 0)?.node;
    return node !== undefined && node.parent?.children.findLast(({ active }) => active) === node;
  }

  /** Moves a page below the masks in its layer, so that open windows stay above it. */
  moveBelowWindows(node: Node): void {
    const masks = [...this.masks.values()].map((mask) => mask.node);
    const lowest = node.parent?.children.findIndex((each) => masks.includes(each)) ?? -1;
    if (lowest >= 0 && lowest < node.siblingIndex) node.siblingIndex = lowest;
  }

  reorderMaskLayer(handle: number | undefined, layer: ViewLayer): void {
    const mask = this.masks.get(handle ?? 0);
    if (!mask) return;
    const container = Entry.instance?.viewContainerForLayer(layer);
    container?.addChild(mask.node);
    mask.node.moveToEnd();
  }
}

/**
 * False for a moment after a window, or something else that covered the screen, was removed. A tap during this time was
 * probably meant for what was there before.
 */
export const isTapMeant = (): boolean => Entry.getManager(MaskManager)?.lastUncovering.isSeen ?? true;
