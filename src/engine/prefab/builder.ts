/*
 * Lets prefab files describe a node tree in code and turns it into plain data that can be stored.
 * `node()`, `part()`, `componentOf()`, `asset()` and `nestedPrefab()` only build draft objects.
 * `compilePrefab()` then numbers the nodes, and after that writes them, replacing each reference
 * to a draft with its number. Names of classes and fields are checked only while compiling, so
 * their decorators must have run by then. `instantiate()` relies on the same numbering when it
 * reads the data.
 */
import type { AssetKind } from '../assets/Asset';
import type { Component } from '../Component';
import { type NewComponent, nameOfComponent, storedFields } from '../metadata';
import type { Node } from '../Node';
import {
  type AssetRef,
  assetKey,
  type ComponentData,
  type FieldValue,
  type NodeData,
  type PrefabData,
} from './PrefabData';

/** Result of `part()`: a component for a prefab. */
export interface ComponentDraft {
  readonly type: NewComponent;
  readonly fields: object;
  readonly disabled: boolean;
}

/** A node for a prefab. Component fields can refer to it. */
export class NodeDraft {
  /**
   * References are matched by object identity, not by name. The draft that a field refers to must
   * be the same object that stands in the tree.
   */
  constructor(
    readonly data: Omit<NodeData, 'components' | 'children'>,
    readonly parts: readonly ComponentDraft[],
    readonly children: readonly NodeDraft[],
  ) {}
}

/** Result of `componentOf()`. With it, a component field can refer to a component of a node. */
export class ComponentOfNode {
  /**
   * Being a class of its own lets `write()` recognise it with `instanceof` before plain objects
   * are handled.
   */
  constructor(
    readonly draft: NodeDraft,
    readonly type: NewComponent,
  ) {}
}

/**
 * Type of a component field in a prefab file: an asset is written as `asset(...)`, a node as its `NodeDraft`, and a
 * component as `componentOf(...)`.
 */
type Written<V> = V extends Component
  ? ComponentOfNode
  : V extends Node
    ? NodeDraft
    : V extends { readonly refCount: number }
      ? AssetRef
      : V extends readonly (infer E)[]
        ? readonly Written<E>[]
        : V extends (...args: never[]) => unknown
          ? never
          : V extends object
            ? { readonly [K in keyof V]: Written<V[K]> }
            : V;

/**
 * Leaves out what every `Component` has and makes the rest optional. The type cannot tell stored
 * fields from other ones, so `writePart()` checks that when the prefab is compiled.
 */
type OwnFields<C> = { readonly [K in Exclude<keyof C, keyof Component>]?: Written<C[K]> };

/**
 * Differs from `NodeData` in two ways: `scale` can be a single number, and `active` is stored the
 * other way round, as `inactive`.
 */
export interface NodeProps {
  readonly at?: readonly [x: number, y: number];
  readonly size?: readonly [width: number, height: number];
  readonly anchor?: readonly [x: number, y: number];
  readonly scale?: number | readonly [x: number, y: number];
  readonly angle?: number;
  readonly priority?: number;
  readonly touch?: readonly [width: number, height: number];
  readonly active?: boolean;
}

/** Creates a node for a prefab: `node('title', { at: [0, 40] }, [part(Label, { text: '恭喜获得' })], [icon, shadow])` */
export function node(
  name: string,
  props: NodeProps = {},
  parts: readonly ComponentDraft[] = [],
  children: readonly NodeDraft[] = [],
): NodeDraft {
  const { active, scale, ...rest } = props;
  // One number applies to both axes: `scale: 2` is stored as `[2, 2]`. Without a scale, the key is
  // left out of the data.
  const scales = typeof scale === 'number' ? ([scale, scale] as const) : scale;
  return new NodeDraft(
    { name, ...rest, ...(scales && { scale: scales }), ...(active === false && { inactive: true as const }) },
    parts,
    children,
  );
}

/** Creates a component for a prefab. `fields` can contain all its stored fields. */
export function part<C extends Component>(
  type: NewComponent<C>,
  fields: OwnFields<C> = {},
  disabled = false,
): ComponentDraft {
  return { type, fields, disabled };
}

export const componentOf = (draft: NodeDraft, type: NewComponent): ComponentOfNode => new ComponentOfNode(draft, type);

export const asset = (kind: AssetKind, path: string): AssetRef => ({ $asset: path, kind });

