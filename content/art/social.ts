// Pictures of mail, announcements, invitations and reminders.
import type { AtlasPlan } from './AtlasPlan';
import { cupPassTitles } from './cups';
import { fade, ground, slab } from './passes';
import { drawing, emoji, group, kit, oval, type Picture, path, placed, rect, sticker, word } from './pictures';

const INK = '#4A2A3C';
const CORAL = '#96283A';
const PAPER = '#FFFEFA';

// ---- mail

/** An envelope: open, or closed with a heart. */
function envelope(name: string, open: boolean): Picture {
  const [first, face] = fade(open ? ['#F6E7D2', '#E6CDAC'] : ['#FFFFFF', '#FFE9CB']);
  const [second, flap] = fade(open ? ['#EAD3B4', '#DDBF97'] : ['#FFF6E6', '#FFD9A6']);
  const line = open ? '#CFAE86' : '#E9BC84';
  const letter = open
    ? `<rect x="-36" y="-46" width="72" height="60" rx="8" fill="#fff"/>${[-34, -24, -14]
        .map((y) => `<rect x="-26" y="${y}" width="${y === -14 ? 30 : 52}" height="5" rx="2.5" fill="#F0D3AC"/>`)
        .join('')}`
    : '';
  const back = open ? `<path d="M-46 -12L-6 -44Q0 -48 6 -44L46 -12z" fill="${line}"/>` : '';
  const svg =
    first +
    second +
    `<rect x="-48" y="-22" width="96" height="66" rx="14" fill="${INK}" fill-opacity=".18"/>` +
    back +
    letter +
    `<rect x="-48" y="-${open ? 16 : 32}" width="96" height="${open ? 56 : 72}" rx="14" fill="${line}"/>` +
    `<rect x="-44" y="-${open ? 12 : 28}" width="88" height="${open ? 48 : 64}" rx="11" fill="${face}"/>` +
    (open
      ? `<path d="M-44 4Q-20 26 0 26T44 4V24Q44 36 33 36H-33Q-44 36 -44 24z" fill="${flap}"/>`
      : `<path d="M-42 -24Q-6 12 0 12T42 -24Q38 -28 33 -28H-33Q-38 -28 -42 -24z" fill="${flap}" stroke="${line}" stroke-width="3.5" stroke-linejoin="round"/>${sticker('2764-fe0f', 0, 10, 42)}`);
  return drawing(name, [-52, -52, 104, 104], svg);
}

