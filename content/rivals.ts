// Creates the simulated players of a ranking, and computes their points. A `Contest` describes the ranking.
import { clamp } from '#engine/math';
import { dayNumber, GameDate, startOfDay } from '#framework/time/GameDate';

const FULL_NAMES = `
  橘子汽水 晚风不急 山里有只猫 半糖主义 云朵收集员 小满 阿布 阿澈 糯米团子 今天也要早睡 一只饭团
  豆浆加冰 毛豆妈妈 月亮邮局 江小鱼 木木 南瓜灯 阳台上的番茄 花花世界 大橘为重 三点半下午茶
  慢慢来 萝卜不加班 桃桃乌龙 海盐芝士 爱睡觉的鲸 初一的月亮 七七 林间小鹿 草莓味的风 老王的小院
  麦田 一颗小虎牙 冬瓜 向日葵小姐 星期八 小鱼不吃鱼 暖暖 阿婆的菜园 芋泥波波 六月荷风
  西瓜中间那口 路过人间 喵呜 面包店老板 小酒窝 青团 小虎爱画画 小旺 一起去看海 米粒 没有烦恼
  甜甜圈 晴天娃娃 外婆家的狗 柚子茶 知了知了 咕噜咕噜 小镇邮差 清风 果冻布丁 树懒先生 早安小镇
  雨后 拾光 栗子 九月 玫瑰与猫 图书馆的猫 土豆丝 半块橡皮 芝麻开门 雪糕先化 下雨天 梧桐 风铃响了
  猫在看书 纸飞机 一碗热汤 北方有雪 橙子不甜 春眠 白桃 棉花糖铺 豆沙包 海边邮筒 阿荷 小北 蓝莓酱
  老街口 踩影子 听雨 山楂树下 麦芽 一勺糖 阿梨 桂花酿 灯火 春卷 小火炉 花生酥 苔藓 南风 半夏
  晴时有雨 茶茶 铃铛 星期天 小桔灯 阿满 云吞 背带裤 银杏 冰粉 竹蜻蜓 酒酿圆子 雨靴 蒲公英 江边散步
  晒太阳 小石头 核桃 夜读 山茶 贝壳 麻花辫 小雪 梅子 老猫 阿苗 纽扣
`
  .trim()
  .split(/\s+/);
/** Patterns for names. "~" is replaced by one of `PATTERN_WORDS`. */
const NAME_PATTERNS = (
  '爱吃~ 想养~ 偷吃~ 追着~ 抱着~ 数着~ 画~ 捡到~ 梦见~ 路过~ 寄出~ 遇见~ 会飞的~ 迷路的~ 害羞的~ 爱唱歌的~ 早起的~ ' +
  '不困的~ ~先生 ~小姐 ~同学 ~大王 ~星人 ~不见了 ~别跑 ~加油 ~晚安 ~一号'
).split(' ');
const PATTERN_WORDS = (
  '草莓 小猫 云朵 柠檬 星星 兔子 橘子 松饼 柿子 小狗 葡萄 樱桃 月亮 南瓜 土豆 蘑菇 桃子 板栗 汤圆 布丁 饼干 麻雀 企鹅 ' +
  '考拉 刺猬 松鼠 蝴蝶 雪人 雨伞 风筝 气球 枕头 茶壶 灯笼 芒果 菠萝 荔枝 海豚 水獭 河马'
).split(' ');
/** Number of possible names. The numbers at the end of some names are not counted. */
const NAME_COUNT = FULL_NAMES.length + NAME_PATTERNS.length * PATTERN_WORDS.length;
/** Number of avatars in the game. Their ids start at 2800001. */
const AVATAR_COUNT = 10;

const PLAY_HOURS = [8, 12.5, 16, 19.5, 22.5]; // Hours of the day at which simulated players usually start to play.
const DAY = 86400;

export interface Rival {
  readonly userId: string;
  readonly nickName: string;
  /** Id of one of the game's avatars. */
  readonly systemAvatar: string;
  readonly level: number;
  /** Points when the ranking has ended. */
  readonly points: number;
  readonly sittings: readonly Sitting[];
}

/** A period in which a simulated player plays. `from` is a Unix time in seconds, `length` is in seconds. */
interface Sitting {
  readonly from: number;
  readonly length: number;
  /** Share of the player's final points that is earned in this period, from 0 to 1. */
  readonly share: number;
  readonly orders: number;
}

export interface Contest {
  /** Text that determines the random numbers, such as "2601:group:7". */
  readonly seed: string;
  readonly count?: number;
  readonly begin: number;
  readonly end: number;
  /**
   * Final points planned for the first place. `middle` is the same for the player in the middle of the ranking.
   * `paceOfPass` returns both for a pass. Suitable for the league are `robotTarget` and `robotExpect` in
   * "rankActivityGrades", and for a match the goal and half of it.
   */
  readonly best: number;
  readonly middle: number;
  /**
   * Points that a real player of the ranking usually reaches, or 0 if unknown. If they are low, all simulated players
   * get up to 30 % fewer points.
   */
  readonly usual?: number;
  readonly level?: number;
}

/** Returns `best` and `middle` for the ranking of a pass. `points` fill the free track of the pass. */
export const paceOfPass = (points: number): Pick<Contest, 'best' | 'middle'> => ({
  best: points * 1.3,
  middle: points * 0.6,
});

