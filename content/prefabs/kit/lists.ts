import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { List } from '#framework/widgets/List';
import type { Sized } from './panels';

export interface ScrollOptions extends Sized {
  /** Between rows, or between all cells of a grid. */
  readonly gap?: number;
  /** More than 1 makes a grid; its cells are as large as they are. */
  readonly columns?: number;
  readonly sideways?: boolean;
  /** Free room before the first and after the last one. */
  readonly padding?: number;
}

export interface RowsOptions extends ScrollOptions {
  /** Free room after the last one, under what always covers the lower edge. */
  readonly end?: number;
}

/** Things one below the other (or beside each other) behind a window; "content" grows with what code adds. */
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
 * A long list of equal rows, which keeps nodes only for those in view; `row` is the path of their prefab. The List is
 * on the node "list"; code calls its `init` and writes `numItems`.
 */
export function rows(name: string, row: string, options: RowsOptions): NodeDraft {
  const { gap = 16, end = 0, ...place } = options;
  const { size } = place;
  const list = node('list', { size, anchor: [0.5, 1] }, [
    part(List, { itemPrefab: asset('prefab', row), spacing: gap }),
  ]);
  const room = node('end', { size: [size[0], end], anchor: [0.5, 1] });
  return scroll(name, { ...place, gap: 0 }, end > 0 ? [list, room] : [list]);
}
