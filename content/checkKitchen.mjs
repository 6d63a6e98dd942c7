// Rules for the kitchen's board and its recipes; check.mjs runs them with the others.

const MACHINE = '13';
const GOODS = '0';
const MACHINES = ['2001', '2002'];
/** On the first board: lies in the open. */
const OPEN = '0';
const ORDERS = ['chefTasks', 'chefSmartTasks', 'chefLimitedTasks', 'chiefCardBoxTasks', 'limitChiefCardBoxTasks'];

export function checkKitchen({ t, list, bad, text }) {
  const rows = (name) => t[name] ?? [];
  const items = new Map(rows('chefMergeItems').map((row) => [row.id, row]));
  for (const key of ['UI_cooking', 'UI_cannot_cook', 'UI_cannot_use_machine', 'dinner_not_success', 'UI_new_menu'])
    text('texts', key, 16);

  // ---- what can be made here
  const made = new Set(
    [...items.values()].flatMap((row) => list(row.createData).map((drop) => items.get(drop.split('_')[0])?.ownchain)),
  );
  const grows = (id) => items.get(id)?.isCreator === GOODS && made.has(items.get(id).ownchain);
  const dishes = new Map();
  const pairs = new Set();
  for (const { id, menuList, materialOne, materialTwo, cookTool, cookTime } of rows('menuRules')) {
    const where = `recipe ${id}`;
    const pair = [cookTool, ...[materialOne, materialTwo].sort()].join();
    if (pairs.has(pair)) bad(where, 'another recipe has the same materials and machine');
    pairs.add(pair);
    if (!MACHINES.includes(cookTool)) bad(where, `no machine ${cookTool}`);
    if (!(cookTime > 0)) bad(where, 'takes no time');
    if (items.get(menuList)?.isCreator !== GOODS || grows(menuList)) bad(where, `${menuList} is no dish`);
    for (const material of [materialOne, materialTwo])
      if (!grows(material)) bad(where, `nothing in the kitchen makes ${material}`);
    dishes.set(menuList, id);
  }
  for (const name of ORDERS)
    for (const row of rows(name))
      for (const id of list(row.taskItems))
        if (!grows(id) && !dishes.has(id)) bad(`${name} ${row.id}`, `${id} cannot be made in the kitchen`);

  // ---- the first board
  const cells = new Map();
  for (const { id, item, grid, type } of rows('foodBoards')) {
    const where = `foodBoards ${id}`;
    const [x, y] = list(grid).map(Number);
    if (!items.has(item)) bad(where, `no item ${item} in the kitchen`);
    if (!(x >= 0 && x < 7 && y >= 0 && y < 9)) bad(where, `no cell ${grid}`);
    if (cells.has(grid)) bad(where, 'its cell is taken');
    cells.set(grid, item);
    if (items.get(item)?.isCreator === MACHINE && type !== OPEN) bad(where, 'a machine never lies in a box');
    if (type !== OPEN && items.get(item)?.mergeTarget === '0')
      bad(where, 'nothing merges with it, so it stays covered');
  }
  const machines = [...items.values()].filter(({ isCreator }) => isCreator === MACHINE);
  for (const machine of MACHINES)
    if (machines.filter(({ useRestype }) => useRestype === machine).length !== 1)
      bad('chefMergeItems', `wants one item for machine ${machine}`);
  for (const { id, useRestype } of machines) {
    if (!MACHINES.includes(useRestype)) bad(`item ${id}`, `no machine ${useRestype}`);
    const places = [...cells].filter(([, item]) => item === id).map(([grid]) => grid.split(',').map(Number));
    const span = (axis) => {
      const along = places.map((place) => place[axis]);
      return Math.max(...along) - Math.min(...along) + 1;
    };
    if (!places.length || span(0) * span(1) !== places.length) bad(`item ${id}`, 'its cells must lie side by side');
  }
}
