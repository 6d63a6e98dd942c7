// Rules for the tables and maps of live events; check.mjs runs them with the others.
import { checkDiceTrip } from './checkDiceTrip.mjs';
import { checkContest, checkWorkshop } from './checkTimedOrders.mjs';
import gemMaps from './files/remote/-activity/-gamestone/main/levels.mjs';

/** Kinds of packs whose window has three cells. */
const THREE_PACKS = { 13: 'balloons', 15: 'fireflies', 17: 'the workshop', 18: 'the candy town', 20: 'the mini board' };

/** `tools`: what check.mjs knows of the tables, and `bad(where, why)`. */
export function checkEvents(tools) {
  const { rowsOf, bad, text } = tools;
  text('texts', 'UI_national_comingsoon', 16);
  for (const [kind, event] of Object.entries(THREE_PACKS)) {
    const packs = rowsOf('gifts').filter(({ actType }) => actType === kind).length;
    if (packs > 3) bad('gifts', `${packs} packs of ${event}, 3 show`);
  }
  checkDiceTrip(tools);
  checkWorkshop(tools);
  checkContest(tools);
  checkCandyTown(tools);
  checkFireflies(tools);
  checkGemMine(tools);
  checkPots(tools);
  checkFanMeeting(tools);
  checkRaces(tools);
  checkDreamPath(tools);
  checkWheel(tools);
  checkGoldenPig(tools);
  checkZodiac(tools);
  checkBingo(tools);
  checkScratchCards(tools);
}

/** The crown of the gem mine has so many places. */
const CROWN = 7;

function checkGemMine({ rowsOf, list, bad, has, text }) {
  for (const key of ['UI_tishi_lowlevel', 'tips_no_pickaxe']) text('texts', key, 16);
  const maps = new Set(rowsOf('gameStones').map(({ level }) => level));
  for (const { id, level, reward } of rowsOf('gameStones')) {
    if (!gemMaps[`level${level}`]) bad(`gem map ${id}`, `nobody has drawn map ${level}`);
    if (!has('propss', reward)) bad(`gem map ${id}`, `no bundle ${reward}`);
  }
  for (const { id, levels } of rowsOf('gameStoneLevels')) {
    if (!levels) bad(`gem level ${id}`, 'lists no map');
    for (const map of list(levels)) if (!maps.has(map)) bad(`gem level ${id}`, `map ${map} has no row`);
  }
  for (const [name, { ground, stones }] of Object.entries(gemMaps)) {
    const covered = stones.flatMap(({ occupy }) => occupy);
    if (!Number.isInteger(Math.sqrt(ground.data.length))) bad(name, 'is not square');
    if (covered.some((block) => ground.data[block] !== 1)) bad(name, 'a gem lies where there is no ice');
    if (new Set(covered).size !== covered.length) bad(name, 'two gems share a block');
    if (!stones.length || stones.length > CROWN) bad(name, `has ${stones.length} gems for ${CROWN} places`);
  }
}

/** Prizes of the pots: later ones, the guided one, the first one. */
const POT_LISTS = ['10', '11', '12'];

function checkPots({ rowsOf, bad, has }) {
  const pots = rowsOf('halloweenCnts');
  for (const { id, joinCnt, lastHitPropsId, JoinPropsId, hits } of pots) {
    if (!pots.some((row) => Number(row.joinCnt) === Math.max(0, joinCnt - 1)))
      bad(`pot ${id}`, `nothing is said of the round before ${joinCnt}`);
    if (pots.some((row) => row.joinCnt === joinCnt && row.hits !== hits))
      bad(`pot ${id}`, 'pots of the same round take as many hits');
    for (const bundle of [lastHitPropsId, JoinPropsId])
      if (!has('propss', bundle)) bad(`pot ${id}`, `no bundle ${bundle}`);
  }
  for (const list of POT_LISTS) {
    const places = rowsOf('activityRankRewards').filter((row) => row.activityType === '38' && row.rankType === list);
    if (places.map(({ lowestRank }) => lowestRank).join() !== '1,2,3,4') bad(`prizes of pots ${list}`, 'places 1 to 4');
  }
}