/** A postage stamp with a character. */
function stamp(name: string, head: string): Picture {
  const [definition, sky] = fade(['#BDE6FF', '#8FC9F6']);
  const holes = [-1, 1]
    .flatMap((side) => [
      ...[-3, -2, -1, 0, 1, 2, 3].map((i) => [i * 12.5, side * 56] as const),
      ...[-4, -3, -2, -1, 0, 1, 2, 3, 4].map((i) => [side * 46, i * 12.5] as const),
    ])
    .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="4.6" fill="#000"/>`)
    .join('');
  const svg =
    definition +
    `<mask id="edge"><rect x="-46" y="-56" width="92" height="112" fill="#fff"/>${holes}</mask>` +
    group(
      'rotate(5)',
      `<rect x="-44" y="-50" width="88" height="108" rx="3" fill="${INK}" fill-opacity=".16"/>`,
      '<rect x="-46" y="-56" width="92" height="112" fill="#fff" mask="url(#edge)"/>',
      `<rect x="-35" y="-45" width="70" height="90" rx="8" fill="${sky}"/>`,
      '<path d="M-35 22Q0 6 35 22V37Q35 45 27 45H-27Q-35 45 -35 37z" fill="#9BDD5E"/>',
      sticker(head, 0, 2, 66),
    );
  return drawing(name, [-58, -66, 116, 132], svg);
}

/** The ink mark of the post office on a stamp. */
const postmark = drawing(
  'postmark',
  [-64, -40, 128, 80],
  group(
    'rotate(-8)',
    '<g fill="none" stroke="#D64A4A" stroke-opacity=".5" stroke-width="4" stroke-linecap="round"><circle cx="-28" r="30"/><circle cx="-28" r="22"/><path d="M8 -16q10 -8 18 0t18 0t14 0M8 0q10 -8 18 0t18 0t14 0M8 16q10 -8 18 0t18 0t14 0"/></g>',
    sticker('1f3e1', -28, 0, 26),
  ),
);

/** The paper of a letter. It can be stretched. */
const letterPaper = slab('letter-paper', {
  face: ['#FFFFFF', '#FFFCF3'],
  border: '#F8DAAE',
  lip: '#EBCB9E',
  radius: 24,
  edge: 3,
  depth: 5,
});

const mail: AtlasPlan = {
  frames: {
    sealed: envelope('letter-sealed', false),
    opened: envelope('letter-opened', true),
    box_icon: emoji('1f381', 80),
    box_icon_open_1: drawing(
      'gift-open',
      [-40, -44, 80, 84],
      `<ellipse cy="34" rx="34" ry="6" fill="${INK}" fill-opacity=".18"/>${rect(-29, -8, 58, 42, 9, 'gold', 'c1')}${rect(-6, -8, 12, 42, 3, 'coral', 'c1')}${group('rotate(-16 -10 -14)', rect(-34, -28, 68, 17, 7, 'gold', 'c1'), rect(-7, -28, 14, 17, 3, 'coral', 'c1'))}`,
    ),
    paper: letterPaper,
    stamp: stamp('stamp', '1f430'),
    postmark,
    empty: emoji('1f4ed', 200),
    posy: emoji('1f490', 104),
  },
};

// ---- announcements from the server

/** A pin that holds a sheet of paper. */
const pin = (name: string, colour: string): Picture =>
  drawing(
    name,
    [-26, -26, 52, 56],
    `<ellipse cx="4" cy="14" rx="16" ry="8" fill="${INK}" fill-opacity=".22"/>${oval(0, 0, 17, 17, colour, 'c1')}<circle cx="-5" cy="-6" r="5" fill="#fff" fill-opacity=".7"/>`,
  );

const notice: AtlasPlan = {
  frames: {
    sheet: letterPaper,
    pin: pin('pin-coral', 'coral'),
    'pin-mint': pin('pin-mint', 'mint'),
    icon_gift_closed: emoji('1f381', 110),
    icon_gift_open: mail.frames.box_icon_open_1 ?? emoji('1f381', 110),
    guard: emoji('1f6e1-fe0f', 150),
  },
};

// ---- invitations

const tree = (x: number, y: number, size: number) => sticker('1f333', x, y, size);

/** The cottage and its garden, for the upper part of a page. */
export const party = drawing(
  'party',
  [-504, 0, 1008, 720],
  `<linearGradient id="day" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#63C2FF"/><stop offset="1" stop-color="#E4FAFF"/></linearGradient><linearGradient id="lawn" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#B5E86E"/><stop offset="1" stop-color="#58B34C"/></linearGradient>` +
    '<rect x="-504" width="1008" height="720" fill="url(#day)"/>' +
    Array.from({ length: 14 }, (_, i) => {
      const corner = (turn: number) => {
        const angle = (turn * Math.PI) / 7;
        return `${Math.round(Math.cos(angle) * 900)} ${Math.round(300 + Math.sin(angle) * 900)}`;
      };
      return `<path d="M0 300L${corner(i)}L${corner(i + 0.42)}z" fill="#fff" fill-opacity=".13"/>`;
    }).join('') +
    [
      [-318, 196, 0.8],
      [300, 210, 0.95],
      [-420, 120, 0.7],
      [440, 130, 0.7],
    ]
      .map(
        ([x, y, size]) =>
          `<g transform="translate(${x} ${y}) scale(${size})" fill="#fff" fill-opacity=".9"><path d="M-58 24A24 24 0 0 1 -52 -22A32 32 0 0 1 4 -38A27 27 0 0 1 42 -18A22 22 0 0 1 54 24z"/></g>`,
      )
      .join('') +
    '<path d="M-504 430Q-200 350 0 396T504 372V720H-504z" fill="#CFEFA4"/>' +
    tree(-300, 320, 170) +
    tree(316, 316, 180) +
    tree(-440, 330, 170) +
    tree(450, 326, 170) +
    '<path d="M-504 446Q-180 396 0 412T504 410V720H-504z" fill="url(#lawn)"/>' +
    '<path d="M-70 440Q-130 560 -230 720H230Q130 560 70 440z" fill="#F6DDAE"/>' +
    placed(kit('cottage'), 0, 448, 0.8) +
    [
      ['1f33c', -250, 470, 46],
      ['1f337', -216, 500, 44],
      ['1f33b', 244, 466, 52],
      ['1f33c', 286, 500, 44],
      ['1f337', 340, 470, 46],
      ['1f340', -330, 500, 30],
      ['1f33c', -400, 480, 46],
      ['1f337', 430, 500, 46],
    ]
      .map(([code, x, y, size]) => sticker(String(code), Number(x), Number(y), Number(size)))
      .join(''),
  { scale: 1.2, whole: true },
);

