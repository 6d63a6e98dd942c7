import { BoardController } from '#board/registry/BoardController';
import { type Point, ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import { answers } from '../liveEvent';
import type { TaskView } from './TaskView';

interface Rainbow {
  closeViewCall: () => void;
  showView(from: Point): void;
}

/** The sky race: its rainbow rises from the entrance on the bar. */
export async function showRainbow(bar: TaskView): Promise<void> {
  if (BoardController.curBoardType !== bar.boardType) return;
  if (!answers('SkyController', 'activityCanPlay') || !answers('SkyController', 'inRainbowEvent')) return;
  await bar.srollToLeft();
  const rainbow = Entry.getController<Rainbow>('RainbowAnimViewController');
  if (!rainbow) return;
  rainbow.closeViewCall = () => Entry.getController<{ showView(): void }>('RainbowTriggerViewController')?.showView();
  rainbow.showView(bar.entranceMap.get('SkyEntrance')?.node?.worldPosition ?? ZERO);
}
