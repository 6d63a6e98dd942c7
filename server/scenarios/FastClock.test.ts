/*
 * Blocks the process past a timer's due time and checks that a pending file read is still handled
 * first.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { eventually } from '../testing/eventually';
import { FastClock } from './FastClock';

test('runs a timeout only after a response that arrived while the machine was busy', async () => {
  const heard: string[] = [];
  new FastClock(10).after(1000, () => heard.push('too late'));
  void readFile(import.meta.filename).then(() => heard.push('answer'));
  // The timer needs 1000 / 10 = 100 ms, but this pause of 300 ms counts as at most 10.
  for (const end = Date.now() + 300; Date.now() < end; );
  await eventually(() => expect(heard).toEqual(['answer', 'too late']));
});
