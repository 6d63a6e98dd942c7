/*
 * Pairs a pooled spinner node with a mask and keeps both under a numeric handle. Several spinners
 * can be shown at once, and `isLoading` turns false only when the last one is hidden. The prefab
 * is preloaded in `onInit`, because `showLoading` takes its node synchronously.
 */
import type { Node } from '#engine/Node';
import { RecyclePoolManager } from '../assets/RecyclePoolManager';
import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import { ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { LOADING_DELAY_SECONDS } from './Loading';
import { MaskManager } from './MaskManager';

const LOADING = 'gameassets/common-5/loading';

/** Shows a loading indicator and blocks touches. Each `showLoading` needs a `hideLoading` with the returned handle. */
@registerClass('LoadingManager')
export class LoadingManager extends BaseManager {
  private lastHandle = 0;
  private readonly spinners = new Map<number, { readonly node: Node; readonly mask: number | undefined }>();

  static get instance(): LoadingManager | undefined {
    return Entry.findManager(LoadingManager);
  }

  /** True while a loading indicator blocks touches, even if it is not visible yet. */
  get isLoading(): boolean {
    return this.spinners.size > 0;
  }

  override onInit(): void {
    void Entry.getManager(RecyclePoolManager)?.preloadRecyclePrefab(LOADING);
  }

  showLoading(layer: ViewLayer = ViewLayer.Top): number {
    const handle = ++this.lastHandle;
    const node = Entry.getManager(RecyclePoolManager)?.syncDequeueReuseNode(LOADING);
    // Without a node there is no mask and no entry, so `hideLoading` later ignores this handle.
    if (!node) return handle;
    const mask = Entry.getManager(MaskManager)?.showMaskInLayer({
      viewLayer: layer,
      hideWhenClickMask: false,
      maskOpacity: 175,
      delay: LOADING_DELAY_SECONDS,
    });
    // Added after the mask, so that the spinner is drawn above it in the same layer.
    Entry.instance?.viewContainerForLayer(layer).addChild(node);
    this.spinners.set(handle, { node, mask });
    return handle;
  }

  hideLoading(handle: number | undefined): void {
    // Handles start at 1, so 0 stands for undefined and finds nothing. A second call with the same
    // handle also ends here.
    const spinner = this.spinners.get(handle ?? 0);
    if (!spinner || handle === undefined) return;
    this.spinners.delete(handle);
    Entry.getManager(RecyclePoolManager)?.enqueueReuseNode(LOADING, spinner.node);
    Entry.getManager(MaskManager)?.hideMask(spinner.mask);
  }
}