/** The lower part of the path to the cottage. */
const way = drawing(
  'way',
  [-400, 0, 800, 200],
  `<linearGradient id="way" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#F9E3B6"/><stop offset="1" stop-color="#EBBE82"/></linearGradient><path d="M-236 0Q-262 100 -330 200H330Q262 100 236 0z" fill="url(#way)"/>${sticker('1f33c', -322, 66, 58)}${sticker('1f337', -368, 140, 58)}${sticker('1f33b', 326, 60, 64)}${sticker('1f340', 364, 146, 38)}`,
  { scale: 1.2, whole: true },
);

const invite: AtlasPlan = {
  frames: {
    cell_bg_reward: kit('card-ready'),
    cell_bg_normal: kit('card'),
    balloons: drawing(
      'balloons',
      [-60, -90, 120, 180],
      `<g fill="none" stroke="#fff" stroke-width="3" stroke-opacity=".8"><path d="M-26 -20Q-20 40 0 84M24 -30Q18 40 0 84M0 0Q4 40 0 84"/></g>${oval(-26, -46, 25, 30, 'coral', 'c2')}${oval(25, -54, 25, 30, 'gold', 'c2')}${oval(0, -18, 24, 29, 'mint', 'c2')}`,
    ),
  },
};

// ---- reminders for players who are not in the game

const reminders: AtlasPlan = {
  frames: {
    done_01: drawing('taken', [-34, -34, 68, 68], placed(kit('check'), 0, 0, 1.7)),
    subscribe: word('提醒我', 26, '#1A5AA0'),
    power: drawing('called-bolt', [-46, -46, 92, 92], placed(kit('bolt'), 0, 0, 2)),
    gift: emoji('1f381', 92),
    box: emoji('1f4e6', 92),
    opens: emoji('1f3aa', 92),
    closes: emoji('23f3', 92),
    version: emoji('2728', 92),
  },
};

// ---- the offer for the unbought tracks of a pass

const remind: AtlasPlan = {
  frames: {
    title_26: word('花园手册', 46, CORAL),
    title_29: word('蝴蝶花园', 46, CORAL),
    title_31: word('厨神手册', 46, CORAL),
    title_33: word('小鱼干手册', 46, CORAL),
    title_36: word('刮刮手册', 46, CORAL),
    title_37: word('气球派对', 46, CORAL),
    title_41: word('工坊手册', 46, CORAL),
    title_53: word('汤圆手册', 46, CORAL),
    title_56: word('灯火手册', 46, CORAL),
    title_58: word('宾果手册', 46, CORAL),
    title_50: word('爱心手册', 46, CORAL),
    title_55: word('贝壳手册', 46, CORAL),
    title_2035: word('小屋日常', 46, CORAL),
    ...cupPassTitles,
    text_02: word('两张卡，都还等着你', 32, PAPER, { face: [INK, INK] }),
    text_03: word('这张卡，还等着你', 32, PAPER, { face: [INK, INK] }),
  },
};

// ---- notices about the progress of daily tasks

const bolt = kit('bolt');
const tones = [
  ['#FFF3C4', '#FFD75E', '#FFE98F', '#E09A21'],
  ['#FFF7DA', '#FFE27A', '#FFF0B0', '#E5A93A'],
  ['#FFE9DA', '#FFC0A0', '#FFD9C4', '#E2895A'],
  ['#E2F3FF', '#A9DBFB', '#CDEBFF', '#4F9FD8'],
  ['#FFE6EE', '#FFB3C7', '#FFD3DF', '#E2789B'],
  ['#F0E5FF', '#D2B6F6', '#E5D3FC', '#9A72D2'],
] as const;
const floating: AtlasPlan = {
  frames: {
    ...Object.fromEntries(
      tones.map(([light, deep, border, lip], i) => [
        `task_bg_${i + 1}`,
        slab(`float-${i + 1}`, { face: [light, deep], border, lip, radius: 28, edge: 4 }),
      ]),
    ),
    icon01: bolt,
    icon02: emoji('2b50', 76),
    icon03: emoji('1f6ce-fe0f', 76),
    icon04: emoji('1f48e', 76),
    icon05: emoji('1fa84', 76),
    icon06: emoji('2728', 76),
    point: emoji('1f361', 64),
    icon07: drawing('two-bolts', [-40, -40, 80, 80], placed(bolt, -14, -4, 0.8) + placed(bolt, 14, 4, 0.8)),
  },
};

