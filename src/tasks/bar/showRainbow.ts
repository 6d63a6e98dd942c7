/*
 * Shows the sky event's rainbow only for the current board's bar, and waits for the scroll before
 * reading the entrance's position, since scrolling can move it.
 */
import { BoardController } from '#board/registry/BoardController';
import { ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import type { TaskView } from './TaskView';

/** The sky race: its rainbow rises from the entrance on the bar. */
export async function showRainbow(bar: TaskView): Promise<void> {
  if (BoardController.curBoardType !== bar.boardType) return;
  const sky = Entry.getController('SkyController');
  if (!sky?.isPlayable || !sky.inRainbowEvent) return;
  await bar.srollToLeft();
  const rainbow = Entry.getController('RainbowAnimViewController');
  if (!rainbow) return;
  // Set before `showView`, so that closing the rainbow leads on to the trigger view.
  rainbow.closeViewCall = () => Entry.getController('RainbowTriggerViewController')?.showView();
  rainbow.showView(bar.entranceMap.get('SkyEntrance')?.node?.worldPosition ?? ZERO);
}
