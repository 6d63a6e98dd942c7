/*
 * Checks which rows the table creates after a jump to an offset, with and without extra distance
 * beyond its edges. Six rows of 100 make a content 600 high, seen through a table of 150. At
 * offset 101 the visible strip reaches from 349 to 499, so row 0, which starts at 500, is just
 * outside. With 60 more on both sides it reaches from 289 to 559, which adds rows 0 and 3.
 */
import { expect, test } from 'vitest';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { QXTableView, TableViewFillDirection } from './QXTableView';
import { TableViewCell } from './TableViewCell';

test.each([
  [0, 101, [1, 2]],
  [60, 101, [0, 1, 2, 3]],
  [60, 161, [1, 2, 3]],
])('creates the visible rows (visible beyond its edges: %i, scrolled by: %i): %j', (seenBeyond, y, rows) => {
  new Stage();
  const list = new Node('list');
  const content = new Node('content');
  Object.assign(content, { anchorY: 0 });
  list.size = { width: 100, height: 150 };
  content.size = list.size;
  list.addChild(content);
  engine.root.addChild(list);
  list.addComponent(ScrollView).content = content;
  const table = list.addComponent(QXTableView);
  Object.assign(table, { seenBeyond, fillDirection: TableViewFillDirection.UpDown });
  table.dataSource = {
    tableViewNumberOfCells: () => 6,
    tableViewHeightForCellAtIndex: () => 100,
    tableViewCellAtIndexInLayer: () => new TableViewCell(),
  };
  table.init();
  table.reload();
  table.scrollToContentOffset({ x: 0, y });
  const shown = table.cellsAtLayer(0).map(({ repsentedIndex }) => repsentedIndex);
  // Cells are listed in the order in which they came into use, so the rows are sorted first.
  expect(shown.toSorted((one, other) => one - other)).toEqual(rows);
});