// ---- results and rewards of last week's league

const past: AtlasPlan = {
  frames: {
    rank_title02: word('上周巅峰榜', 40, CORAL),
    rank_title03: word('上周地区榜', 40, CORAL),
    head_1: drawing(
      'more-people',
      [-30, -30, 60, 60],
      '<circle r="29" fill="#fff"/><circle r="25" fill="#F3DDBB"/><g fill="#B0683A"><circle cx="-11" r="4"/><circle r="4"/><circle cx="11" r="4"/></g>',
    ),
    plate: slab('honour', {
      face: ['#FFFEF4', '#FFE59A'],
      border: '#FFC23F',
      lip: '#E0821A',
      radius: 36,
      edge: 5,
      depth: 9,
    }),
    open_label: word('打开宝箱', 32, '#24701F'),
    continue_label: word('收下', 32, '#24701F'),
  },
};

// ---- the ranking of a pass

const skin: AtlasPlan = {
  frames: {
    rank_bg01: ground('skin-sky', ['#FFD0DA', '#F193B2']),
    rank_bg02: kit('card'),
    rank_title: word('花园榜', 46, CORAL),
    group_bg: slab('skin-group', {
      face: ['#FFFFFF', '#FFF3DF'],
      border: '#F8DAAE',
      lip: '#E9BC84',
      radius: 24,
      edge: 3,
    }),
    rank_label: kit('tab-off'),
    rank_label03: kit('tab-off'),
    rank_label04: kit('tab-on'),
    icon_flower: emoji('1f3f5-fe0f', 80),
    rank_text01: word('今日', 28, '#7C4330'),
    rank_text02: word('总榜', 28, '#7C4330'),
    rank_text03: word('等级', 28, '#7C4330'),
  },
};

const leaf = drawing('fallen', [-20, -14, 40, 28], path('M-18 3C-12 -12 10 -12 18 0C8 11 -8 12 -18 3z', 'pink', 'c1'));
const wreath = drawing(
  'wreath',
  [-92, -92, 184, 184],
  `<circle r="70" fill="#FFEDD0"/><circle r="70" fill="none" stroke="#F8DAAE" stroke-width="4"/>${Array.from(
    { length: 16 },
    (_, i) =>
      group(
        `rotate(${i * 22.5}) translate(0 -73) rotate(${i % 2 ? 64 : 116})`,
        path('M0 -13C9 -5 9 7 0 13C-9 7 -9 -5 0 -13z', 'leaf', 'c1'),
      ),
  ).join('')}`,
);
const choice: AtlasPlan = {
  frames: {
    ground: ground('choice', ['#FFC8D6', '#E983AC']),
    petal: leaf,
    wreath,
    face: slab('choice-card', {
      face: ['#FFFFFF', '#FFF6E6'],
      border: '#F8DAAE',
      lip: '#E9BC84',
      radius: 38,
      edge: 5,
      depth: 9,
    }),
    chosen: slab('choice-light', {
      face: ['#FFE98F', '#FFC23F'],
      border: '#FFFFFF',
      lip: '#F0A02A',
      radius: 52,
      edge: 5,
    }),
  },
};

export const socialAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-views/mail/textures/mail': mail,
  'remote/-views/notice/textures/notice': notice,
  'remote/-views/invite/textures/invite': invite,
  'remote/-views/subscribe/textures/subscribe': reminders,
  'remote/-passCard/remind/textures': remind,
  'remote/-activity/-mainLineBp/floatingtask/textures/tex': floating,
  'remote/-tabrank/pastrank/textures/past': past,
  'remote/-passCard/-mainPassCard/rank/rankAtlas': skin,
  'remote/-passCard/-mainPassCard/groupSelect/textures/choice': choice,
};

export const socialPictures: { readonly [path: string]: Picture } = {
  'remote/-views/invite/textures/party': party,
  'remote/-views/invite/textures/way': way,
};
