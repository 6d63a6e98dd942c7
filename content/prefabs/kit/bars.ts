import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { picture, sprite } from './picture';
import { text, type } from './text';

/** Distance from the edge of the bar to its coloured filling. */
const INSET = 4;

export interface BarOptions extends Omit<NodeProps, 'size'> {
  readonly width: number;
  readonly height?: number;
  /** From 0 (empty) to 1 (full). */
  readonly progress?: number;
  /** Text in the middle of the bar, such as "7/12". */
  readonly label?: string;
  readonly labelName?: string;
}

/** A progress bar. To change how much is filled, set `progress` of its ProgressBar component. */
export function progressBar(name: string, options: BarOptions): NodeDraft {
  const { width, height = 36, progress = 0, label, labelName = 'progress_label', ...place } = options;
  const where: NodeProps = { ...place, size: [width, height] };
  const length = width - INSET * 2;
  const bar = picture('bar', 'bar-fill', {
    anchor: [0, 0.5],
    at: [-length / 2, 0],
    size: [length * progress, height - INSET * 2],
  });
  const words = label === undefined ? [] : [text(labelName, label, { ...type.number, size: 24, on: 'gold' })];
  return node(
    name,
    where,
    [
      sprite('bar-track', where),
      part(ProgressBar, { barSprite: componentOf(bar, Sprite), totalLength: length, progress }),
    ],
    [bar, ...words],
  );
}
