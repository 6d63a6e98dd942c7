// Atlases of the store, its offers, and the entrances beside the room.
import type { AtlasPlan } from './AtlasPlan';
import { goods, packs, weeks } from './goods';
import { drawing, emoji, group, inner, kit, oval, type Picture, path, sticker, word } from './pictures';
import { onward } from './signs';

const GOLD = '#9A4E12';
const CORAL = '#96283A';
const PLUM = '#5B3A9C';
/** Outline colour of the labels of entrances. */
const MEDAL = '#1E6A5E';
/** Outline colour of the units of time in countdowns. */
const INK = '#4A2A3C';

const fromEntries = <T>(entries: readonly (readonly [string, T])[]) => Object.fromEntries(entries);

/** Returns a copy of the picture whose longer side is `side` pixels. The origin is its centre. */
const sized = (name: string, picture: Picture, side: number): Picture => {
  const [x, y, width, height] = picture.box;
  const scale = side / Math.max(width, height);
  const svg = group(`scale(${scale}) translate(${-x - width / 2} ${-y - height / 2})`, inner(picture));
  return drawing(name, [-side / 2, -side / 2, side, side], svg);
};

// ---- entrances at the edge of the room

const ICON = 104;
/** An icon, with an optional small sign in its lower right corner. */
const entrance = (name: string, code: string, sign?: string): Picture =>
  drawing(
    `entrance-${name}`,
    [-ICON / 2, -ICON / 2, ICON, ICON],
    sticker(code, sign ? -4 : 0, sign ? -4 : 0, 94) + (sign ? sticker(sign, 30, 28, 46) : ''),
  );
/** The label of an entrance. Its letters are smaller if there are more than four. */
export const buttonLabel = (text: string) => word(text, text.length > 4 ? 25 : 29, MEDAL);

