import type { AssetKind } from '../assets/Asset';

/** Refers to a node of the same prefab by its index, in depth-first order. The root is 0. */
export interface NodeRef {
  readonly $node: number;
}

export interface ComponentRef {
  readonly $node: number;
  readonly $component: string;
}

export interface AssetRef {
  readonly $asset: string;
  readonly kind: AssetKind;
}

export type FieldValue =
  | null
  | boolean
  | number
  | string
  | NodeRef
  | ComponentRef
  | AssetRef
  | readonly FieldValue[]
  | { readonly [key: string]: FieldValue };

export interface ComponentData {
  readonly type: string;
  readonly disabled?: true;
  readonly fields?: { readonly [field: string]: FieldValue };
}

export interface NodeData {
  readonly name: string;
  readonly at?: readonly [x: number, y: number];
  readonly size?: readonly [width: number, height: number];
  readonly anchor?: readonly [x: number, y: number];
  readonly scale?: readonly [x: number, y: number];
  readonly angle?: number;
  readonly priority?: number;
  /** Minimum size of the area that reacts to touches. */
  readonly touch?: readonly [width: number, height: number];
  readonly inactive?: true;
  readonly components?: readonly ComponentData[];
  readonly children?: readonly NodeData[];
  /**
   * If set, this node is a copy of another prefab. Properties that are set here, such as its position, replace those of
   * the copy's root. The indexes in `NodeRef` count the whole copy as one node.
   */
  readonly prefab?: AssetRef;
}

/** The stored data of a prefab, from which nodes are created. */
export interface PrefabData {
  readonly format: 1;
  readonly root: NodeData;
  /** All assets to which the nodes refer, so that they can be loaded before the nodes are created. */
  readonly assets: readonly AssetRef[];
}

export const assetKey = (ref: AssetRef): string => `${ref.kind}:${ref.$asset}`;
