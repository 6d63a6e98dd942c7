// Small scenes for actions outside of the game, such as adding it to the phone's desktop or sharing it with a friend.
import { friend, type Pose } from './cards/friends';
import { fade } from './passes';
import { drawing, group, oval, type Picture, path, rect, sticker } from './pictures';

const INK = '#4A2A3C';
const SKIES = {
  day: ['#8FD6FF', '#E4F8FF'],
  dawn: ['#FFC1CF', '#FFF0E0'],
  dusk: ['#C9B2F5', '#FBE6F6'],
  mint: ['#9FE5D0', '#EFFBE6'],
} as const;

/** A framed picture of a meadow, with `things` in it. The origin is its centre. */
function scene(name: string, sky: keyof typeof SKIES, ...things: readonly string[]): Picture {
  const [first, ground] = fade([...SKIES[sky]]);
  const [second, lawn] = fade(['#B9E97A', '#6CC056']);
  return drawing(
    `present-${name}`,
    [-270, -131, 540, 262],
    `${first}${second}<clipPath id="hole"><rect x="-264" y="-125" width="528" height="250" rx="34"/></clipPath>` +
      '<rect x="-268" y="-129" width="536" height="258" rx="38" fill="#F8DAAE"/>' +
      `<g clip-path="url(#hole)"><rect x="-264" y="-125" width="528" height="250" fill="${ground}"/>` +
      '<g fill="#fff" fill-opacity=".75"><ellipse cx="-176" cy="-70" rx="46" ry="15"/><ellipse cx="-150" cy="-82" rx="27" ry="15"/><ellipse cx="184" cy="-84" rx="42" ry="13"/><ellipse cx="166" cy="-94" rx="24" ry="13"/></g>' +
      `<path d="M-264 74Q-120 30 20 62T264 56V125H-264z" fill="${lawn}"/>${things.join('')}</g>`,
    { scale: 1.5 },
  );
}

/** A character in the grass. */
const visitor = (head: string, x: number, pose: Pose, scale = 0.86) =>
  group(`translate(${x} 126) scale(${scale})`, friend(head, { pose }));

/** A phone. Its screen reaches from -62, -90 to 62, 90. */
const phone = (x: number, angle: number, ...screen: readonly string[]) =>
  group(
    `translate(${x} 4) rotate(${angle})`,
    `<rect x="-70" y="-94" width="152" height="210" rx="28" fill="${INK}" fill-opacity=".16"/>`,
    rect(-74, -102, 148, 204, 28, 'milk', 'c1'),
    '<rect x="-62" y="-90" width="124" height="180" rx="18" fill="#6FB7F2"/>',
    '<path d="M-62 20Q-10 -10 62 12V72Q62 90 44 90H-44Q-62 90 -62 72z" fill="#A9D8FA"/>',
    ...screen,
  );

/** The icon of the game. */
const app = (x: number, y: number, size: number) =>
  group(
    `translate(${x} ${y}) scale(${size / 60})`,
    '<rect x="-33" y="-33" width="66" height="66" rx="19" fill="#fff"/>',
    rect(-30, -30, 60, 60, 17, 'coral', 'c1'),
    sticker('1f3e1', 0, 0, 48),
  );
const others = (...places: readonly (readonly [x: number, y: number, colour: string])[]) =>
  places.map(([x, y, colour]) => rect(x - 13, y - 13, 26, 26, 8, colour, '')).join('');

const flower = (x: number, y: number, size: number, code = '1f33c') => sticker(code, x, y, size);

/** A ticket with a piece of cake, a biscuit and a heart. */
const ticket = group(
  'rotate(-7)',
  `<path d="M-118 -50H118V-16A18 18 0 0 0 118 20V58H-118V20A18 18 0 0 0 -118 -16z" fill="${INK}" fill-opacity=".16" transform="translate(4 10)"/>`,
  path('M-118 -54H118V-20A18 18 0 0 0 118 16V54H-118V16A18 18 0 0 0 -118 -20z', 'coral', 'c2'),
  '<path d="M-98 -38H46V38H-98z" fill="#FFF6E6"/><path d="M66 -42V42" stroke="#fff" stroke-width="5" stroke-dasharray="2 12" stroke-linecap="round"/>',
  sticker('1f370', -54, -2, 62),
  sticker('1f36a', 10, 4, 50),
  sticker('2764-fe0f', 92, 0, 34),
);

