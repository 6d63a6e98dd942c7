import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { picture, sprite } from './picture';
import { text, type } from './text';

/** How far the filling lies inside its track. */
const INSET = 4;

export interface BarOptions extends Omit<NodeProps, 'size'> {
  readonly width: number;
  readonly height?: number;
  /** 0 to 1. */
  readonly progress?: number;
  /** "7/12" in the middle. */
  readonly label?: string;
  readonly labelName?: string;
}

/** A progress bar; code writes `progress` of its ProgressBar. */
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
