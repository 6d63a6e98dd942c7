/*
 * Checks the pacing of the serial queue and the rule that an operation runs once. The tests call
 * `update` by hand with 0.1 seconds for each frame, so ten frames make up the interval of 1000 ms.
 * `ran` collects the marks in the order in which the actions run.
 */
import { beforeEach, expect, test } from 'vitest';
import { Operation } from './Operation';
import { RunLoop } from './RunLoop';

let loop: RunLoop;
let ran: string[];
/**
 * The queue is static and outlives each loop, so it is cleared before every test.
 */
const queue = RunLoop.serialQueue;
/**
 * `name` decides which queued operation is replaced, and `mark` shows which one really ran.
 */
const enqueue = (name: string, mark = name, action = () => {}) =>
  queue.enqueue(
    Operation.operationWith(name, () => {
      ran.push(mark);
      action();
    }),
  );
const frames = (count: number) => {
  for (let frame = 0; frame < count; frame++) loop.update(0.1);
};

beforeEach(() => {
  queue.clear();
  loop = new RunLoop();
  loop.onLoad();
  ran = [];
});

test('runs only the latest of several operations with the same name', () => {
  for (const mark of ['first', 'second', 'third']) enqueue('sync_user_data', mark);
  enqueue('other');
  enqueue('sync_user_data', 'last');
  frames(1);
  expect(ran).toEqual(['other']);
  // The first frame ran `other` and left a marker of 100 ms. Eight more frames bring it to 900,
  // which is below 1000, and the next one reaches the limit.
  frames(8);
  expect(ran).toEqual(['other']);
  frames(1);
  expect(ran).toEqual(['other', 'last']);
});

test('waits a second between two queued operations, but runs an operation at once if the queue was empty', () => {
  enqueue('sync_user_data', 'one', () => enqueue('sync_user_data', 'two'));
  frames(9);
  expect(ran).toEqual(['one']);
  frames(1);
  expect(ran).toEqual(['one', 'two']);
  enqueue('sync_user_data', 'three');
  frames(1);
  expect(ran).toEqual(['one', 'two', 'three']);
});

test('runs the next operation if one throws', () => {
  enqueue('broken', 'broken', () => {
    throw new Error('storage is full');
  });
  enqueue('next');
  // The operation leaves the queue before it starts, and the error skips the setting of the
  // marker. So the next operation runs in the very next frame.
  expect(() => loop.update(0.1)).toThrow('storage is full');
  frames(1);
  expect(ran).toEqual(['broken', 'next']);
});

test('runs an operation once, after its inner operations', () => {
  const inner = Operation.operationWith('inner', () => ran.push('inner'));
  const outer = Operation.operationWith(
    'outer',
    () => ran.push('outer'),
    () => ran.push('complete'),
  );
  outer.insert(inner);
  outer.invoke('waitUntilFinished');
  expect(ran).toEqual(['inner', 'outer', 'complete']);
  expect(() => outer.start()).toThrow('finished');
  expect(() => Operation.operationWith('empty').start()).toThrow('not defined');
});
