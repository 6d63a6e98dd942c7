// Rules for the orders against the clock of workshop and cooking contest; checkEvents.mjs runs them with the others.

/** Orders against the clock: one opens the next, then they come again and again; each makes a line of producers free. */
function checkRuns({ rowsOf, list, bad, has }, tables) {
  const orders = rowsOf(tables.orders);
  const items = new Map(rowsOf(tables.items).map((row) => [row.id, row]));
  const isFirst = ({ infortask }) => infortask === '' || infortask === '0';
  const lineOf = (id) => items.get(id)?.ownchain;
  /** What the producers of a line give. */
  const given = (line) =>
    new Set(
      [...items.values()]
        .filter(({ ownchain, isCreator }) => ownchain === line && isCreator === '1')
        .flatMap(({ createData }) => list(createData).map((drop) => lineOf(drop.split('_')[0]))),
    );
  /** Of a dish one needs both materials. */
  const partsOf = (id) => {
    const recipe = rowsOf('menuRules').find(({ menuList }) => menuList === id);
    return recipe ? [recipe.materialOne, recipe.materialTwo] : [id];
  };
  if (!orders.some(isFirst)) bad(tables.orders, 'without a first order (infortask 0) no run has any');
  for (const row of orders) {
    const where = `${tables.orders} ${row.id}`;
    if (!isFirst(row) && !orders.some(({ id }) => id === row.infortask))
      bad(where, `follows ${row.infortask}, no order`);
    if (row.cycle !== '1' && !orders.some(({ infortask }) => infortask === row.id))
      bad(where, 'comes once in a run, and nothing follows it');
    const free = given(row.Sources);
    for (const id of list(row.taskItems))
      if (!partsOf(id).some((part) => free.has(lineOf(part))))
        bad(where, `asks for ${id}, which producers of line ${row.Sources} do not give`);
  }
  rowsOf(tables.rewards).forEach(({ id, order, reward }, i, all) => {
    if (!has('propss', reward)) bad(`${tables.rewards} ${id}`, `no bundle ${reward}`);
    if (i && Number(order) <= Number(all[i - 1].order))
      bad(`${tables.rewards} ${id}`, 'wants more orders than the last one');
  });
}

/** Rows of "packs": behind which order a group of the kitchen begins anew; prices of energy and of power; power for a star. */
const KITCHEN = { rounds: [30142, 30143, 30144, 30145], energy: 30005, power: 30293, star: 30300 };
/** Energy that a star costs at home. */
const STAR = 2.75;

export function checkContest(tools) {
  const { rowsOf, list, bad } = tools;
  const parameter = (id) => Number(rowsOf('packs').find((row) => row.id === String(id))?.unlockprice);
  checkRuns(tools, { orders: 'chefLimitedTasks', items: 'chefMergeItems', rewards: 'chefLimitedRewards' });
  const orders = new Map(rowsOf('chefTasks').map((row) => [row.id, row]));
  if (!rowsOf('chefLimitedTasks').some(({ inforMainTask }) => orders.has(inforMainTask)))
    bad('chefLimitedTasks', 'no order of the kitchen (inforMainTask) opens the timed runs');
  KITCHEN.rounds.forEach((round, i) => {
    if (orders.get(String(parameter(round)))?.taskgroup !== String(i + 1))
      bad(`packs ${round}`, `names no order of group ${i + 1}, so the group ends`);
  });
  for (const { id, unlockId } of orders.values())
    for (const before of list(unlockId))
      if (before !== '0' && !orders.has(before)) bad(`chefTasks ${id}`, `waits for ${before}`);

  const tiers = rowsOf('powerRelationships');
  tiers.forEach(({ id, mainBoardPower }, i) => {
    if (!(mainBoardPower > 0) || (i && Number(mainBoardPower) <= Number(tiers[i - 1].mainBoardPower)))
      bad(`powerRelationships ${id}`, 'tiers cost energy, each more than the last one');
  });
  if (tiers.filter(({ cycleOrNot }) => cycleOrNot === '1').length !== 1)
    bad('powerRelationships', 'one tier (cycleOrNot 1) goes on behind the last one');
  // Both are sold by the hundred.
  for (let i = 0; i < 6; i++)
    if (parameter(KITCHEN.power + i) / parameter(KITCHEN.energy + i) < STAR / parameter(KITCHEN.star))
      bad(`packs ${KITCHEN.power + i}`, 'to buy power and leave it gives stars for less than energy does');
}

/** From this level on the workshop is played. */
const WORKSHOP = 10;

/** Its orders form chains that must never end: a run without an order would stand still. */
export function checkWorkshop(tools) {
  const { rowsOf, list, bad, canMake } = tools;
  checkRuns(tools, { orders: 'shoptasks', items: 'mergeItems', rewards: 'stagerewards' });
  for (const { id, taskItems } of rowsOf('shoptasks'))
    for (const wanted of list(taskItems))
      if (!canMake(wanted, WORKSHOP))
        bad(`shoptasks ${id}`, `asks for ${wanted}, which cannot be made at level ${WORKSHOP}`);
}
