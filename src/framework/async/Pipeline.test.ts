/*
 * Checks how pipelines, groups and sequences start their tasks and report the result, and how
 * `Context` and `WorkflowKit` store things. The `Step` tasks either end at once or wait until the
 * test ends them, which makes the order of starts and callbacks visible without timers. A new
 * pipeline is made before each test, and `ends` collects the success value of its completion
 * callbacks.
 */
import { beforeEach, expect, test } from 'vitest';
import { connectPorts, resetPorts } from '../host/ports';
import { Context } from './Context';
import { Pipeline } from './Pipeline';
import { Task } from './Task';
import { TaskGroup, TaskSequence } from './TaskCollection';
import { WorkflowKit } from './WorkflowKit';

/** A task that ends at once with `outcome`. Without `outcome`, the test has to end it. */
class Step extends Task {
  started = 0;

  constructor(readonly outcome?: boolean | Error) {
    super();
  }

  /**
   * An `Error` outcome is thrown into the `try` of `Task.execute`, a boolean ends the task within
   * the same call, and undefined leaves it running.
   */
  protected onExecute(): void {
    this.started++;
    if (this.outcome instanceof Error) throw this.outcome;
    if (this.outcome !== undefined) this.onExecuteComplete(this.outcome);
  }
}

/**
 * The method is async, so its error arrives as a rejected promise and takes the `catch` callback
 * in `Task.execute`, not the `try` block.
 */
class Lost extends Task {
  protected async onExecute(): Promise<void> {
    throw new Error('no answer');
  }
}

let pipeline: Pipeline;
let ends: boolean[];

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => undefined });
  pipeline = new Pipeline('start', new Context());
  ends = [];
});

const flow = (...tasks: Task[]) => {
  for (const task of tasks) pipeline.append(task);
  pipeline.flow((success) => ends.push(success));
};

// The columns are the title, `stopWhenTaskFailed`, the outcome of each step, the expected success
// and the number of steps that were started.
test.each<[string, boolean, (boolean | Error)[], boolean, number]>([
  ['succeeds if all tasks succeed', true, [true, true, true], true, 3],
  ['stops at a failure', true, [true, false, true], false, 2],
  ['continues after a failure', false, [true, false, true], false, 3],
  ['counts a task that throws as failed', true, [new Error('broken'), true], false, 1],
  ['succeeds without tasks', true, [], true, 0],
])('%s', (_, stopWhenTaskFailed, outcomes, success, count) => {
  const steps = outcomes.map((outcome) => new Step(outcome));
  pipeline.stopWhenTaskFailed = stopWhenTaskFailed;
  flow(...steps);
  expect(ends).toEqual([success]);
  expect(steps.filter(({ started }) => started)).toHaveLength(count);
});

test('stores the error of a task that rejects', async () => {
  pipeline.stopWhenTaskFailed = true;
  const lost = new Lost();
  flow(lost, new Step(true));
  // The rejection reaches the task in a microtask. Without waiting here, `ends` would still be
  // empty.
  await Promise.resolve();
  await Promise.resolve();
  expect(ends).toEqual([false]);
  expect(pipeline.lastFailureTask).toBe(lost);
  expect(lost.error).toEqual(new Error('no answer'));
});

test('starts no more tasks after a stop, and calls back once', () => {
  const [first, second, third] = [new Step(true), new Step(), new Step(true)];
  pipeline.stopWhenTaskFailed = true;
  flow(first, second, third);
  expect(() => pipeline.append(new Step())).toThrow('Pipeline [start] is not free.');
  pipeline.stop();
  // This result comes too late: the stop has already ended the task, so the call is ignored and
  // `ends` keeps its single entry.
  second.onExecuteComplete(true);
  expect(ends).toEqual([false]);
  expect(second.isStopped).toBe(true);
  expect(third.started).toBe(0);
  expect(() => pipeline.stop()).toThrow('Pipeline [start] is already stopped.');

  // The reset makes the same task instances usable again. Of the two results that follow, the
  // first ends the second task and lets the third one run to the end, and the other is ignored.
  pipeline.reset();
  pipeline.flow((success) => ends.push(success));
  second.onExecuteComplete(true);
  second.onExecuteComplete(false);
  expect(ends).toEqual([false, true]);
});

test('waits for all tasks of a group, and fails if one of them fails', () => {
  const steps = [new Step(), new Step(), new Step()];
  flow(TaskGroup.of(...steps));
  // Ends the steps out of order with the failure in the middle. The group must not report early
  // because of it, and must not forget it when the last step succeeds.
  for (const [index, success] of [
    [2, true],
    [0, false],
  ] as const) {
    steps[index]?.onExecuteComplete(success);
    expect(ends).toEqual([]);
  }
  steps[1]?.onExecuteComplete(true);
  expect(ends).toEqual([false]);
});

test('runs a sequence in order, and again after a reset', () => {
  const waiting = new Step();
  const last = new Step(true);
  const sequence = TaskSequence.of(new Step(true), waiting, last);
  for (const round of [1, 2]) {
    sequence.run((_, success) => ends.push(success));
    // `started` is not set back by a reset. So it is 0 at this point in round 1, and in round 2 it
    // is still the 1 from the round before.
    expect(last.started).toBe(round - 1);
    waiting.onExecuteComplete(true);
    expect(ends).toHaveLength(round);
    sequence.reset();
  }
  expect(ends).toEqual([true, true]);
});

test('keeps the first value of a key in the context', () => {
  const context = new Context();
  expect(context.putDataIntoEnvironment('room', 1)).toBe(true);
  expect(context.putDataIntoEnvironment('room', 2)).toBe(false);
  expect(context.retrieveDataFromEnvironment('room')).toBe(1);
  expect(context.retrieveDataFromEnvironment('none', 5)).toBe(5);
  context.readonly();
  // The readonly check comes before the check for an existing key, so even `overwrite` does not
  // help.
  expect(() => context.putDataIntoEnvironment('room', 3, true)).toThrow('readonly');
});

test('finds pipelines by name until they are removed', () => {
  const first = WorkflowKit.getOrCreatePipeline('popup');
  expect(WorkflowKit.getOrCreatePipeline('popup')).toBe(first);
  expect(WorkflowKit.createPipeline('popup')).not.toBe(first);
  WorkflowKit.removePipeline('popup');
  // Removing an unknown name does nothing, unlike flowing it, which throws.
  WorkflowKit.removePipeline('popup');
  expect(() => WorkflowKit.flowPipeline('popup')).toThrow('Pipeline [popup] is not defined.');
});
