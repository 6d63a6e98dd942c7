import type { Prefab } from '#engine/assets/assets';
import type { Rect } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { ChildView } from '#framework/views/ChildView';
import type { SideCell } from './SideCell';

/** Base class for a cell beside the orders. It loads its own prefab, and releases it when the cell is destroyed. */
export abstract class TemplateCell<Nodes extends keyof PrefabNodes = never>
  extends ChildView<Nodes>
  implements SideCell
{
  protected abstract readonly template: string;

  override onDestroy(): void {
    Entry.getManager(AssetsManager)?.releaseAsset(this.template, 'prefab');
  }

  async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(this.template);
  }

  canShow(): boolean {
    return true;
  }

  getViewRect(): Rect {
    return this.boundNode.worldBounds;
  }

  showView(): void {
    this.show();
  }

  hideView(): void {
    this.hide();
  }
}