const entrances = {
  icon_client_btn_2003: sized('entrance-level', packs[180005] as Picture, ICON),
  icon_client_btn_2004: sized('entrance-power', packs[180012] as Picture, ICON),
  icon_client_btn_2008: entrance('fund', '1f333', '1f48e'),
  icon_client_btn_2010: entrance('invite', '1f98a', '1f388'),
  icon_client_btn_2012: entrance('desktop', '1f4f1', '1f3e0'),
  icon_client_btn_2013: entrance('signs', '1f3f7-fe0f', '2764-fe0f'),
  icon_client_btn_2014: entrance('share', '1f4e3', '2764-fe0f'),
  icon_client_btn_2015: entrance('reminders', '1f514', '2764-fe0f'),
  icon_client_btn_2023: entrance('lifelong', '1f333', '2764-fe0f'),
  icon_client_btn_2027: entrance('week', '1f5d3-fe0f', '26a1'),
  icon_client_btn_2029: entrance('side-bar', '1f4f2', '1f381'),
  icon_client_btn_2037: entrance('group', '1f4ac', '1f431'),
  icon_client_btn_title_2003: buttonLabel('开业礼包'),
  icon_client_btn_title_2004: buttonLabel('体力礼包'),
  icon_client_btn_title_2005: buttonLabel('好礼卡'),
  icon_client_btn_title_2008: buttonLabel('成长基金'),
  icon_client_btn_title_2010: buttonLabel('请朋友'),
  icon_client_btn_title_2011: buttonLabel('存钱罐'),
  icon_client_btn_title_2012: buttonLabel('放到桌面'),
  icon_client_btn_title_2013: buttonLabel('收藏'),
  icon_client_btn_title_2014: buttonLabel('分享'),
  icon_client_btn_title_2015: buttonLabel('提醒我'),
  icon_client_btn_title_2021: buttonLabel('见面礼'),
  icon_client_btn_title_2023: buttonLabel('陪伴基金'),
  icon_client_btn_title_2024: buttonLabel('奖杯手册'),
  icon_client_btn_title_2025: buttonLabel('排行'),
  icon_client_btn_title_2026: buttonLabel('成就'),
  icon_client_btn_title_2027: buttonLabel('体力周卡'),
  icon_client_btn_title_2029: buttonLabel('侧边栏'),
  icon_client_btn_title_2030: buttonLabel('欢迎回家'),
  icon_client_btn_title_2031: buttonLabel('免费礼盒'),
  icon_client_btn_title_2032: buttonLabel('银币礼包'),
  icon_client_btn_title_2034: buttonLabel('彩棒礼包'),
  icon_client_btn_title_2035: buttonLabel('小屋日常'),
  icon_client_btn_title_2036: buttonLabel('星愿小路'),
  icon_client_btn_title_2037: buttonLabel('进群'),
  icon_client_btn_title_2038: buttonLabel('短剧'),
  icon_ex: entrance('try', '1f39f-fe0f', '2728'),
  icon_fun: entrance('vip', '1f451'),
  icon_ad: entrance('no-ads', '1f3ac', '2705'),
  icon_activity_title_18_1004: buttonLabel('街角小摊'),
  icon_three_title_26: buttonLabel('花束'),
  icon_three_title_45: buttonLabel('寻宝工具'),
  icon_three_title_50: buttonLabel('约会礼包'),
  icon_three_title_54: buttonLabel('舞台礼包'),
  icon_three_title_55: buttonLabel('贝壳'),
  icon_three_title_53: buttonLabel('食材铺'),
  icon_three_title_58: buttonLabel('零钱铺'),
  icon_activity_title_26_1006: buttonLabel('排行'),
  icon_activity_title_26_1007: buttonLabel('花徽章'),
  icon_activity_title_31_1014: buttonLabel('厨神手册'),
  icon_activity_title_31_1015: buttonLabel('厨神榜'),
  icon_activity_title_34_1022: buttonLabel('签到'),
  icon_activity_title_36_1023: buttonLabel('刮刮乐园'),
  icon_activity_title_36_1024: buttonLabel('刮刮手册'),
  icon_activity_title_47_1048: buttonLabel('招财猫'),
  icon_activity_title_44_1042: buttonLabel('本周礼物'),
  icon_activity_title_45_1043: buttonLabel('宝石矿洞'),
  icon_activity_title_48_1047: buttonLabel('祈愿'),
  icon_activity_title_49_1049: buttonLabel('金猪'),
  icon_activity_title_50_1046: buttonLabel('爱心手册'),
  icon_activity_title_50_1053: buttonLabel('爱心榜'),
  icon_activity_title_52_1054: buttonLabel('抽奖'),
  icon_activity_title_54_1058: buttonLabel('粉丝会'),
  icon_activity_title_55_1059: buttonLabel('贝壳转盘'),
  icon_activity_title_55_1060: buttonLabel('贝壳手册'),
  icon_activity_title_55_1061: buttonLabel('贝壳排行'),
  icon_activity_title_29_1011: buttonLabel('蝴蝶花园'),
  icon_activity_title_29_1012: buttonLabel('蝴蝶榜'),
  icon_activity_bg_29_1012: kit('round-blue'),
  icon_client_btn_2009: sized('entrance-pieces', packs[180141] as Picture, ICON),
  icon_client_btn_title_2009: buttonLabel('拼图礼包'),
  icon_activity_title_21_1009: buttonLabel('拼图时光'),
  icon_activity_21_1008: entrance('jigsaw-pass', '1f4d8', '1f9e9'),
  icon_activity_title_21_1008: buttonLabel('拼图手册'),
  icon_activity_title_32_1016: buttonLabel('星际快递'),
  icon_activity_title_46_1044: buttonLabel('热气球'),
  icon_client_btn_title_2039: buttonLabel('流星礼包'),
  icon_activity_title_33_1017: buttonLabel('小鱼干'),
  icon_activity_title_33_1018: buttonLabel('喂猫榜'),
  icon_activity_title_37_1025: buttonLabel('气球派对'),
  icon_activity_title_37_1026: buttonLabel('气球榜'),
  icon_activity_title_37_1027: buttonLabel('派对礼包'),
  icon_activity_title_39_1029: buttonLabel('萤火礼包'),
  icon_activity_title_39_1030: buttonLabel('萤火之夜'),
  icon_activity_title_41_1031: buttonLabel('工坊手册'),
  icon_activity_title_41_1032: buttonLabel('工坊榜'),
  icon_activity_title_41_1033: buttonLabel('工坊礼包'),
  icon_activity_title_43_1038: buttonLabel('骰子礼包'),
  icon_activity_bg_41_1032: kit('round-gold'),
  icon_activity_37_1027: sized('entrance-party', packs[180132] as Picture, ICON),
  icon_activity_title_42_1034: buttonLabel('糖果手册'),
  icon_activity_title_42_1035: buttonLabel('糖果小镇'),
  icon_activity_title_42_1036: buttonLabel('糖果礼包'),
  icon_activity_title_53_1055: buttonLabel('汤圆铺子'),
  icon_activity_title_53_1056: buttonLabel('汤圆手册'),
  icon_activity_title_53_1057: buttonLabel('汤圆排行'),
  icon_activity_title_56_1050: buttonLabel('灯火排行'),
  icon_activity_title_56_1051: buttonLabel('灯火手册'),
  icon_activity_title_56_1052: buttonLabel('迷你棋盘'),
  icon_activity_title_58_1064: buttonLabel('宾果'),
  icon_activity_title_58_1065: buttonLabel('宾果手册'),
  icon_activity_title_58_1066: buttonLabel('宾果排行'),
  icon_bg: kit('round-gold'),
  icon_hint: kit('dot'),
  icon_ad_status: entrance('no-ads-status', '1f3ac'),
  icon_vip_status: entrance('vip-status', '1f451'),
  open_soon: word('即将开始', 26, GOLD),
  activity_over: word('已结束', 26, '#6F6168'),
  /** An alarm clock. */
  unlocking: emoji('23f0', 34),
  d: word('天', 24, INK),
  h: word('时', 24, INK),
  m: word('分', 24, INK),
  s: word('秒', 24, INK),
};

