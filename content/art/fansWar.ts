// Pictures of the fan event: the two-coloured stage, light sticks, and a road.
import type { AtlasPlan } from './AtlasPlan';
import { ground, vista } from './passes';
import { drawing, emoji, half, path, rect } from './pictures';
import { fans, scenery } from './scenery';

const HEART = 'M0 22C-34 0 -30 -30 -12 -30C-4 -30 0 -24 0 -20C0 -24 4 -30 12 -30C30 -30 34 0 0 22z';
const lightStick = (name: string, colour: string) =>
  drawing(
    name,
    [-40, -48, 80, 96],
    `<g transform="rotate(14)">${rect(-7, 8, 14, 36, 6, 'milk', 'c1')}${path(HEART, colour, 'c2')}<ellipse cx="-11" cy="-18" rx="6" ry="4" fill="#fff" fill-opacity=".85"/></g>`,
  );

const lamps = (colour: string) =>
  [-250, -90, 90, 250]
    .map(
      (x) => `<path d="M${x - 14} -270L${x - 90} 270H${x + 90}L${x + 14} -270z" fill="${colour}" fill-opacity=".16"/>`,
    )
    .join('');
const side = (name: string, [from, to]: readonly [string, string], outline: string, edge = '') =>
  half(
    name,
    720,
    540,
    `<linearGradient id="side" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><clipPath id="cut"><path d="${outline}"/></clipPath><g clip-path="url(#cut)"><path d="${outline}" fill="url(#side)"/>${lamps('#fff')}</g>${edge}`,
  );

/** The road in perspective. It gets narrower towards the horizon. */
const road = half(
  'fans-road',
  1040,
  1420,
  '<linearGradient id="carpet" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FF8FA6"/><stop offset="1" stop-color="#E8466B"/></linearGradient>' +
    '<path d="M-110 -710H110L516 710H-516z" fill="#FFD98A"/><path d="M-100 -710H100L480 710H-480z" fill="url(#carpet)"/>',
);

export const fansIcon = lightStick('light-stick', 'pink');

export const fansWarAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-fanswar/common/textures/stage': {
    frames: {
      ground: ground('fans', ['#C7A6FF', '#FF9FC0']),
      ...scenery.arena,
      ...fans,
      night: ground('fans-night', ['#5B3F9E', '#C46BB8']),
      vista: vista('fans-night', ['#5B3F9E', '#C46BB8']),
      theirs: side('fans-theirs', ['#6FB9FF', '#3D7BE0'], 'M-360 -270H360V270H-360z'),
      mine: side(
        'fans-mine',
        ['#FF9DBB', '#F0568A'],
        'M-360 -270H350L290 270H-360z',
        '<path d="M350 -270L290 270" stroke="#FFF7E8" stroke-width="10"/>',
      ),
      fan: fansIcon,
      rivals_fan: lightStick('light-stick-blue', 'blue'),
      crown: emoji('1f451', 120),
      mic: emoji('1f3a4', 96),
      trophy: emoji('1f3c6', 96),
      star: emoji('1f31f', 72),
      road,
    },
  },
};
