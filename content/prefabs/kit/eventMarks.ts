import { type NodeDraft, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { progressBar } from './bars';
import { picture } from './picture';

const BAR_SIZE = { width: 76, height: 16 } as const;

/** A bar with the remaining time of a special mark on an item. Code shortens the bar, and keeps "shine" at its end. */
export function markLife(): NodeDraft {
  const bar = progressBar('count', { ...BAR_SIZE, at: [0, -40], progress: 1, active: false });
  const shine = picture('shine', 'glow', { size: [26, 26] }, { tint: color.gold3 });
  return node(bar.data.name, bar.data, bar.parts, [...bar.children, shine]);
}
