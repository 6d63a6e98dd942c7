/*
 * Creates live nodes either from prefab data or from other live nodes. Both ways work in passes:
 * first the whole node tree, then the components and their fields, because a field can refer to a
 * node anywhere in the tree. `instantiate()` finds the targets of references by number in a list
 * of created nodes, `cloneNode()` by a map from originals to copies. Assets are not loaded here:
 * they must already be in the references of the prefab.
 */
import { Asset } from '../assets/Asset';
import type { Prefab } from '../assets/assets';
import { Component } from '../Component';
import { componentByName, storedFields } from '../metadata';
import { Node } from '../Node';
import { type AssetRef, assetKey, type FieldValue, type NodeData } from './PrefabData';

type Fields = Record<string, unknown>;

/**
 * Creates the nodes of a prefab. They are not part of the scene yet, so `onLoad` of their components is called later.
 */
export function instantiate(prefab: Prefab): Node {
  const createdNodes: { node: Node; data: NodeData }[] = [];
  const root = makeNodes(prefab, prefab.data.root, createdNodes);
  // Adds all components before any field is set, because a field of a parent can refer to a
  // component of its child.
  for (const { node, data } of createdNodes) {
    for (const [index, { type }] of (data.components ?? []).entries()) {
      if (!componentByName(type)) {
        // `index` starts at 0, so the first component is reported as number 1.
        throw new Error(`${prefab.path}: "${node.path}" has the unknown component "${type}" (number ${index + 1}).`);
      }
      addByName(node, type);
    }
  }
  for (const { node, data } of createdNodes) fill(prefab, node, data, createdNodes);
  return root;
}

function makeNodes(prefab: Prefab, data: NodeData, createdNodes: { node: Node; data: NodeData }[]): Node {
  const nested = data.prefab && asset(prefab, data.prefab);
  // A nested prefab is built completely by its own call, with its own list. Here only its root is
  // added to `createdNodes`, which is why the copy counts as one node in the numbering.
  const node = nested ? instantiate(nested as Prefab) : new Node();
  // Must come before the children are created. This gives the parent the lower index, as in
  // `compilePrefab()`.
  createdNodes.push({ node, data });
  node.name = data.name;
  // From here on, only values that the data contains are assigned. The root of a nested prefab
  // keeps its own value for the others.
  if (data.at) [node.x, node.y] = data.at;
  if (data.size) [node.width, node.height] = data.size;
  if (data.anchor) [node.anchorX, node.anchorY] = data.anchor;
  if (data.scale) [node.scaleX, node.scaleY] = data.scale;
  if (data.angle !== undefined) node.angle = data.angle;
  if (data.priority !== undefined) node.priority = data.priority;
  if (data.touch) node.touchSize = { width: data.touch[0], height: data.touch[1] };
  if (data.inactive) node.active = false;
  for (const child of data.children ?? []) node.addChild(makeNodes(prefab, child, createdNodes));
  return node;
}

/**
 * Adds a component, unless the node already has one of this class, for example because another component requires it.
 */
function addByName(node: Node, type: string): void {
  const Type = componentByName(type);
  // Compares the exact class, so a component of a subclass does not count as present.
  if (Type && !node.components.some((each) => each.constructor === Type)) node.addComponent(Type);
}

/**
 * Sets the fields of the components that `instantiate()` has added. Plain assignment runs the
 * setters of `storedWithReaction()`, so a component reacts here as it does to changes made later.
 * `enabled` is changed after the fields.
 */
function fill(prefab: Prefab, node: Node, data: NodeData, createdNodes: readonly { node: Node }[]): void {
  for (const { type, fields, disabled } of data.components ?? []) {
    const component = node.components.find((each) => each.constructor === componentByName(type));
    if (!component) continue;
    const target = component as unknown as Fields;
    for (const [field, value] of Object.entries(fields ?? {})) {
      target[field] = resolve(prefab, value, createdNodes, `${prefab.path}: "${node.path}" ${type}.${field}`);
    }
    if (disabled) component.enabled = false;
  }
}