/** A won round of the fan meeting has so many words for it. */
const CHEERS = 12;

function checkFanMeeting({ rowsOf, list, bad, has, text }) {
  const rounds = rowsOf('fansWarRouds');
  for (const { id, fansCount, aiFactorC, enemyFansRange } of rounds) {
    if (!(fansCount > 0) || !(aiFactorC > 0)) bad(`round ${id}`, 'would never end');
    if (list(enemyFansRange).length !== 2) bad(`round ${id}`, 'draws its rival between two numbers');
  }
  if (!rounds.some(({ loop }) => loop === '1')) bad('fansWarRouds', 'no round repeats');
  for (const end of [...Array(CHEERS).keys()].map((i) => i + 1).concat('lose'))
    text('texts', `superstar_end_text_${end}`, 40);
  const titles = rowsOf('fansWarLevels');
  if (titles.map(({ level }) => level).join() !== '0,1,2,3,4,5,6,7') bad('fansWarLevels', 'has not the levels 0 to 7');
  if (titles[0]?.fansCount !== '0') bad('fansWarLevels', 'somebody without fans has no title');
  for (const { id, rewardId, desc } of titles) {
    if (!has('propss', rewardId)) bad(`title ${id}`, `no bundle ${rewardId}`);
    text(`title ${id}`, desc, 4);
  }
}

/** The races: so many stages have a planet, a race so many places, and their prizes and presents so much room. */
const RACE = { first: 1680001, stages: 16, places: 5, prize: 3, gifts: 2 };

function checkRaces({ rowsOf, list, bad, has, text }) {
  const stages = rowsOf('matchStages');
  const goods = (id) => [1, 2, 3, 4, 5].filter((i) => rowsOf('propss').find((row) => row.id === id)?.[`itemtype${i}`]);
  if (!stages.length || stages.length > RACE.stages) bad('matchStages', `1 to ${RACE.stages} stages have a planet`);
  for (const [i, { id, target, rankGift, stageGift }] of stages.entries()) {
    const where = `stage ${id}`;
    if (id !== String(RACE.first + i)) bad(where, `comes after ${RACE.first + i - 1}: the ids follow each other`);
    if (!(target > 0)) bad(where, 'would be over at once');
    if (list(rankGift).length !== RACE.places) bad(where, `${RACE.places} places have a prize each`);
    for (const prize of list(rankGift))
      if (!goods(prize).length || goods(prize).length > RACE.prize)
        bad(where, `${prize} is no bundle of 1 to ${RACE.prize}`);
    if (goods(stageGift).length !== RACE.gifts) bad(where, `its ship picks up ${RACE.gifts} things`);
  }
  const METEOR = ({ itemtype1, item1 } = {}) => itemtype1 === '1' && item1 === '31';
  for (const kind of ['1', '2'])
    if (!rowsOf('skyTasks').some(({ taskType }) => taskType === kind)) bad('skyTasks', `no task of kind ${kind}`);
  for (const { id, taskType, condition, rewardId, rewardId2 } of rowsOf('skyTasks')) {
    const where = `task ${id} of the notebook`;
    if (!(list(condition)[0] > 0)) bad(where, 'is done before it begins');
    const bundles = taskType === '1' ? [rewardId, rewardId2] : [rewardId];
    for (const bundle of bundles.map((each) => rowsOf('propss').find((row) => row.id === each))) {
      if (taskType !== '1' && !METEOR(bundle)) bad(where, 'pays meteor pieces first');
      const things = [1, 2, 3, 4, 5].flatMap((i) =>
        bundle?.[`itemtype${i}`] ? `${bundle[`itemtype${i}`]}:${bundle[`item${i}`]}` : [],
      );
      if (taskType === '1' && (things.length < 2 || things.length > 3 || new Set(things).size < things.length))
        bad(where, 'a wish holds two or three things, each of its own kind');
    }
  }
  for (const id of ['180096', '180097']) if (!has('gifts', id)) bad('gifts', `the balloon race sells ${id}`);
  text('texts', 'Space_Ten_Over', 22);
  text('texts', 'UI_internet_check', 16);
}

