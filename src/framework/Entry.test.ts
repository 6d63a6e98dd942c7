/*
 * Checks how `Entry` finds its managers and controllers, what it logs when one is missing, and
 * that one failing part doesn't stop the others. The small classes below write to `calls` or
 * throw, and a connected log port gathers warnings. Both lists, the ports and the current `Entry`
 * are reset before each test; each new `Entry` makes itself the current one.
 */
import { beforeEach, expect, test } from 'vitest';
import { BaseController } from './classes/BaseController';
import { BaseManager } from './classes/BaseManager';
import { createInstance, nameOf, registerClass } from './classes/registry';
import { Entry } from './Entry';
import { connectPorts, resetPorts } from './host/ports';

const calls: string[] = [];
let warnings: string[] = [];

@registerClass('SteadyManager')
class SteadyManager extends BaseManager {
  override onUpdate(): void {
    calls.push('update');
  }
  override onAppEnterBackground(): void {
    calls.push('save');
  }
}

/**
 * Inherits `onAppEnterBackground`, so it still saves although its start and its frames throw.
 */
@registerClass('BrokenManager')
class BrokenManager extends SteadyManager {
  override onInit(): void {
    throw new Error('no start');
  }
  override onUpdate(): void {
    throw new Error('no frame');
  }
}

@registerClass('PicnicController')
class PicnicController extends BaseController {}

beforeEach(() => {
  calls.length = 0;
  warnings = [];
  resetPorts();
  // Keeps warnings only, without their prefix up to the last bracket; the logged error of a failed
  // `init` doesn't appear here.
  connectPorts({ log: (level, line) => level === 'warn' && warnings.push(String(line).replace(/^.*\] /, '')) });
  Entry.instance = undefined;
});

test('finds an instance by its exact class or name', () => {
  expect(Entry.getManager(SteadyManager)).toBeUndefined();
  expect(warnings).toEqual([]);

  const entry = new Entry();
  entry.addManager(BrokenManager);
  // Only a subclass is registered so far, and that doesn't count. This search causes the single
  // warning expected below.
  expect(Entry.getManager(SteadyManager)).toBeUndefined();
  const steady = entry.addManager(SteadyManager);
  const picnic = entry.addController(PicnicController);
  expect(Entry.getManager(SteadyManager)).toBe(steady);
  expect(Entry.getControllerByName('PicnicController', BaseController)).toBe(picnic);
  expect(warnings).toEqual(['Manager SteadyManager not found.']);
});

test('warns once about a class without an instance and about an unknown name, but not about a later feature', () => {
  new Entry().knownNames = new Set(['PicnicController', 'FeatureToCome']);
  // The second round shows that repeated searches add no warnings.
  for (let second = 0; second < 2; second++) {
    for (const name of ['PicnicController', 'FeatureToCome', 'PicnikController'])
      expect(Entry.getControllerByName(name, BaseController)).toBeUndefined();
  }
  // The first name has a class but no instance, the last is neither registered nor known.
  // `FeatureToCome` is known but has no class yet, so it stays silent.
  expect(warnings).toEqual([
    'Controller name PicnicController not found.',
    'Controller name PicnikController not found.',
  ]);
});

test('updates and saves the other managers if one of them throws', () => {
  const entry = new Entry();
  const broken = entry.addManager(BrokenManager);
  entry.addManager(SteadyManager);
  // `init` threw before the flag was set, yet the manager is registered and gets its frames.
  expect(broken.hasInited).toBe(false);
  entry.update(0.1);
  expect(calls).toEqual(['update']);

  calls.length = 0;
  const pause = () => calls.push('pause');
  Entry.onAppEnterBackground(pause);
  // Callbacks are kept in a set, so the same function runs once.
  Entry.onAppEnterBackground(pause);
  Entry.onAppEnterBackground(() => {
    throw new Error('no pause');
  });
  entry.enterBackground();
  // Callbacks come before managers, and the throwing one stops neither `save`.
  expect(calls).toEqual(['pause', 'save', 'save']);
});

test('allows each name for one class only, and does not inherit it', () => {
  class Unnamed extends PicnicController {}
  expect(nameOf(new PicnicController())).toBe('PicnicController');
  expect(nameOf(new Unnamed())).toBeUndefined();
  expect(() => registerClass('PicnicController')(Unnamed)).toThrow('PicnicController');
  expect(createInstance('PicnicController')).toBeInstanceOf(PicnicController);
  expect(createInstance('NobodyController')).toBeUndefined();
});
