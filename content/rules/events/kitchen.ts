/*
 * Checks the kitchen in two parts. `checkKitchen` finds out which items players can make by
 * merging, and uses this to separate materials from dishes and to test the orders.
 * `checkKitchenBoard` checks the items at the start and their cells, then calls `checkMachines`
 * for the machines, which cover several cells.
 */
import { ItemState, ItemType, MachineType, TOP_OF_THE_MERGE_LINE_MARK } from '#board/items/ItemDefine';
import { is, list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';
import { linesFrom } from '../making';

const MACHINES = [MachineType.OVEN, MachineType.JUICER];
const ORDER_TABLES = [
  'chefTasks',
  'chefSmartTasks',
  'chefLimitedTasks',
  'chiefCardBoxTasks',
  'limitChiefCardBoxTasks',
] as const;
const TEXT_KEYS = ['UI_cooking', 'UI_cannot_cook', 'UI_cannot_use_machine', 'dinner_not_success', 'UI_new_menu'];

/** Checks the recipes and orders of the kitchen. */
export function checkKitchen(inspection: Inspection): void {
  const { rows, row, items, report, checkText } = inspection;
  for (const key of TEXT_KEYS) checkText('texts', key, 16);
  // Contains the lines that the items of the kitchen can lead to. `canMake` compares the line of
  // an item with this set.
  const made = new Set(rows('chefMergeItems').flatMap((each) => linesFrom(items, each)));
  const isGood = (id: string) => is(row('chefMergeItems', id)?.isCreator, ItemType.Merge);
  const canMake = (id: string) => isGood(id) && made.has(items.get(id)?.ownchain);
  const pairs = new Set<string>();
  for (const { id, menuList, materialOne, materialTwo, cookTool, cookTime } of rows('menuRules')) {
    const where = `recipe ${id}`;
    // Sorting makes the order of the materials irrelevant: A with B and B with A in the same
    // machine give the same key, so the second recipe is reported.
    const pair = [cookTool, ...[materialOne, materialTwo].sort()].join();
    if (pairs.has(pair)) report(where, 'another recipe has the same materials and machine');
    pairs.add(pair);
    if (!is(cookTool, ...MACHINES)) report(where, `no machine ${cookTool}`);
    if (!(number(cookTime) > 0)) report(where, 'needs a cookTime above 0');
    // A dish must be an ordinary item that merging cannot give. If players could also make it that
    // way, they would not need the recipe.
    if (!isGood(menuList) || canMake(menuList)) report(where, `${menuList} is no dish`);
    for (const material of [materialOne, materialTwo])
      if (!canMake(material)) report(where, `nothing in the kitchen makes ${material}`);
  }
  // An order may ask for an item from a merge line or for the result of a recipe. Other items
  // could never be delivered.
  const dishes = new Set(rows('menuRules').map(({ menuList }) => menuList));
  for (const table of ORDER_TABLES)
    for (const { id, taskItems } of rows(table))
      for (const wanted of list(taskItems))
        if (!canMake(wanted) && !dishes.has(wanted))
          report(`${table} ${id}`, `${wanted} cannot be made in the kitchen`);
}

const [WIDTH, HEIGHT] = [7, 9];

export function checkKitchenBoard(inspection: Inspection): void {
  const { rows, row, report } = inspection;
  const taken = new Set<string>();
  for (const { id, item, grid, type } of rows('foodBoards')) {
    const where = `foodBoards ${id}`;
    const found = row('chefMergeItems', item);
    // A missing coordinate becomes NaN, which fails each comparison below, so an incomplete `grid`
    // is reported as no cell.
    const [x = Number.NaN, y = Number.NaN] = list(grid).map(Number);
    if (!found) report(where, `no item ${item} in the kitchen`);
    if (!(x >= 0 && x < WIDTH && y >= 0 && y < HEIGHT)) report(where, `no cell ${grid}`);
    if (taken.has(grid)) report(where, 'another row has this cell');
    // The cell is stored before the `continue` below, so that uncovered items also take part in
    // the search for duplicates.
    taken.add(grid);
    // The remaining rules are only for covered items. A covered item is freed by merging, so it
    // must not be the top of its line.
    if (is(type, ItemState.Normal)) continue;
    if (is(found?.isCreator, ItemType.Machine)) report(where, 'a machine cannot be in a parcel');
    if (found?.mergeTarget === TOP_OF_THE_MERGE_LINE_MARK) report(where, 'cannot be merged, so it would stay covered');
  }
  checkMachines(inspection);
}

/** Checks that each machine has one item, and that its board cells form a rectangle. */
function checkMachines({ rows, report }: Inspection): void {
  const machines = rows('chefMergeItems').filter(({ isCreator }) => is(isCreator, ItemType.Machine));
  for (const machine of MACHINES)
    if (machines.filter(({ useRestype }) => is(useRestype, machine)).length !== 1)
      report('chefMergeItems', `needs exactly one item for machine ${machine}`);
  for (const { id, useRestype } of machines) {
    if (!is(useRestype, ...MACHINES)) report(`item ${id}`, `no machine ${useRestype}`);
    // A machine has one row in `foodBoards` for each cell that it covers, all with the same item.
    const places = rows('foodBoards').flatMap(({ item, grid }) => (item === id ? [list(grid).map(Number)] : []));
    const span = (axis: 0 | 1) => {
      const along = places.map((place) => place[axis] ?? Number.NaN);
      return Math.max(...along) - Math.min(...along) + 1;
    };
    // The area of the surrounding rectangle must equal the number of cells: a block of 2 by 2 has
    // 4 cells and passes, but an L of 3 cells also spans 2 by 2 and is reported.
    if (!places.length || span(0) * span(1) !== places.length) report(`item ${id}`, 'its cells must form a rectangle');
  }
}
