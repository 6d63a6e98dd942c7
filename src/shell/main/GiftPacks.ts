import type { Component } from '#engine/Component';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { Entry } from '#framework/Entry';

const PREFAB = 'remote/-activity/entrybuttons-j/prefab/gift_pack_layer';

interface EntranceColumn {
  /** True to keep the column hidden, even if its entrances change. */
  isKeptHidden: boolean;
  canShow(): boolean;
}

/** The entrances of events and offers. The component "GiftPackLayer" in src/activity implements it. */
export interface MainEntrances {
  readonly left_btn_list: Node | undefined;
  readonly right_btn_list: Node | undefined;
  readonly cardLayer: Node | undefined;
  readonly canShowCards: boolean;
  readonly centerButton: { setVisible(visible: boolean): void } | undefined;
  /** True to keep all entrances hidden. */
  isKeptHidden: boolean;
  getLeftBtnList(): EntranceColumn | undefined;
  getRightBtnList(): EntranceColumn | undefined;
}

/** Loads the entrances beside the room, and remembers whether they are hidden. */
export class GiftPacks {
  layer: MainEntrances | undefined;
  private isKeptHidden = false;

  /** Loads the entrances and adds them behind the drawer, so that its dimmed background covers them. */
  async load(parent: Node, drawer: Node | undefined): Promise<void> {
    const assets = Entry.getManager(AssetsManager);
    if (!assets?.isLocalAsset(PREFAB) && !assets?.isRemoteAsset(PREFAB)) return;
    const load = () => assets.loadPrefabAsync(PREFAB);
    const prefab = await retryUntilLoaded('The prefab of the entrances', load, () => parent.isValid);
    if (!prefab || !parent.isValid) return;
    const node = instantiate(prefab);
    parent.addChild(node, drawer?.siblingIndex);
    this.layer = node.getComponent('GiftPackLayer') as (Component & MainEntrances) | undefined;
    // The entrances may have been hidden while they were loading.
    if (this.isKeptHidden) for (const [list] of this.hideColumns()) list.active = false;
  }

  /** Marks the entrances as hidden. Returns the nodes to move out, each with its side: -1 for left, 1 for right. */
  hideColumns(): [Node, 1 | -1][] {
    this.setKeptHidden(true);
    const { layer } = this;
    const moves: [Node | undefined, 1 | -1][] = [
      [layer?.left_btn_list, -1],
      [layer?.cardLayer, -1],
      [layer?.right_btn_list, 1],
    ];
    return moves.filter((move): move is [Node, 1 | -1] => move[0] !== undefined);
  }

  /**
   * Marks the entrances as visible. Returns the nodes that must appear. Empty columns and unavailable special cards are
   * left out.
   */
  showColumns(): Node[] {
    this.setKeptHidden(false);
    const { layer } = this;
    const nodes = [
      layer?.canShowCards && layer.cardLayer,
      layer?.getLeftBtnList()?.canShow() && layer.left_btn_list,
      layer?.getRightBtnList()?.canShow() && layer.right_btn_list,
    ];
    return nodes.filter((node): node is Node => Boolean(node));
  }

  private setKeptHidden(isKeptHidden: boolean): void {
    this.isKeptHidden = isKeptHidden;
    if (this.layer) this.layer.isKeptHidden = isKeptHidden;
  }
}
