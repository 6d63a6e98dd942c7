/*
 * Checks in which order the engine calls the methods of components when nodes are added, moved,
 * switched off or destroyed. `Witness` writes each call to the shared list `calls`, and the tests
 * compare this list after changing the tree or running a frame. Nodes get their components before
 * they join the scene, so nothing is called until `engine.root.addChild()`.
 */
import { beforeEach, expect, test } from 'vitest';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { Component } from './Component';
import { engine } from './Engine';
import { component } from './metadata';
import { Node } from './Node';

let calls: string[] = [];

@component('Witness')
class Witness extends Component {
  say(what: string): void {
    calls.push(`${this.node.name}.${what}`);
  }
  override onLoad() {
    this.say('load');
  }
  override onEnable() {
    this.say('enable');
  }
  override start() {
    this.say('start');
  }
  override update() {
    this.say('update');
  }
  override onDisable() {
    this.say('disable');
  }
  override onDestroy() {
    this.say('destroy');
  }
}

/**
 * The name `early` replaces the node name, so these calls can be told from those of the other
 * component on the same node.
 */
@component('Early', { order: -10 })
class Early extends Witness {
  override say(what: string): void {
    calls.push(`early.${what}`);
  }
}

function tree(): { parent: Node; child: Node } {
  const parent = new Node('parent');
  const child = new Node('child');
  parent.addComponent(Witness);
  child.addComponent(Witness);
  parent.addChild(child);
  return { parent, child };
}

beforeEach(() => {
  engine.boot(new HeadlessHost(true));
  calls = [];
});

test('calls onLoad of all components and then onEnable when nodes are added to the scene', () => {
  const { parent, child } = tree();
  child.addComponent(Early);
  expect(calls).toEqual([]);
  engine.root.addChild(parent);
  // The order applies to the whole added tree: `Early` sits on the child but comes before the
  // parent. All components are loaded before the first is enabled, so `onEnable` can rely on the
  // others.
  expect(calls).toEqual(['early.load', 'parent.load', 'child.load', 'early.enable', 'parent.enable', 'child.enable']);
  calls = [];
  engine.step(0.1);
  // `start` waits for the first frame and runs for all components before any `update`.
  expect(calls).toEqual([
    'early.start',
    'parent.start',
    'child.start',
    'early.update',
    'parent.update',
    'child.update',
  ]);
});

test('calls start later if the node becomes inactive before the first frame', () => {
  const { parent } = tree();
  engine.root.addChild(parent);
  parent.active = false;
  engine.step(0.1);
  // The node was switched off before a frame came, so `start` is still due.
  expect(calls.filter((call) => call.startsWith('parent'))).toEqual(['parent.load', 'parent.enable', 'parent.disable']);
  calls = [];
  parent.active = true;
  engine.step(0.1);
  // `onLoad` is not repeated, but the delayed `start` runs before the first `update`.
  expect(calls.filter((call) => call.startsWith('parent'))).toEqual(['parent.enable', 'parent.start', 'parent.update']);
});

test('does not disable components when a node moves to another active parent', () => {
  const { parent, child } = tree();
  const other = new Node('other');
  engine.root.addChild(parent);
  engine.root.addChild(other);
  calls = [];
  other.addChild(child);
  expect(calls).toEqual([]);
  child.removeFromParent();
  // Leaving the scene only disables the component. The node stays valid and can be added again.
  expect(calls).toEqual(['child.disable']);
  expect(child.isValid).toBe(true);
});

test('disables and destroys all descendants of a destroyed node, with their timers and listeners', () => {
  const { parent, child } = tree();
  engine.root.addChild(parent);
  const witness = child.getComponent(Witness);
  let fired = 0;
  // A delay of 0 would fire in the next frame, so the step below shows that the timer is gone.
  witness?.schedule(0, () => fired++);
  child.on('hello', () => fired++);
  calls = [];
  parent.destroy();
  child.emit('hello');
  engine.step(0.1);
  // The whole tree is disabled before the first component is destroyed, so `onDisable` can still
  // use its parent and children.
  expect(calls).toEqual(['parent.disable', 'child.disable', 'parent.destroy', 'child.destroy']);
  expect([parent.isValid, child.isValid, witness?.isValid, fired]).toEqual([false, false, false, 0]);
  expect(engine.root.children).toEqual([]);
});

test('updates no descendants of a node that was destroyed in the same frame', () => {
  const { parent, child } = tree();
  engine.root.addChild(parent);
  engine.step(0.1);
  const witness = parent.getComponent(Witness);
  // A property on the object hides the method of the class, so only this component behaves
  // differently. The parent is updated first, while the child is still waiting for its turn in the
  // same frame.
  if (witness) witness.update = () => parent.destroy();
  calls = [];
  engine.step(0.1);
  expect(child.isValid).toBe(false);
  expect(calls).not.toContain('child.update');
});

test('logs the error of a component and continues with the others', () => {
  // The test needs its own host to read the log, since `beforeEach` does not keep the one it
  // boots.
  const host = new HeadlessHost(true);
  engine.boot(host);
  const { parent, child } = tree();
  const witness = parent.getComponent(Witness);
  if (witness) {
    witness.onLoad = () => {
      throw new Error('no picture');
    };
  }
  engine.root.addChild(parent);
  expect(host.logEntries).toHaveLength(1);
  // The error in the parent stops neither the other components nor the activation of the tree.
  expect(calls).toContain('child.enable');
  expect(child.activeInHierarchy).toBe(true);
});
