// Rules for passes, rankings, daily tasks, mails and the calendar of events; check.mjs runs them with the others.
import { readFileSync } from 'node:fs';
import { GIFTS, kindOf, plan, runs } from './calendar.mjs';
import { appraise } from './worth.mjs';

const SIGN_IN = 34;
/**
 * Points that five visits of eight minutes bring to an event's pass in a day: `npm run soak -- --event N --count five`
 * measures them. They are to reach the end of its free track, and not before the last two days.
 */
const EARNED = {
  JigsawPassCard: 10,
  ButterFlyPassCard: 113,
  ChefPassCard: 110,
  PetPassCard: 230,
  ScratchPassCard: 54,
  BalloonPassCard: 116,
  SpritePassCard: 210,
  CandyPassCard: 140,
  GoldenPigPassCard: 2950,
  LoverPassCard: 172,
  YuanxiaoPass: 45,
  GoddessDayPass: 49,
  NewYearPassCard: 24.3,
  BingoPassCard: 81,
};
/** What productions bring while the cat is there, on the main board and on those of the cups. */
const FISH = { catTasks: '10260', challengeCattasks: '1460098' };
/** Energy that a free track gives for each day of its event. */
const GIVEN = { least: 50, most: 150 };

const WORDS =
  'UI_no_eode UI_internet_error Rank_groupchange rank_group fail_receice_rank_reward no_last_region please_select_region monday_change_region UI_have_no_resource_d invite_prompt cdkey_invalid cdkey_timeout cdkey_use_repeat cdkey_limit cdkey_type_repeat main_bp_task_01 main_bp_task_02 main_bp_task_03 main_bp_task_04 main_bp_task_05 main_bp_task_06'.split(
    ' ',
  );
const two = (number) => String(number).padStart(2, '0');

