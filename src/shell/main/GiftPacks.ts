import type { Component } from '#engine/Component';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { retryUntilLoaded } from '#framework/retryUntilLoaded';

const PREFAB = 'remote/-activity/entrybuttons-j/prefab/gift_pack_layer';

interface EntranceColumn {
  /** While true it does not come back by itself, whatever changes. */
  isAway: boolean;
  canShow(): boolean;
}

/** The entrances of events and offers, which the frame of events brings as the component "GiftPackLayer". */
export interface MainEntrances {
  readonly left_btn_list: Node | undefined;
  readonly right_btn_list: Node | undefined;
  readonly cardLayer: Node | undefined;
  readonly canShowCards: boolean;
  readonly centerButton: { setVisible(visible: boolean): void } | undefined;
  /** The same for all of them. */
  isAway: boolean;
  getLeftBtnList(): EntranceColumn | undefined;
  getRightBtnList(): EntranceColumn | undefined;
}

/** The entrances of the live events beside the room. They arrive after the main view, sooner or later. */
export class GiftPacks {
  layer: MainEntrances | undefined;
  private isAway = false;

  /** They lie below the drawer, whose shade covers them. */
  async load(parent: Node, drawer: Node | undefined): Promise<void> {
    const assets = Entry.getManager(AssetsManager);
    if (!assets?.isLocalAsset(PREFAB) && !assets?.isRemoteAsset(PREFAB)) return;
    const load = () => assets.loadPrefabAsync(PREFAB);
    const prefab = await retryUntilLoaded('The template of the entrances', load, () => parent.isValid);
    if (!prefab || !parent.isValid) return;
    const node = instantiate(prefab);
    parent.addChild(node, drawer?.siblingIndex);
    this.layer = node.getComponent('GiftPackLayer') as (Component & MainEntrances) | undefined;
    // The player may have gone elsewhere meanwhile.
    if (this.isAway) for (const [list] of this.hideColumns()) list.active = false;
  }

  /** With the side of the screen to which each leaves. */
  hideColumns(): [Node, 1 | -1][] {
    this.stayAway(true);
    const { layer } = this;
    const moves: [Node | undefined, 1 | -1][] = [
      [layer?.left_btn_list, -1],
      [layer?.cardLayer, -1],
      [layer?.right_btn_list, 1],
    ];
    return moves.filter((move): move is [Node, 1 | -1] => move[0] !== undefined);
  }

  /** A column without entrances stays away, and so do cards that cannot be had. */
  showColumns(): Node[] {
    this.stayAway(false);
    const { layer } = this;
    const nodes = [
      layer?.canShowCards && layer.cardLayer,
      layer?.getLeftBtnList()?.canShow() && layer.left_btn_list,
      layer?.getRightBtnList()?.canShow() && layer.right_btn_list,
    ];
    return nodes.filter((node): node is Node => Boolean(node));
  }

  private stayAway(isAway: boolean): void {
    this.isAway = isAway;
    if (this.layer) this.layer.isAway = isAway;
  }
}