/** Places in the template of the dream path. */
const DREAM_PLACES = 15;

function checkDreamPath({ rowsOf, bad, has }) {
  const gifts = rowsOf('dreams');
  if (gifts.length > DREAM_PLACES) bad('dreams', `${gifts.length} gifts, ${DREAM_PLACES} places on the path`);
  for (const { id, propID } of gifts) if (!has('propss', propID)) bad(`gift ${id} of the path`, `no bundle ${propID}`);
}

/** Fields of the wheel's rings, from outside in. */
const RINGS = { 1: 20, 2: 12, 3: 4 };
const [INWARD, CONCH, CORAL] = ['1', '2', '3'];
/** The guide leads along this field. */
const FIRST_WAY_INWARD = '2310035';

function checkWheel({ rowsOf, bad, has }) {
  const fields = rowsOf('goddessDays');
  const isForcedOn = (ring, what) =>
    fields.some((row) => row.jackpotType === ring && row.mustShow === '1' && what(row));
  for (const [ring, places] of Object.entries(RINGS)) {
    const rows = fields.filter(({ jackpotType }) => jackpotType === ring);
    const where = `ring ${ring} of the wheel`;
    if (ring === '3' ? rows.length !== places : rows.length < places)
      bad(where, `${rows.length} rows, ${places} fields`);
    if (rows.filter(({ mustShow }) => mustShow === '1').length > places)
      bad(where, 'more must show than it has fields');
    if (ring === '3' && rows.some(({ CD }) => CD !== '-1')) bad(where, 'each field is won once: CD -1');
    if (ring === '3') continue;
    if (!isForcedOn(ring, ({ special }) => special === INWARD)) bad(where, 'a way inward must show');
    if (!isForcedOn(ring, ({ CD }) => CD === '0')) bad(where, 'something that never rests must show');
  }
  for (const { id, reward, special } of fields)
    if (special === '0' && !has('propss', reward)) bad(`field ${id} of the wheel`, `no bundle ${reward}`);
  const energy = new Set(
    rowsOf('propss').flatMap((row) => (row.itemtype1 === '1' && row.item1 === '1' ? [row.id] : [])),
  );
  if (!isForcedOn('1', ({ reward }) => energy.has(reward))) bad('the wheel', 'its guide wins energy outside first');
  if (!isForcedOn('1', ({ id }) => id === FIRST_WAY_INWARD)) bad('the wheel', `its guide needs ${FIRST_WAY_INWARD}`);
  if (!isForcedOn('2', ({ special }) => special === CONCH)) bad('the wheel', 'its guide ends with a conch');
  for (const treasure of [CONCH, CORAL]) {
    const rows = rowsOf('goddessDayBigRewardss').filter(({ special }) => special === treasure);
    if (rows.length !== 1 || !has('propss', rows[0].reward)) bad(`treasure ${treasure}`, 'one large prize is due');
    else if (rows[0].traget !== '3') bad(`treasure ${treasure}`, 'the page has three places for it');
  }
}

function checkGoldenPig({ rowsOf, list, bad }) {
  const numbers = (id) => list(rowsOf('packArrays').find((row) => row.id === id)?.unlockprice);
  for (const id of ['9990035', '9990036'])
    if (!numbers(id).length || !numbers(id).every((luck) => /^[1-9](_[1-9])*$/.test(luck)))
      bad(`packArrays ${id}`, 'lists the draws that find the hammer, 1 to 9: "3_5_2,4_2"');
  const bands = numbers('9990034').map(Number);
  if (bands.length % 3 || bands.some((from, i) => i % 3 === 0 && !(from < bands[i + 1] && bands[i + 2] > 0)))
    bad('packArrays 9990034', 'each band is its lower end, its upper end and the beans for a star');
  if (rowsOf('goldenPigPasss').some(({ pointLoop }) => pointLoop === '1'))
    bad('goldenPigPasss', 'no level comes again');
  for (const { id } of rowsOf('payTags'))
    if (!rowsOf('gifts').some((row) => row.actType === '23' && row.pagetitle === id))
      bad(`payTags ${id}`, 'sees no pack beside the golden pig');
}

