import type { Prefab } from '#engine/assets/assets';
import type { Rect } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { ChildView } from '#framework/views/ChildView';
import type { SideCell } from './SideCell';

/** A cell beside the orders that loads its own prefab, and releases it at the end. */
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
