/*
 * Starts the second task without waiting for the first and expects that the root layer still holds
 * a single node after two frames.
 */
import { expect, test } from 'vitest';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { RoomStage } from '#rooms/testing/RoomStage';
import { LoadViewTask } from './LoadViewTask';

test('creates the room once if two attempts load it at the same time', async () => {
  const stage = new RoomStage();
  for (let tried = 0; tried < 2; tried++) new LoadViewTask().run();
  await stage.frames(2);
  expect(stage.entry.viewContainerForLayer(ViewLayer.Root).children).toHaveLength(1);
});
