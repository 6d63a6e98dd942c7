import type { Asset } from '#engine/assets/Asset';
import { BitmapFont, JsonAsset, Prefab, SpriteAtlas, SpriteFrame, TextAsset } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';

// biome-ignore lint/suspicious/noExplicitAny: assets are made from different things
export type AssetClass<T extends Asset = Asset> = abstract new (...args: any[]) => T;

/** The assets that code needs from a prefab, such as pictures. They stay in memory as long as the node exists. */
@component('AssetHolder', { single: true })
export class AssetHolder extends Component {
  @stored prefabs: readonly Prefab[] = [];
  @stored atlas: readonly SpriteAtlas[] = [];
  @stored sprites: readonly SpriteFrame[] = [];
  @stored texts: readonly TextAsset[] = [];
  @stored jsons: readonly JsonAsset[] = [];
  @stored fonts: readonly BitmapFont[] = [];

  private held: Asset[] = [];

  /** Finds a prefab by the name of its root node, and any other asset by its own name. */
  getAssetWithName<T extends Asset>(name: string, type: AssetClass<T>): T | undefined {
    const found =
      type === (Prefab as AssetClass) ? this.findPrefab(name) : this.listOf(type).find((each) => each.name === name);
    return found as T | undefined;
  }

  findPrefab(name: string): Prefab | undefined {
    return this.prefabs.find((prefab) => prefab.data.root.name === name);
  }

  override onLoad(): void {
    this.held = [...this.prefabs, ...this.atlas, ...this.sprites, ...this.texts, ...this.jsons, ...this.fonts];
    for (const asset of this.held) asset.addRef();
  }

  override onDestroy(): void {
    for (const asset of this.held.splice(0)) asset.decRef();
  }

  private listOf(type: AssetClass): readonly Asset[] {
    switch (type as unknown) {
      case SpriteAtlas:
        return this.atlas;
      case SpriteFrame:
        return this.sprites;
      case TextAsset:
        return this.texts;
      case JsonAsset:
        return this.jsons;
      case BitmapFont:
        return this.fonts;
      default:
        return [];
    }
  }
}