/** A speech bubble with an emoji. */
const said = (x: number, y: number, code: string, width = 92) =>
  group(
    `translate(${x} ${y})`,
    `<rect x="${-width / 2}" y="-34" width="${width}" height="64" rx="26" fill="#fff"/><path d="M-10 26L-18 46L12 28z" fill="#fff"/>`,
    sticker(code, 0, -2, 42),
  );

const presents = {
  desktop: scene(
    'desktop',
    'day',
    phone(
      0,
      0,
      others([-38, -64, '#FFE07A'], [0, -64, '#9BDD5E'], [38, -64, '#FFB3C7'], [-38, -26, '#B68BE8']),
      app(14, 6, 74),
    ),
    sticker('1f446', 40, 74, 74),
    flower(-150, 72, 54),
    flower(-196, 92, 40, '1f337'),
    flower(158, 74, 50, '1f33b'),
    flower(206, 92, 38),
  ),
  sidebar: scene(
    'sidebar',
    'dawn',
    phone(
      -20,
      -5,
      '<path d="M-6 -90H44Q62 -90 62 -72V72Q62 90 44 90H-6z" fill="#fff"/>',
      app(28, -46, 46),
      others([28, 4, '#FFE07A'], [28, 44, '#9BDD5E']),
      '<path d="M-46 -66H-20M-46 -50H-20M-46 -34H-20" stroke="#fff" stroke-width="7" stroke-linecap="round"/>',
    ),
    sticker('1f449', -96, -22, 66),
    sticker('1f381', 138, 46, 96),
    flower(-186, 80, 54, '1f337'),
    flower(210, 92, 40),
  ),
  coupon: scene('coupon', 'dusk', ticket, flower(-206, 80, 52), flower(206, 78, 56, '1f337'), flower(168, 98, 36)),
  signs: scene(
    'signs',
    'mint',
    `<rect x="-178" y="-42" width="356" height="92" rx="34" fill="${INK}" fill-opacity=".14"/>`,
    rect(-182, -52, 364, 92, 34, 'milk', 'c1'),
    oval(-132, -6, 34, 34, 'blue', 'c1'),
    sticker('1f98a', -132, -8, 54),
    '<rect x="-82" y="-28" width="92" height="14" rx="7" fill="#E5CDB4"/><rect x="-82" y="-2" width="60" height="12" rx="6" fill="#F0DCCB"/>',
    rect(34, -34, 124, 50, 25, 'coral', 'c1'),
    sticker('1f3e1', 68, -10, 40),
    sticker('2728', 118, -10, 36),
    flower(-190, 88, 48),
    flower(196, 84, 52, '1f33b'),
  ),
  messages: scene(
    'messages',
    'dawn',
    sticker('1f514', 0, -4, 150),
    said(-146, -36, '26a1'),
    said(148, -44, '1f381'),
    flower(-186, 88, 48),
    flower(196, 86, 50, '1f337'),
  ),
  share: scene(
    'share',
    'day',
    visitor('1f98a', -160, 'wave'),
    visitor('1f430', 160, 'hug'),
    '<path d="M-84 -34Q0 -96 84 -34" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round" stroke-dasharray="2 18"/>',
    app(0, -26, 84),
    flower(-34, 88, 40),
    flower(36, 92, 36, '1f337'),
  ),
  group: scene(
    'group',
    'mint',
    visitor('1f431', -160, 'stand'),
    visitor('1f43b', 0, 'stand', 0.9),
    visitor('1f430', 160, 'stand'),
    said(-96, -70, '1f370', 82),
    said(96, -72, '1f4a1', 82),
  ),
};

export type PresentScene = keyof typeof presents;

/** Each scene is stored in its own file, so that a window loads only the scene that it shows. */
export const presentPictures: { readonly [path: string]: Picture } = Object.fromEntries(
  Object.entries(presents).map(([name, picture]) => [`remote/-qqPopUp/textures/${name}`, picture]),
);
