import { expect, test } from 'vitest';
import { ViewLayer } from '#framework/FrameworkDefine';
import { RoomStage } from '#rooms/testing/RoomStage';
import { LoadViewTask } from './LoadViewTask';

test('the room is there once, though it was still on its way when the first try failed', async () => {
  const stage = new RoomStage();
  for (let tried = 0; tried < 2; tried++) new LoadViewTask().run();
  await stage.frames(2);
  expect(stage.entry.viewContainerForLayer(ViewLayer.Root).children).toHaveLength(1);
});
