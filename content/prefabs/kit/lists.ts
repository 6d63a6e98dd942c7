import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { List } from '#framework/widgets/List';
import type { Sized } from './panels';

export interface ScrollOptions extends Sized {
  /** Distance between two children, 16 by default. */
  readonly gap?: number;
  /** Number of columns, 1 by default. More than 1 makes a grid. */
  readonly columns?: number;
  readonly sideways?: boolean;
  /** Free space before the first and after the last child. */
  readonly padding?: number;
}

export interface RowsOptions extends ScrollOptions {
  /** Free space after the last row, for something that covers the lower edge of the list. */
  readonly endSpace?: number;
}

/** A list that can be scrolled, down or sideways. The node "content" contains its children and grows with them. */
export function scroll(name: string, options: ScrollOptions, children: readonly NodeDraft[] = []): NodeDraft {
  const { gap = 16, columns = 1, sideways = false, padding = 0, ...place } = options;
  const { size } = place;
  const [width, height] = size;
  const type = columns > 1 ? LayoutType.Grid : sideways ? LayoutType.Horizontal : LayoutType.Vertical;
  const layout = part(Layout, {
    type,
    resizeMode: ResizeMode.Container,
    spacingX: gap,
    spacingY: gap,
    ...(padding && { padding: sideways ? { left: padding, right: padding } : { top: padding, bottom: padding } }),
    ...(columns > 1 && { columns }),
  });
  const start = sideways
    ? ({ anchor: [0, 0.5], at: [-width / 2, 0] } as const)
    : ({ anchor: [0.5, 1], at: [0, height / 2] } as const);
  const content = node('content', { size, ...start }, [layout], children);
  const view = node('view', { size }, [part(StencilMask)], [content]);
  return node(name, place, [part(ScrollView, { content, horizontal: sideways, vertical: !sideways })], [view]);
}

/**
 * A long list of rows of the same size, which creates nodes only for the visible ones. `row` is the path of the row's
 * prefab. Code calls `init` of the List component on the node "list", and sets `numItems`.
 */
export function rows(name: string, row: string, options: RowsOptions): NodeDraft {
  const { gap = 16, endSpace = 0, ...place } = options;
  const { size } = place;
  const list = node('list', { size, anchor: [0.5, 1] }, [
    part(List, { itemPrefab: asset('prefab', row), spacing: gap }),
  ]);
  const room = node('end', { size: [size[0], endSpace], anchor: [0.5, 1] });
  return scroll(name, { ...place, gap: 0 }, endSpace > 0 ? [list, room] : [list]);
}
