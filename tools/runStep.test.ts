import { expect, test } from 'vitest';
import { runStep } from './runStep.mjs';

test('stops a step that never ends, with all its processes', async () => {
  const endless = `${process.execPath} -e 'for (;;);'`;
  const { passed, text } = await runStep('sh', ['-c', `${endless} && true`], { maxSilenceMs: 1000 });
  // Also proves that the endless process is gone, because the output ends only with the last process.
  expect([passed, text]).toEqual([false, expect.stringContaining('STOPPED')]);
});

test.each([
  ['exit 0', true],
  ['exit 1', false],
])('reports the output and the result of "%s"', async (end, passed) => {
  expect(await runStep('sh', ['-c', `echo done; ${end}`], { maxSilenceMs: 60_000 })).toEqual({ passed, text: 'done' });
});