type Random = () => number;
/** "early" for a player who earns more points at the start, "late" for one who earns more near the end. */
type Habit = 'early' | 'late' | '';

/** Returns a generator of random numbers from 0 to below 1. The same seed gives the same numbers. */
export const randomFrom = (seed: string): Random => {
  let state = 2166136261;
  for (const sign of seed) state = Math.imul(state ^ (sign.codePointAt(0) ?? 0), 16777619);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
};

/** Returns the final points for a place. `place` is 0 for the first player and 1 for the last one. */
const finalPointsAt = (place: number, best: number, middle: number): number =>
  place < 0.5 ? best + (middle - best) * (place * 2) ** 1.25 : middle * (1 - 0.92 * (place * 2 - 1));

/** Returns the periods in which a simulated player plays. Their shares add up to 1. */
function sittings(random: Random, { begin, end }: Contest, place: number, habit: Habit): readonly Sitting[] {
  const sittingsPerDay = clamp(5.4 - 5 * place + random(), 1, 5);
  const hourOffset = (random() - 0.5) * 1.6;
  const result: Sitting[] = [];
  for (let day = startOfDay(dayNumber(begin)); day < end; day += DAY) {
    const weekend = [0, 6].includes(new GameDate(day).weekday);
    for (const hour of PLAY_HOURS) {
      const from = day + (hour + hourOffset + random() * 0.7) * 3600;
      const length = 360 + random() * 900;
      const isPlaying = random() < sittingsPerDay / PLAY_HOURS.length;
      const share = (0.6 + random() * 0.8) * (weekend ? 1.25 : 1);
      if (isPlaying && from >= begin && from + length <= end)
        result.push({ from, length, share, orders: 3 + Math.floor(random() * 6) });
    }
  }
  if (!result.length) result.push({ from: begin + random() * (end - begin - 900), length: 900, share: 1, orders: 4 });
  const last = end - Math.min(DAY / 4, (end - begin) / 4);
  const eagerness = (from: number) => {
    const gone = (from - begin) / (end - begin);
    if (habit === 'early') return gone < 0.6 ? 1.3 : gone > 0.85 ? 0.15 : 0.65;
    if (habit === 'late') return from > last ? 4 : 0.82;
    return 1;
  };
  const shares = result.map(({ from, share }) => share * eagerness(from));
  const all = shares.reduce((sum, share) => sum + share, 0) || 1;
  return result.map((sitting, i) => ({ ...sitting, share: (shares[i] ?? 0) / all }));
}

/**
 * Creates the simulated players of one ranking. Avoids the names in `names` if possible, and adds the new names to it,
 * without the numbers at their end.
 */
export function makeRivals(contest: Contest, names = new Set<string>()): Rival[] {
  const { seed, count = 29, best, middle, usual = 0, level = 16 } = contest;
  const random = randomFrom(seed);
  const top = usual > 0 ? clamp(usual * 1.12, best * 0.7, best) : best;
  return Array.from({ length: count }, (_, i) => {
    const place = count > 1 ? i / (count - 1) : 0;
    const nickName = drawName(random, names);
    const userId = Math.floor(random() * 36 ** 6).toString(36);
    return {
      userId: `n${userId.padStart(7, '0')}`,
      nickName,
      systemAvatar: String(2800001 + Math.floor(random() * AVATAR_COUNT)),
      level: Math.max(10, Math.round(level + (0.5 - place) * 8 + (random() - 0.5) * 6)),
      points: Math.max(
        1,
        Math.round(finalPointsAt(place, top, (middle * top) / best) * (i ? 0.97 + random() * 0.06 : 1)),
      ),
      sittings: sittings(random, contest, place, i === 1 ? 'early' : i === 2 ? 'late' : ''),
    };
  });
}

/** Draws a name that is not in `taken`, unless all names are taken. Some names get a number at the end. */
function drawName(random: Random, taken: Set<string>): string {
  const pick = (list: readonly string[]) => list[Math.floor(random() * list.length)] ?? '';
  let name = '';
  while (!name || (taken.has(name) && taken.size < NAME_COUNT))
    name = random() < 0.6 ? pick(FULL_NAMES) : pick(NAME_PATTERNS).replace('~', pick(PATTERN_WORDS));
  taken.add(name);
  return random() < 0.08 ? name + String(Math.floor(random() * 98) + 1).padStart(2, '0') : name;
}

/** Returns the points that a simulated player has at `now`, a Unix time in seconds. */
export function pointsOf({ points, sittings: all }: Rival, now: number): number {
  let part = 0;
  for (const { from, length, share, orders } of all)
    if (now > from) part += share * Math.min(1, Math.floor(((now - from) / length) * orders) / orders);
  return Math.round(points * Math.min(1, part));
}

/**
 * Returns the players who have points at `now`, the best first. With `since`, only points earned after this time count.
 */
export function rankingAt(
  people: readonly Rival[],
  now: number,
  since = 0,
): { readonly person: Rival; readonly value: number }[] {
  return people
    .map((person) => ({ person, value: pointsOf(person, now) - (since ? pointsOf(person, since) : 0) }))
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value || (a.person.userId < b.person.userId ? -1 : 1));
}