/** Creates a node that is a copy of another prefab. */
export function nestedPrefab(name: string, path: string, props: NodeProps = {}): NodeDraft {
  // Goes through `node()` so that `scale` and `active` are converted in the same way. The draft
  // has no parts or children of its own, because these come from the other prefab.
  const { data } = node(name, props);
  return new NodeDraft({ ...data, prefab: asset('prefab', path) }, [], []);
}

/** Converts the nodes of a prefab to stored data. Throws if a node, component or field is not valid. */
export function compilePrefab(path: string, root: NodeDraft): PrefabData {
  // The position of a draft in this list is its `$node` number. A draft is added before its
  // children, the same order in which `makeNodes()` creates nodes. A panel with one title gives
  // panel 0 and title 1.
  const order: NodeDraft[] = [];
  const assets = new Map<string, AssetRef>();
  const number = (draft: NodeDraft): void => {
    // A draft that stood in two places would have two numbers, and a reference to it would be
    // ambiguous.
    if (order.includes(draft)) throw new Error(`${path}: the node "${draft.data.name}" is used twice.`);
    order.push(draft);
    draft.children.forEach(number);
  };
  // Must finish before anything is written, because a field can refer to a node that comes later
  // in the tree, such as a child.
  number(root);

  // Converts one field value, including nested arrays and objects. The order of the checks
  // matters: drafts and asset references are objects too, so they must be caught before the
  // general object case. `fieldPath` is only for error messages. It grows with each object key,
  // while array elements share the path of their array.
  const write = (value: unknown, fieldPath: string): FieldValue => {
    if (value === undefined || value === null) return null;
    if (value instanceof NodeDraft) return { $node: indexOf(value, fieldPath) };
    if (value instanceof ComponentOfNode) {
      const type = nameOfComponent(value.type);
      if (!type) throw new Error(`${fieldPath} refers to a component class that is not registered.`);
      return { $node: indexOf(value.draft, fieldPath), $component: type };
    }
    if (Array.isArray(value)) return value.map((each) => write(each, fieldPath));
    if (typeof value === 'object') {
      if ('$asset' in value) {
        const ref = value as AssetRef;
        // The key joins kind and path, so an asset that is used several times is listed once.
        assets.set(assetKey(ref), ref);
        return { ...ref };
      }
      return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, write(each, `${fieldPath}.${key}`)]));
    }
    if (typeof value === 'number' || typeof value === 'string' || typeof value === 'boolean') return value;
    // Reached by functions, symbols and bigints, for example.
    throw new Error(`${fieldPath} contains a ${typeof value}, which a prefab cannot store.`);
  };
  const indexOf = (draft: NodeDraft, fieldPath: string): number => {
    const index = order.indexOf(draft);
    if (index < 0)
      throw new Error(`${fieldPath} refers to the node "${draft.data.name}", which is not in this prefab.`);
    return index;
  };
  const writePart = ({ type, fields, disabled }: ComponentDraft, owner: string): ComponentData => {
    const name = nameOfComponent(type);
    if (!name) throw new Error(`${path}: "${owner}" has a component class that is not registered.`);
    const known = storedFields(type.prototype);
    // Looks at the keys alone, so an unknown field is rejected even if its value is `undefined`.
    for (const field of Object.keys(fields)) {
      if (!known.includes(field))
        throw new Error(`${path}: "${owner}" sets ${name}.${field}, which is not a stored field.`);
    }
    // A field set to `undefined` is left out and keeps the default of its class, while `null` is
    // stored and read back as `undefined`. The rest are sorted into the order of `storedFields()`,
    // base class first. `fill()` assigns them in the order of the data, so the order in which the
    // draft lists them has no effect.
    const written = Object.entries(fields)
      .filter(([, value]) => value !== undefined)
      .sort(([a], [b]) => known.indexOf(a) - known.indexOf(b))
      .map(([field, value]) => [field, write(value, `${path}: "${owner}" ${name}.${field}`)]);
    return {
      type: name,
      ...(written.length && { fields: Object.fromEntries(written) }),
      ...(disabled && { disabled: true as const }),
    };
  };
  const writeNode = ({ data, parts, children }: NodeDraft): NodeData => {
    if (data.prefab) assets.set(assetKey(data.prefab), data.prefab);
    // An empty list has the length 0, and spreading 0 adds no key. The data therefore contains no
    // empty `components` or `children`.
    return {
      ...data,
      ...(parts.length && { components: parts.map((each) => writePart(each, data.name)) }),
      ...(children.length && { children: children.map(writeNode) }),
    };
  };
  // `root` has to stay before `assets`: writing the nodes is what collects the assets.
  return { format: 1, root: writeNode(root), assets: [...assets.values()] };
}