export function checkPasses({ t, n, list, bad, text, canMake }) {
  const rows = (name) => {
    if (!t[name]) bad(name, 'the table is missing');
    return t[name] ?? [];
  };
  const bundle = (where, id, most = 5) => {
    const row = t.propss.find((each) => each.id === String(id));
    if (!row) bad(where, `no bundle ${id}`);
    else if (row[`itemtype${most + 1}`]) bad(where, `bundle ${id} has more than ${most} goods`);
  };
  for (const key of WORDS) text('texts', key, 20);
  for (let group = 1; group <= 12; group++) {
    text('groups', `UI_groupb_${two(group)}`, 6);
    text('groups', `UI_signb_${two(group)}`, 12);
  }
  for (let grade = 1; grade <= 10; grade++) text('league', `league_${grade}`, 4);

  // ---- passes
  const worth = appraise(t);
  const passes = JSON.parse(readFileSync(new URL('passes.json', import.meta.url), 'utf8'));
  for (const [name, { event, levels: table, sells = {}, cups = {}, titles = {} }] of Object.entries(passes)) {
    const goods = [sells, ...Object.values(cups)].flatMap((each) => Object.values(each));
    // What sells nothing may wait for its event.
    if (goods.length && !runs.some(({ type }) => type === event))
      bad(`pass ${name}`, `no run of event ${event} in the calendar`);
    for (const id of goods) if (!titles[id]) bad(`pass ${name}`, `the till has no name for ${id}`);
    for (const id of [...goods, ...Object.keys(titles)])
      if (!t.hotsells.some((row) => row.id === id)) bad(`pass ${name}`, `"hotsells" has no row ${id}`);
    checkLevels(table);
    if (EARNED[name]) checkPace(name, event, table);
  }
  function checkPace(name, event, table) {
    const days = Math.min(...runs.filter(({ type }) => type === event).map(({ play }) => play[1] - play[0]));
    const levels = rows(table).filter(({ pointLoop }) => pointLoop !== '1');
    const last = n(levels.at(-1), 'bpPoint') / EARNED[name];
    if (last > days || last <= days - 2)
      bad(`pass ${name}`, `five visits a day fill it on day ${Math.ceil(last)} of ${days}: the last two are right`);
    const given = levels.reduce((sum, { normalGift }) => sum + worth.bundle(normalGift), 0) / days;
    if (given < GIVEN.least || given > GIVEN.most)
      bad(
        `pass ${name}`,
        `its free track gives ${given.toFixed(0)} energy a day, others ${GIVEN.least} to ${GIVEN.most}`,
      );
  }
  function checkLevels(name) {
    const levels = rows(name);
    const least = name === 'mainLineBattlepasss' ? 31 : 2;
    if (levels.length < least) bad(name, `has ${levels.length} levels; ${least} are needed to finish it`);
    levels.forEach((row, i) => {
      const where = `${name} ${row.id}`;
      if (i ? n(row, 'bpPoint') <= n(levels[i - 1], 'bpPoint') : n(row, 'bpPoint') !== 0)
        bad(where, 'points start at 0 and rise with each level');
      if (row.pointLoop === '1' && i < levels.length - 1) bad(where, 'only the last level may come again');
      if (!['0', '1'].includes(row.unlockDiamond)) bad(where, 'unlockDiamond is 1 or 0: diamonds can buy it, or not');
      for (const track of ['normalGift', 'xiaokelaoGift', 'kelaoGift'])
        if (row[track] !== '0') bundle(where, row[track], 3);
    });
  }
  const from = n(t.packs.find(({ id }) => id === '30031') ?? {}, 'unlockprice');
  for (const row of rows('snowtasks')) {
    const where = `rose order ${row.id}`;
    if (row.taskType !== '7' || !(n(row, 'taskBonus') > 0)) bad(where, 'needs taskType 7 and pays roses');
    for (const id of list(row.taskItems))
      if (!canMake(id, from)) bad(where, `asks for ${id}, which cannot be made at level ${from}`);
  }

  // One never follows itself.
  if (rows('catTasks').length < 2) bad('catTasks', 'the cat needs two orders at least');
  for (const row of rows('catTasks')) {
    const where = `order of the cat ${row.id}`;
    if (row.taskType !== '13') bad(where, 'needs taskType 13');
    for (const column of ['deduct', 'time', 'bonus']) if (!(n(row, column) > 0)) bad(where, `needs a ${column}`);
    for (const id of list(row.taskItems))
      if (id !== FISH.catTasks && !canMake(id, from))
        bad(where, `asks for ${id}, which cannot be made at level ${from}`);
  }
  for (const [table, fish] of Object.entries(FISH))
    if (!rows(table).some(({ taskItems }) => list(taskItems).includes(fish)))
      bad(table, `no order wants fish ${fish}: nobody has to choose between the cat and its order`);

  // ---- daily tasks: four kinds of three, band after band; then what comes after all nine, and what always comes again
  const tasks = rows('mainBpTasks');
  const normal = tasks.filter(({ taskType }) => taskType === '3');
  normal.forEach((row, i) => {
    const first = normal[i - (i % 3)];
    const kind = (Math.floor(i / 3) % 4) + 1;
    if (n(row, 'taskDetail') !== kind || row.taskLevel !== first.taskLevel)
      bad(`daily task ${row.id}`, 'three tasks each of energy, stars, orders and diamonds, in this order, make a band');
    if (i % 3 && n(row, 'taskGoal') <= n(normal[i - 1], 'taskGoal')) bad(`daily task ${row.id}`, 'goals rise by three');
  });
  for (const type of ['1', '2'])
    if (!tasks.some((row) => row.taskType === type && row.taskLevel === '0'))
      bad('mainBpTasks', `without a task of type ${type} at level 0 there are no tasks at all`);
  for (const row of rows('mainBpNames')) text(`daily pass ${row.id}`, row.bpName, 8);

  // ---- rankings: the place is the position of the row
  const prizes = new Map();
  for (const row of rows('activityRankRewards')) {
    const key = `${row.activityType}, ${row.rankType === '2' ? 'day' : 'group'}`;
    prizes.set(key, [...(prizes.get(key) ?? []), row]);
    bundle(`prize ${row.id}`, row.propsId, 3);
  }
  // Matches have prizes in the same table, with places of their own.
  for (const { event } of Object.values(passes).filter(({ ranked }) => ranked))
    for (const [list, places] of Object.entries({ day: 3, group: 10 })) {
      const all = prizes.get(`${event}, ${list}`) ?? [];
      if (all.length !== places || all.some((row, i) => n(row, 'highestRank') !== i + 1))
        bad(`prizes of event ${event}, ${list}`, `${places} places, in order`);
    }
  for (let grade = 1; grade <= 10; grade++) {
    let next = 1;
    for (const row of rows('rankRewards').filter((each) => n(each, 'grade') === grade)) {
      if (n(row, 'numberMin') !== next) bad(`league prize ${row.id}`, `place ${next} of grade ${grade} is due`);
      next = n(row, 'numberMax') + 1;
      bundle(`league prize ${row.id}`, row.reward, 3);
    }
    if (next !== 13) bad('rankRewards', `grade ${grade} ends with place ${next - 1}; a group has 12`);
  }
  for (const row of rows('activityRanks'))
    for (const key of [row.emailTitle, row.emailContent]) text(`rank mail ${row.id}`, key, 40);

  // ---- friends and mails
  for (const row of rows('friendInvites')) bundle(`invitation ${row.id}`, row.inviteReward);
  for (const row of rows('gamecircleTaskss')) {
    bundle(`club task ${row.id}`, row.Reward);
    text(`club task ${row.id}`, row.TaskTitle, 16);
  }
  for (const row of rows('levelChallengePasss')) {
    text(`cup ${row.id}`, row.name, 8);
    text(`cup ${row.id}`, row.instruction, 40);
  }
  for (const mail of JSON.parse(readFileSync(new URL('mails.json', import.meta.url), 'utf8'))) {
    if ([...mail.title].length > 10) bad(`mail ${mail.id}`, 'its title is longer than 10 characters');
    if (mail.content.split('\n').some((line) => [...line].length > 24))
      bad(`mail ${mail.id}`, 'a line holds 24 characters');
    if (mail.rewards) bundle(`mail ${mail.id}`, mail.rewards);
  }

  // ---- the calendar
  const ids = new Set(runs.map(({ id }) => id));
  if (ids.size !== runs.length) bad('events', 'a run has the id of another one');
  for (const run of runs) {
    const where = `event ${run.id}`;
    if (run.show[0] > run.play[0] || run.show[1] < run.play[1]) bad(where, 'is played while it does not show');
    if (run.param.startsWith('@') && !ids.has(Number(run.param.slice(1)))) bad(where, `no run ${run.param}`);
    if ([...run.name].length > 8) bad(where, 'its name is longer than 8 characters');
    const beside = runs.filter((other) => other !== run && other.show[0] < run.show[1] && run.show[0] < other.show[1]);
    if (beside.some((other) => kindOf(other.type, other.param) === kindOf(run.type, run.param)))
      bad(where, 'another run of this kind shows at the same time, and players see only one');
    if (run.type !== GIFTS) continue;
    const [entrance, event] = run.param.split('-');
    if (beside.some((other) => other.type === GIFTS && other.param.startsWith(`${entrance}-`)))
      bad(where, `other gifts use the entrance ${entrance} at the same time`);
    if (!beside.some((other) => other.type === Number(event) && other.play[0] <= run.play[0]))
      bad(where, `event ${event}, which it follows, is not there when it begins`);
    if (!rows('threeLevelGifts').some((row) => row.activityType === event))
      bad(where, `"threeLevelGifts" sells nothing beside event ${event}`);
  }
  const playing = (moment, level, ...lanes) =>
    runs.filter(
      (run) => lanes.includes(run.lane) && run.level <= level && run.play[0] <= moment && moment < run.play[1],
    ).length;
  for (let moment = 0.25; moment < plan.days; moment += 0.5) {
    const day = `day ${Math.floor(moment)}`;
    // Every festival changes the look of the board, so each has the game for itself.
    for (const lane of ['pass', 'ranking', 'festival'])
      if (playing(moment, 99, lane) > 1) bad('events', `${day} has more than one "${lane}"`);
    if (playing(moment, 99, 'festival', 'game') > 2) bad('events', `${day} has more than two games`);
    if (!playing(moment, 10, 'festival', 'game')) bad('events', `${day} has no game for players of level 10`);
    if (!runs.some((run) => run.type === SIGN_IN && run.play[0] <= moment && moment < run.play[1]))
      bad('events', `${day} has no sign-in`);
  }
}