// ---- sign-in

/** The stamp for a day whose reward was claimed. */
const stamp = (code: string, colour: string): Picture =>
  drawing(
    `stamp-${code}`,
    [-64, -64, 128, 128],
    group(
      'rotate(-12)',
      `<circle r="57" fill="${colour}" fill-opacity=".2"/><circle r="56" fill="none" stroke="${colour}" stroke-width="6" stroke-dasharray="22 5"/><circle r="46" fill="none" stroke="${colour}" stroke-width="3"/>`,
      sticker(code, 0, 0, 72),
    ),
  );
const heads = ['1f430', '1f98a', '1f43b', '1f43c', '1f431', '1f436', '1f981'];
const inks = ['#FB7263', '#4DA83C', '#3B8FE6', '#7B4FC0', '#35A995', '#FFAA2E', '#F2605C'];

// ---- the stall

const plates = ['#FFE1D6', '#FFF0C2', '#DDF5EA', '#DDEEFF', '#EBE0FF', '#FFDDE8'];
const plate = (colour: string, i: number): Picture => ({
  ...drawing(
    `plate-${i}`,
    [0, 0, 120, 120],
    `<rect x="3" y="5" width="114" height="113" rx="28" fill="#4A2A3C" fill-opacity=".18"/><rect x="2" y="2" width="116" height="113" rx="28" fill="#E9BC84"/><rect x="2" y="2" width="116" height="107" rx="28" fill="#FFFEFA"/><rect x="9" y="9" width="102" height="93" rx="22" fill="${colour}"/>`,
    { whole: true },
  ),
  slice: [44, 44, 48, 44],
});

