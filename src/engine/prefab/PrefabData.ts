import type { AssetKind } from '../assets/Asset';

/** A node of the same prefab, by its place in depth-first order; the root is 0. */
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

/** Only what differs from a new node is written. */
export interface NodeData {
  readonly name: string;
  readonly at?: readonly [x: number, y: number];
  readonly size?: readonly [width: number, height: number];
  readonly anchor?: readonly [x: number, y: number];
  readonly scale?: readonly [x: number, y: number];
  readonly angle?: number;
  readonly priority?: number;
  /** The least room in which the node feels touches. */
  readonly touch?: readonly [width: number, height: number];
  readonly inactive?: true;
  readonly components?: readonly ComponentData[];
  readonly children?: readonly NodeData[];
  /** Another prefab stands here; what this record says holds over its root. Counts as one node. */
  readonly prefab?: AssetRef;
}

/** A stored node template: data, no code. */
export interface PrefabData {
  readonly format: 1;
  readonly root: NodeData;
  /** Everything that must be loaded before the prefab can be used. */
  readonly assets: readonly AssetRef[];
}

export const assetKey = (ref: AssetRef): string => `${ref.kind}:${ref.$asset}`;
