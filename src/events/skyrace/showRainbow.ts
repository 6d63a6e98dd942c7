import { ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import type { TaskView } from '#tasks/bar/TaskView';
import type {} from './RainbowAnimViewController';
import type {} from './RainbowTriggerViewController';

/**
 * If a rainbow is visible, scrolls the order bar to its left end, plays the rainbow animation at the event's cell, and
 * then explains the rainbow.
 */
export async function showRainbow(bar: TaskView): Promise<void> {
  const sky = Entry.getController('SkyController');
  if (!sky?.isPlayable || !sky.inRainbowEvent) return;
  await bar.srollToLeft();
  const rainbow = Entry.getController('RainbowAnimViewController');
  if (!rainbow) return;
  rainbow.closeViewCall = () => Entry.getController('RainbowTriggerViewController')?.showView();
  rainbow.showView(bar.entranceMap.get('SkyEntrance')?.node?.worldPosition ?? ZERO);
}
