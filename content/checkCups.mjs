// Rules for the cups: their rows belong together, and all that is asked for can be made on their board. check.mjs runs them.

/** Merge goods, and what makes them again and again. */
const [GOOD, PRODUCER] = ['0', '1'];
const OPEN = '1';
/** Kinds of orders and of achievements. */
const [LAST, USUAL, SMART] = ['8', '9', '10'];
const ACHIEVEMENTS = ['1', '2', '3'];
const COLOR = /^[\da-f]{6}$/;

export function checkCups({ rowsOf, list, bad, has, text, items }) {
  const cups = rowsOf('levelChallengePasss').filter(({ condition }) => condition === OPEN);

  // ---- the board that all cups share
  const orders = rowsOf('summerTasks');
  const lineOf = (id) => items.get(id)?.ownchain;
  const isOfCups = (id) => has('summerItems', id);
  const given = [
    ...rowsOf('summerBoards').flatMap(({ item, type }) => (type === '0' ? [item] : [])),
    ...orders.flatMap(({ rewardItems }) => list(rewardItems)),
    ...rowsOf('challengeLockAreas').flatMap(({ unlockreward }) => list(unlockreward)),
  ];
  const made = new Set(
    given
      .filter((id) => items.get(id)?.isCreator === PRODUCER)
      .flatMap((id) => list(items.get(id).createData).map((drop) => lineOf(drop.split('_')[0]))),
  );
  const asks = (where, wanted) => {
    if (!wanted.length || wanted.length > 3) bad(where, `asks for ${wanted.length} things`);
    for (const id of wanted)
      if (!isOfCups(id) || items.get(id).isCreator !== GOOD) bad(where, `asks for ${id}, no merge good of the cups`);
      else if (!made.has(lineOf(id))) bad(where, `asks for ${id}, which nobody can make`);
  };
  for (const { id, item } of rowsOf('summerBoards')) if (!isOfCups(item)) bad(`summerBoards ${id}`, `no item ${item}`);
  for (const row of [...orders, ...rowsOf('summerSmartTasks')]) {
    const where = `cup order ${row.id}`;
    if (row.taskType !== (has('summerTasks', row.id) ? USUAL : SMART)) bad(where, `has the type ${row.taskType}`);
    asks(where, list(row.taskItems));
    for (const id of list(row.rewardItems)) if (!items.has(id)) bad(where, `pays ${id}, no item`);
  }
  for (const [group, pack] of Object.entries({ 1: '30135', 2: '30136', 3: '30137', 4: '30138' })) {
    const round = rowsOf('packs').find(({ id }) => id === pack)?.unlockprice;
    const own = orders.filter(({ taskgroup }) => taskgroup === group);
    if (own.length && !own.some(({ id }) => id === round)) bad(`packs ${pack}`, `names no order of group ${group}`);
  }
  for (const row of rowsOf('achieveTasks')) {
    const where = `achievement ${row.id}`;
    text(where, row.taskName, 8);
    if (!ACHIEVEMENTS.includes(row.taskType)) bad(where, `has the type ${row.taskType}`);
    if (!(row.taskTarget > 0) || !(row.taskBonus > 0)) bad(where, 'has a goal and a bonus above 0');
  }

  for (const cup of cups) checkCup(cup);

  function checkCup({ id, chapter, resetChain, boardColor, cellColors, passColor, reportName, cloth }) {
    const where = `cup ${id}`;
    for (const color of [boardColor, passColor, ...list(cellColors)])
      if (!COLOR.test(color)) bad(where, `"${color}" is no colour of six digits`);
    if (list(cellColors).length !== 2) bad(where, 'its cells take turns in two colours');
    if (!reportName) bad(where, 'has no name for reports');
    if (!rowsOf('boardThemes').some(({ themePicture }) => themePicture === cloth))
      bad(where, `has no cloth "${cloth}"`);
    for (const line of list(resetChain)) if (!has('summerLines', line)) bad(where, `takes away line ${line}, no row`);
    const last = rowsOf('challengeFinalTasks').filter((row) => row.taskCup === id && row.taskType === LAST);
    if (last.length !== 1) bad(where, `has ${last.length} last orders`);
    for (const row of last) {
      asks(`last order ${row.id}`, list(row.taskItems));
      if (row.taskTheme && !has('boardThemes', row.taskTheme)) bad(`last order ${row.id}`, `no theme ${row.taskTheme}`);
    }
    const rooms = list(rowsOf('challengeChapters').find((row) => row.id === chapter)?.belongArea);
    if (!rooms.length) bad(where, `its chapter ${chapter} has no room`);
    for (const room of rooms) checkRoom(room);
  }

  function checkRoom(id) {
    const room = rowsOf('challengeLockAreas').find((row) => row.id === id);
    const things = rowsOf('challengeScenes').filter(({ belongArea }) => belongArea === id);
    if (!room || !things.length) bad(`cup room ${id}`, 'has no row, or nothing to build');
    text(`cup room ${id}`, room?.areaName, 6);
    const steps = list(room?.unlockprogress);
    const rewards = list(room?.unlockreward);
    if (steps.length !== rewards.length) bad(`cup room ${id}`, 'pays one reward for each step of its progress');
    for (const reward of rewards)
      if (!items.has(reward) && !has('propss', reward)) bad(`cup room ${id}`, `pays ${reward}, no item and no bundle`);
    for (const row of things) {
      const where = `thing ${row.id} of a cup`;
      text(where, row.buildName, 8);
      if (!(row.unlockMagicnum > 0)) bad(where, 'costs nothing');
      if (row.unlockType && !things.some((each) => each.id === row.unlockType))
        bad(where, `waits for ${row.unlockType}, which is not in its room`);
    }
  }
}