/** Of the zodiac. */
const SIGNS = 12;

function checkZodiac({ rowsOf, list, bad, has, text }) {
  const signs = rowsOf('zodiacs').map(({ id }) => id);
  if (signs.length !== SIGNS) bad('zodiacs', `${signs.length} signs, ${SIGNS} places`);
  const groups = rowsOf('zodiacGroups').map((row) => ({ ...row, members: list(row.groupId) }));
  if (groups[0]?.members.length !== SIGNS) bad('zodiacGroups', 'the whole zodiac comes first');
  const common = groups.filter(({ members }) => members.join() === '0');
  const [bundle] = rowsOf('propss').filter(({ id }) => id === common[0]?.reward);
  if (common.length !== 1 || !bundle || bundle.itemtype2)
    bad('zodiacGroups', 'one row "0" pays a single gift for signs that do not belong together');
  for (const { id, members, name, reward } of groups) {
    text(`zodiac group ${id}`, name, 10);
    if (!has('propss', reward)) bad(`zodiac group ${id}`, `no bundle ${reward}`);
    if (members.join() !== '0' && !(members.length > 1 && members.every((sign) => signs.includes(sign))))
      bad(`zodiac group ${id}`, 'names two signs or more');
  }
}

/** Places of a bingo row that its page has room for. */
const BINGO = 5;
/** Cards that one visit a day opens in a run. */
const RARE_CARDS = 4;

function checkBingo({ rowsOf, list, bad, has }) {
  const symbols = rowsOf('bingoRewards').map(({ type }) => type);
  if (symbols.join() !== '1,2,3,4') bad('bingoRewards', 'one row for each of the four symbols, in their order');
  for (const { id, rewards, exchangeNum } of rowsOf('bingoRewards')) {
    if (!has('propss', rewards)) bad(`bingo row ${id}`, `no bundle ${rewards}`);
    if (!(exchangeNum >= 1 && exchangeNum <= BINGO)) bad(`bingo row ${id}`, `has 1 to ${BINGO} places`);
  }
  if (!rowsOf('bingocycles').length) bad('bingocycles', 'no list of symbols');
  const fillsRow = (cards) =>
    rowsOf('bingoRewards').some(({ type, exchangeNum }) => cards.filter((card) => card === type).length >= exchangeNum);
  for (const { id, type } of rowsOf('bingocycles')) {
    if (!type || !list(type).every((symbol) => symbols.includes(symbol)))
      bad(`bingo list ${id}`, 'names the symbols of its cards, 1 to 4');
    else if (!fillsRow(list(type).slice(0, RARE_CARDS)))
      bad(`bingo list ${id}`, `who comes once a day opens ${RARE_CARDS} cards: they are to fill a row`);
  }
}

/** Scratch cards: their kinds, and what each holds. */
const CARDS = { 1: 'normal', 2: 'better' };
const GROUPS = { 1: 'small', 2: 'middle', 3: 'big' };
/** Things of a prize that its line in the record, and the card's head, have room for. */
const PRIZE = 4;
/** Things, coins, energy and diamonds fly out of their cell. */
const FLIES = ['1,1', '1,2', '1,3'];

function checkScratchCards({ rowsOf, bad }) {
  const lots = rowsOf('scratchs');
  for (const [type, kind] of Object.entries(CARDS))
    for (const [group, size] of Object.entries(GROUPS))
      if (!lots.some((row) => row.type === type && row.group === group))
        bad('scratchs', `no ${size} row of ${kind} cards`);
  for (const { id, group, propId, weight } of lots) {
    const bundle = rowsOf('propss').find((row) => row.id === propId);
    if (!bundle) bad(`scratch row ${id}`, `no bundle ${propId}`);
    if (!(weight > 0)) bad(`scratch row ${id}`, 'is never drawn');
    const first = `${bundle?.itemtype1},${bundle?.item1}`;
    if (group !== '3' && bundle?.itemtype1 !== '2' && !FLIES.includes(first))
      bad(`scratch row ${id}`, 'begins with something that cannot fly out of its cell');
    if (bundle?.[`itemtype${PRIZE + 1}`]) bad(`scratch row ${id}`, `more than ${PRIZE} goods`);
  }
}