function resolve(
  prefab: Prefab,
  value: FieldValue,
  createdNodes: readonly { node: Node }[],
  fieldPath: string,
): unknown {
  // `compilePrefab()` writes `undefined` as `null`, and this turns it back.
  if (value === null) return undefined;
  if (typeof value !== 'object') return value;
  if (Array.isArray(value)) return value.map((each: FieldValue) => resolve(prefab, each, createdNodes, fieldPath));
  // `$asset` and `$node` mark references. An object with one of these keys is not treated as an
  // ordinary value.
  if ('$asset' in value) return asset(prefab, value as AssetRef);
  if ('$node' in value) {
    const node = createdNodes[value.$node as number]?.node;
    if (!node) throw new Error(`${fieldPath} refers to node ${value.$node}, which the prefab does not have.`);
    // References to nodes and to components both have `$node`. Only `$component` tells them apart.
    if (!('$component' in value)) return node;
    const component = node.getComponent(value.$component as string);
    if (!component) throw new Error(`${fieldPath} refers to a ${value.$component} that "${node.path}" does not have.`);
    return component;
  }
  return Object.fromEntries(
    Object.entries(value).map(([key, each]) => [key, resolve(prefab, each as FieldValue, createdNodes, fieldPath)]),
  );
}

function asset(prefab: Prefab, ref: AssetRef): Asset {
  // Uses the same key as `compilePrefab()`, for example `prefab:panel` for the prefab with the
  // path "panel".
  const found = prefab.references.get(assetKey(ref));
  if (!found) throw new Error(`${prefab.path}: the ${ref.kind} "${ref.$asset}" was not loaded with it.`);
  return found;
}

/**
 * Copies a node with its descendants and the stored fields of their components. References between the copied nodes
 * point to the copies.
 */
export function cloneNode(original: Node): Node {
  const copies = new Map<Node, Node>();
  // Fills `copies` with the whole tree before any field is copied, so `copyValue()` can find the
  // copy of a node that comes later.
  const copy = copyNodes(original, copies);
  for (const [from, to] of copies) {
    for (const component of from.components) {
      const type = component.constructor as new () => Component;
      // The component can exist already: another one may require it, or `copyValue()` may have
      // added it for a reference. Adding it again would leave that reference pointing to a
      // different component.
      const copiedComponent = to.components.find((each) => each.constructor === type) ?? to.addComponent(type);
      const source = component as unknown as Fields;
      const target = copiedComponent as unknown as Fields;
      // Only stored fields are copied. Other state of the component starts anew in the copy.
      for (const field of storedFields(type.prototype)) target[field] = copyValue(source[field], copies);
      copiedComponent.enabled = component.enabled;
    }
  }
  return copy;
}

function copyNodes(from: Node, copies: Map<Node, Node>): Node {
  const to = new Node(from.name);
  copies.set(from, to);
  to.position = from.position;
  to.scaleX = from.scaleX;
  to.scaleY = from.scaleY;
  to.angle = from.angle;
  to.size = from.size;
  to.anchorX = from.anchorX;
  to.anchorY = from.anchorY;
  to.priority = from.priority;
  to.touchSize = from.touchSize;
  to.active = from.active;
  for (const child of from.children) to.addChild(copyNodes(child, copies));
  return to;
}

function copyValue(value: unknown, copies: ReadonlyMap<Node, Node>): unknown {
  // A node outside the copied tree has no entry, so the copy refers to the same node as the
  // original.
  if (value instanceof Node) return copies.get(value) ?? value;
  if (value instanceof Component) {
    const node = copies.get(value.node);
    if (!node) return value;
    const type = value.constructor as new () => Component;
    // The referenced component may not have been copied yet. It is then added here without its
    // values, and the loop in `cloneNode()` fills it when it reaches that component.
    return node.components.find((each) => each.constructor === type) ?? node.addComponent(type);
  }
  if (value instanceof Asset || typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map((each) => copyValue(each, copies));
  // Instances of classes are shared by the original and the copy. Only arrays and plain objects
  // are copied, with all their contents.
  if (Object.getPrototypeOf(value) !== Object.prototype) return value;
  return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, copyValue(each, copies)]));
}
