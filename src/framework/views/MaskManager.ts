import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { RecyclePoolManager } from '../assets/RecyclePoolManager';
import { BaseManager } from '../BaseManager';
import { Entry } from '../Entry';
import { ViewLayer } from '../FrameworkDefine';
import { registerClass } from '../registry';
import { Mask } from './Mask';
import { RecentChange } from './RecentChange';
import type { ViewOptions } from './ViewOptions';

export const MASK = 'gameassets/common-5/mask';

export interface MaskRequest {
  /** False leaves the dimming node off: no dimming, no taps taken. */
  readonly showMask?: boolean;
  readonly showSnapshot?: boolean;
  readonly viewLayer?: ViewLayer;
  readonly hideWhenClickMask?: boolean;
  /** 0 to 255. */
  readonly maskOpacity?: number;
  /** Fingers that rest on the screen go on with what they hold; only new ones are kept off. */
  readonly letsHeld?: boolean;
  /** Seconds until it dims; it takes the taps at once. */
  readonly delay?: number;
  /** After a tap has hidden the mask. */
  readonly callback?: () => void;
}

/** Lends out the masks that lie under modal things, each by a handle. */
@registerClass('MaskManager')
export class MaskManager extends BaseManager {
  private lastHandle = 0;
  private readonly masks = new Map<number, Mask>();
  /** What lay in the shade of a window. */
  readonly uncovered = new RecentChange();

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

  /** The handle answers also when no mask could be had; it is then unknown to everything else. */
  showMaskInLayer(request: MaskRequest): number {
    // What a finger holds now lies beneath it, and is neither pressed nor dropped there.
    if (request.showMask !== false && !request.letsHeld) engine.touches.cancelAll();
    const handle = ++this.lastHandle;
    const node = Entry.getManager(RecyclePoolManager)?.syncDequeueReuseNode(MASK);
    const mask = node?.getComponent(Mask);
    if (!node || !mask) return handle;
    // It may have slept below a page when it was given back.
    node.active = true;
    // The picture must not hold what is about to open.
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
    if (mask.isDimming) this.uncovered.record();
    mask.hide(() => {
      this.masks.delete(handle);
      Entry.getManager(RecyclePoolManager)?.enqueueReuseNode(MASK, mask.node);
    });
  }

  /** What lies beneath shows itself again. */
  dropSnapshots(): void {
    for (const mask of this.masks.values()) mask.destroySnapshot();
  }

  /** Lets touches through to what the view itself leaves open; the mask still takes taps. */
  unlockMask(handle: number | undefined): void {
    const mask = this.masks.get(handle ?? 0);
    if (mask) mask.blocking = false;
  }

  hasMask(handle: number | undefined): boolean {
    return this.masks.has(handle ?? 0);
  }

  /** Whether nothing has opened over it in its layer. */
  isOnTop(handle: number | undefined): boolean {
    const node = this.masks.get(handle ?? 0)?.node;
    return node !== undefined && node.parent?.children.findLast(({ active }) => active) === node;
  }

  /** For a screen that comes back while windows are open in its layer. */
  layBelow(node: Node): void {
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

/** A tap right where a window has just gone was meant for that window: nothing is paid or thrown away by it. */
export const isTapMeant = (): boolean => Entry.getManager(MaskManager)?.uncovered.isSeen ?? true;