/** The candy town: its buildings, the places of a match, what the jar holds, and what a run begins with. */
const TOWN = { buildings: 7, places: 4, jar: 100, first: 40, type: '42' };
const TOWN_WORDS = [
  'UI_internet_check',
  'no_enough_candy',
  'no_arrive_target',
  'has_occupied',
  'has_received_freeitem',
  'has_received_expensiveitem',
];

function checkCandyTown({ rowsOf, bad, has, text }) {
  const { buildings, places, jar, first, type } = TOWN;
  for (const key of TOWN_WORDS) text('texts', key, 16);
  for (let building = 1; building <= buildings; building++) text('texts', `candy_house_${building}`, 8);
  const rows = rowsOf('candyAdventureCosts');
  for (const match of new Set(rows.map(({ matchTimes }) => matchTimes))) {
    for (let building = 1; building <= buildings; building++) {
      const here = rows.filter(({ matchTimes, roomId }) => matchTimes === match && Number(roomId) === building);
      if (!here.some(({ weight }) => weight > 0)) bad(`town ${match}`, `building ${building} has no row`);
    }
  }
  for (const { id, matchTimes, roomId, bigReward, freeReward, occupyCost, arriveCost } of rows) {
    const where = `building ${id}`;
    if (!(arriveCost > 0) || Math.max(arriveCost, occupyCost) > jar) bad(where, `costs nothing, or more than ${jar}`);
    if (matchTimes === '1' && roomId === '1' && arriveCost > first)
      bad(where, `the first ${first} candies do not lead there`);
    // At the last building the places are paid.
    const gifts = Number(roomId) < buildings ? [bigReward, freeReward] : [];
    for (const gift of gifts) {
      const bundle = has('propss', gift) && rowsOf('propss').find((each) => each.id === gift);
      if (!bundle || bundle.itemtype2)
        bad(where, `bundle ${gift} is to be one kind of thing: its window shows no more`);
    }
    if (gifts.length && !(occupyCost > 0)) bad(where, 'gives its big gift away');
  }
  const prizes = rowsOf('activityRankRewards').filter(({ activityType }) => activityType === type);
  if (prizes.map(({ highestRank }) => highestRank).join() !== [...Array(places).keys()].map((i) => i + 1).join())
    bad('activityRankRewards', `the town pays ${places} places, in order`);
}

/** With this pool a producer lights up on the first evening. */
const FIREFLY_POOL = 60;

function checkFireflies({ rowsOf, list, bad, has }) {
  const stages = rowsOf('fireflyForestLevels');
  if (stages.map(({ level }, i) => Number(level) === i + 1).includes(false) || !stages.length)
    bad('fireflyForestLevels', 'has the stages 1, 2, 3 ... in order');
  for (const row of stages) {
    const where = `stage ${row.level} of the fireflies`;
    if (!(row.totalScore > 0)) bad(where, 'has no goal');
    for (const [time, range] of [
      [row.addTime, row.addRange],
      [row.addThatTime, row.addThatRange],
    ]) {
      const [least, most] = list(range).map(Number);
      if (!(time > 0) || !(most > 0) || !(least <= most)) bad(where, 'a team that never catches one');
    }
    // Who has lost may go away with nothing.
    for (const id of [row.winReward, ...list(row.winKingReward), ...list(row.loseReward)])
      if (!has('propss', id)) bad(where, `no bundle ${id}`);
  }
  const first = rowsOf('packs').find(({ id }) => id === '30239')?.unlockprice;
  if (!(first >= FIREFLY_POOL)) bad('packs 30239', `below ${FIREFLY_POOL} rare players never see a lit producer`);
}
