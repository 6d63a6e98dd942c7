import type { Component } from '#engine/Component';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';

const PREFAB = 'remote/-activity/entrybuttons-j/prefab/gift_pack_layer';

interface Entrances {
  canShow(): boolean;
}

/** The list of the events' entrances, which their frame brings. */
export interface GiftPackLayer extends Component {
  readonly left_btn_list: Node | undefined;
  readonly right_btn_list: Node | undefined;
  readonly cardLayer: Node | undefined;
  readonly centerButton: { setVisible(visible: boolean): void } | undefined;
  getLeftBtnList(): Entrances | undefined;
  getRightBtnList(): Entrances | undefined;
}

/** The entrances of the live events beside the room. They arrive after the main view, or never. */
export class GiftPacks {
  layer: GiftPackLayer | undefined;

  async load(parent: Node): Promise<void> {
    const assets = Entry.getManager(AssetsManager);
    if (!assets?.hasAssetBundle(assets.bundleNameFromPath(PREFAB))) return;
    try {
      const prefab = await assets.loadPrefabAsync(PREFAB);
      if (!parent.isValid) return;
      const node = instantiate(prefab);
      parent.addChild(node);
      this.layer = node.getComponent('GiftPackLayer') as GiftPackLayer | undefined;
    } catch (error) {
      Logger.error('The entrances of the events could not be loaded.', error);
    }
  }

  /** With the side of the screen to which each leaves. */
  leaving(): [Node, 1 | -1][] {
    const { layer } = this;
    const moves: [Node | undefined, 1 | -1][] = [
      [layer?.left_btn_list, -1],
      [layer?.cardLayer, -1],
      [layer?.right_btn_list, 1],
    ];
    return moves.filter((move): move is [Node, 1 | -1] => move[0] !== undefined);
  }

  /** Cards are on sale only where one can pay; a list without entrances stays away. */
  returning(canPay: boolean): Node[] {
    const { layer } = this;
    const nodes = [
      canPay && layer?.cardLayer,
      layer?.getLeftBtnList()?.canShow() && layer.left_btn_list,
      layer?.getRightBtnList()?.canShow() && layer.right_btn_list,
    ];
    return nodes.filter((node): node is Node => Boolean(node));
  }
}