// ---- funds. The player buys a fund once, and gets its rewards at certain player levels

const board = (name: string, [light, deep]: readonly [string, string]): Picture => ({
  ...drawing(
    name,
    [0, 0, 120, 96],
    `<linearGradient id="b" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient><rect y="4" width="120" height="92" rx="30" fill="#4A2A3C" fill-opacity=".16"/><rect width="120" height="90" rx="30" fill="url(#b)"/><rect x="3" y="3" width="114" height="84" rx="27" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="3"/>`,
    { whole: true },
  ),
  slice: [38, 38, 42, 38],
});

/** The background of a pack: the part "offer" of kit.html in other colours. */
const stage = (name: string, tones: readonly [light: string, deep: string, lip: string]): Picture => {
  const old = ['#C9ACF8', '#8E63D6', '#6B44B4'];
  return kit(
    'offer',
    {},
    { name: `stage-${name}`, wrap: (svg) => old.reduce((all, tone, i) => all.replaceAll(tone, tones[i] ?? tone), svg) },
  );
};
const stages = {
  stage_plum: stage('plum', ['#C9ACF8', '#8E63D6', '#6B44B4']),
  stage_gold: stage('gold', ['#FFE08A', '#FFB545', '#D97B18']),
  stage_mint: stage('mint', ['#A9E8D4', '#58C2A8', '#2F8C7C']),
  stage_coral: stage('coral', ['#FFB9A6', '#FB7F6D', '#D64A4A']),
  stage_blue: stage('blue', ['#A8DDFF', '#5AB1F2', '#2273C4']),
};

const petals = [
  ['petal_1', '1f338'],
  ['petal_2', '1f343'],
  ['petal_3', '1f33c'],
] as const;

const shelves = {
  1: '每日新鲜',
  2: '限时特价',
  4: '百宝箱',
  6: '钻石',
  7: '金币',
  10: '头像框',
  11: '名片',
  999: '钻石',
};

const names: { readonly [id: string]: string } = {
  180001: '初见礼篮',
  180002: '今日点心',
  180003: '周末野餐篮',
  180004: '搬家小货车',
  180005: '开业花篮',
  180006: '下午茶推车',
  180007: '花园手推车',
  180008: '糖果罐',
  180009: '乔迁热气球',
  180010: '周末加餐',
  180012: '体力礼包',
  180018: '钻石礼包',
  180042: '彩罐礼篮',
  180055: '雪花暖袜',
  180101: '一枝花',
  180102: '小花束',
  180103: '大花束',
  180104: '一车鲜花',
  180121: '一袋银币',
  180122: '一盒银币',
  180123: '一车银币',
  180141: '一盒拼图',
  180142: '一箱拼图',
  180143: '一车拼图',
  180131: '一把气球',
  180132: '派对蛋糕',
  180133: '派对花车',
  180171: '一盒彩带',
  180381: '一束彩棒',
  180382: '一车彩棒',
  180172: '手作小车',
  180173: '工坊大礼',
  180181: '一罐软糖',
  180182: '糖果小车',
  180183: '糖果小屋',
  180191: '一盏小灯',
  180192: '灯笼串',
  180193: '萤火小船',
  180351: '一盒月饼',
  180352: '玉兔灯笼',
  180353: '月亮小船',
  180431: '骰子小包',
  180432: '一雪橇骰子',
};

export const PACKS = 'remote/-views/giftpack/textures/packs';
export const GOODS = 'remote/-views/store/textures/goods';
export const TITLES = 'remote/-views/giftpack/textures/Titles';

/** True for packs that are rarely needed. Their pictures are on separate texture pages. */
const rarely = (id: string) => Number(id) > 180018;
const packFrames = (test: (entry: readonly [string, Picture]) => boolean) =>
  fromEntries(
    Object.entries(packs)
      .filter(test)
      .map(([id, picture]) => [`pack_${id}`, picture]),
  );

