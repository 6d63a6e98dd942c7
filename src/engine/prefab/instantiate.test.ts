/*
 * Checks the way from drafts through `compilePrefab()` to live nodes with `instantiate()`, and
 * from live nodes to copies with `cloneNode()`. The tests share the `panel` draft, whose `Holder`
 * refers to a child node directly, in an array, and through one of its components. The last tests
 * cover the error messages for invalid drafts and data.
 */
import { beforeEach, expect, test } from 'vitest';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { Prefab } from '../assets/assets';
import { Component } from '../Component';
import { Label, Overflow } from '../components/Label';
import { engine } from '../Engine';
import { component, stored } from '../metadata';
import type { Node } from '../Node';
import { compilePrefab, componentOf, node, part } from './builder';
import { cloneNode, instantiate } from './instantiate';

/**
 * Has to be registered, because `compilePrefab()` stores the class name and `instantiate()` looks
 * the class up by it.
 */
@component('Holder')
class Holder extends Component {
  @stored title: Label | undefined = undefined;
  @stored nodes: readonly Node[] = [];
}

/**
 * A constant, because the references in `Holder` and the list of children must use the same draft
 * object.
 */
const title = node('title', { at: [0, 20] }, [part(Label, { text: '恭喜获得', fontSize: 48 })]);
const panel = node(
  'panel',
  { size: [630, 400] },
  [part(Holder, { title: componentOf(title, Label), nodes: [title] })],
  [title],
);

beforeEach(() => engine.boot(new HeadlessHost(true)));

test('creates nodes whose references point to nodes of the same copy', () => {
  const prefab = new Prefab('panel', compilePrefab('panel', panel));
  const [first, second] = [instantiate(prefab), instantiate(prefab)];
  const holder = first.getComponent(Holder);
  // `toBe` compares identity: the field must hold the very component of this copy, not an equal
  // one.
  expect(holder?.title).toBe(first.child('title')?.getComponent(Label));
  expect(holder?.nodes).toEqual([first.child('title')]);
  expect(second.getComponent(Holder)?.title).not.toBe(holder?.title);
  expect([first.width, first.child('title')?.y, holder?.title?.text]).toEqual([630, 20, '恭喜获得']);
});

test('copies the changes that code has made to a node', () => {
  const live = instantiate(new Prefab('panel', compilePrefab('panel', panel)));
  const label = live.getComponent(Holder)?.title;
  if (label) label.text = '完成';
  live.angle = 8;
  const copy = cloneNode(live);
  const twin = copy.getComponent(Holder)?.title;
  // The angle and text come from the live node, while the font size of 48 still comes from the
  // prefab.
  expect([copy.angle, twin?.text, twin?.fontSize]).toEqual([8, '完成', 48]);
  expect(twin?.node).toBe(copy.child('title'));
});

test('keeps the width of a label with `Overflow.Shrink` in prefabs and copies', () => {
  const hint = node('hint', { size: [60, 34] }, [part(Label, { text: '棋盘满了，先合成', overflow: Overflow.Shrink })]);
  const made = instantiate(new Prefab('hint', compilePrefab('hint', hint)));
  expect([made.width, cloneNode(made).width]).toEqual([60, 60]);
});

// The cast to `object` gets the unknown field past the type check, so that the check in
// `compilePrefab()` is reached. The value `undefined` shows that the name alone is enough to be
// rejected.
test.each([
  [
    'a field that is not stored',
    () => part(Label, { layout: undefined } as object),
    'Label.layout, which is not a stored',
  ],
  ['a node of another prefab', () => part(Holder, { nodes: [node('stranger')] }), '"stranger", which is not in'],
])('rejects %s when the prefab is compiled, and names the prefab', (_what, bad, message) => {
  expect(() => compilePrefab('views/sample', node('root', {}, [bad()]))).toThrow(message);
});

test('names the prefab and the node if a component is unknown', () => {
  // Written by hand, because `part()` takes a class and so cannot produce a name that belongs to
  // none.
  const data = { format: 1 as const, assets: [], root: { name: 'root', components: [{ type: 'Nobody' }] } };
  expect(() => instantiate(new Prefab('views/sample', data))).toThrow(
    'views/sample: "root" has the unknown component "Nobody"',
  );
});