export const storeAtlases = {
  [PACKS]: {
    frames: { ...stages, ...packFrames(([id]) => !rarely(id)) },
    rare: packFrames(([id]) => rarely(id)),
  },
  [TITLES]: {
    frames: {
      ...fromEntries(
        Object.entries(shelves).map(([type, text]) => [`UI_shop_title_text_${type}`, word(text, 34, GOLD)]),
      ),
      ...fromEntries(Object.entries(names).map(([id, text]) => [id, word(text, 34, PLUM)])),
    },
  },
  [GOODS]: {
    frames: {
      ...goods,
      hot_salehot_pic0: emoji('1f5d3-fe0f', 160),
      hot_salehot_pic1: emoji('1f451', 160),
      hot_salehot_pic2: emoji('1f3f0', 160),
    },
  },
  'remote/-activity/entrybuttons-j/icon/button_icon': { frames: entrances },
  'remote/signin/textures/signin': {
    frames: {
      ...fromEntries(heads.map((code, i) => [`stamp_${i + 1}`, stamp(code, inks[i] ?? '')])),
      icon_video: sized('sign-video', emoji('1f3ac', 96), 64),
      icon_video_tt: sized('sign-video-tt', emoji('1f3ac', 96), 64),
    },
  },
  'remote/-views/-littleshop/-atlas/stall/stall': {
    frames: {
      ...fromEntries(plates.map((colour, i) => [`big0${i + 1}`, plate(colour, i + 1)])),
      icon: sized('stall-point', emoji('1f338', 96), 64),
      arrow: onward,
      /** The path from one offer to the next: right, down, left, down, right. It is shown at twice its size. */
      pipe: drawing(
        'stall-path',
        [-100, -145, 200, 290],
        group(
          'scale(.5)',
          ...(
            [
              ['#E9BC84', 76],
              ['#FFEDD0', 62],
            ] as const
          ).map(
            ([colour, width]) =>
              `<path d="M-158 -244H158V0H-158V244H158" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round" stroke-linecap="round"/>`,
          ),
        ),
        { whole: true },
      ),
      jdt01: kit('bar-track'),
    },
  },
  'remote/-views/-limitgift/prefab/textures': {
    frames: fromEntries(petals.map(([name, code]) => [name, emoji(code, 56)])),
  },
  'remote/-views/growthfund/textures/fund': {
    frames: {
      board_bg01: board('board-1', ['#FFF3D6', '#FFDFA0']),
      board_bg02: board('board-2', ['#EAFBD8', '#C7EDA2']),
      board_bg03: board('board-3', ['#E3F4FF', '#BCE0FA']),
      text_bg01: kit('tag'),
      text_bg02: kit('tag-mint'),
    },
  },
  'remote/-bank/bankview/textures/bank': {
    frames: {
      reward_prompt: word('打开它，钻石都归你', 36, CORAL),
      progress_prompt_1: word('接订单，攒钻石', 36, CORAL),
      mark_buy: drawing(
        'mark-buy',
        [-24, -30, 48, 60],
        path('M0 28L-14 6H14z', 'gold', 'c1') + oval(0, -6, 22, 22, 'gold') + sticker('1f48e', 0, -6, 30),
      ),
      mark_full: drawing('mark-full', [-34, -34, 68, 68], oval(0, 0, 32, 32, 'coral') + sticker('1f48e', 0, 0, 46)),
    },
  },
} as const satisfies { readonly [path: string]: AtlasPlan };

/** Pictures of the weekly gift. Each has a file of its own and is in no atlas. */
export const storeSingles: { readonly [path: string]: Picture } = fromEntries(
  (['weekbike', 'weekboat', 'weekballoon'] as const).map((name) => [
    `remote/-views/-limitgift/-bg/${name}/${name}`,
    weeks[name],
  ]),
);
