// Backgrounds of card scenes, such as a beach. Some also have objects in front of the characters. Positions are in
// pixels of the card picture: x from -91 to 91, y from -204 (upper edge) to 0 (lower edge).
import { sticker } from '../pictures';
import { box, disc, dot, faded, hills, mix, type Random, shine, spark, times, waves } from './drawn';
import type { Light } from './light';

export interface Place {
  readonly back: string;
  /** SVG code of objects in front of the characters. */
  readonly front?: string;
  /** True for places without a sky. */
  readonly inside?: boolean;
}

type Draw = (light: Light, random: Random) => Place;

/** Draws several parts through one filter, because filters are slow to render. */
const through = (filter: string, ...parts: readonly string[]) => `<g filter="url(#${filter})">${parts.join('')}</g>`;
const standing = (code: string, x: number, foot: number, size: number) => sticker(code, x, foot - size * 0.47, size);
/** An emoji in the background. */
const far = (code: string, x: number, foot: number, size: number, filter = 'far') =>
  through(filter, standing(code, x, foot, size));
const between = (random: Random, from: number, to: number) => from + random() * (to - from);

const sea = ({ haze, orb, dark, sky }: Light, random: Random, top = -104, bottom = -48) =>
  faded(
    `M-92 ${top}H92V${bottom}H-92z`,
    dark
      ? [mix('#2C4E9E', haze, 0.5), '#2A5AA8', '#3F86BE']
      : [mix('#2FA8DE', haze, 0.6), mix('#35B4E2', sky[1], 0.22), '#5FD6D8'],
  ) +
  times(26, () => {
    const y = between(random, top + 3, bottom - 4);
    const near = (y - top) / (bottom - top);
    const x = orb && random() > 0.35 ? orb.at[0] + between(random, -10, 10) * (1 + near * 3) : between(random, -90, 90);
    return disc(x, y, 3 + near * 8, 0.6 + near * 0.9, '#FFFFFF', `fill-opacity="${0.35 + random() * 0.45}"`);
  });

const sand = (random: Random, top = -54) =>
  `<path d="${waves(top - 4, 3.5, 74, 20)}" fill="#FFFFFF" fill-opacity=".55"/><path d="${waves(top, 3.5, 74)}" fill="#FFFFFF"/>` +
  faded(waves(top + 4, 3, 74, 4), ['#F6D9A2', '#FFEBBE', '#F3C884']) +
  times(16, () => {
    const y = between(random, top + 14, -4);
    return disc(between(random, -90, 90), y, between(random, 5, 13), 1.1, '#D99C5C', 'fill-opacity=".28"');
  });

const planks = (colours: readonly [string, string], top = -58) =>
  faded(`M-92 ${top}H92V2H-92z`, colours) +
  times(9, (i) => {
    const x = (i - 4) * 11;
    return `<path d="M${x} ${top}L${x * 3.1} 2" stroke="#5E2F2A" stroke-opacity=".32" stroke-width="1.6"/>`;
  }) +
  `<path d="M-92 ${top + 1.2}H92" stroke="#FFFFFF" stroke-opacity=".4" stroke-width="2.4"/>`;

/** A string of lights. */
const bulbs = (y: number, sag: number, { dark }: Light, colours: readonly string[], size = 3.4) =>
  `<path d="M-96 ${y}Q0 ${y + sag * 2} 96 ${y}" fill="none" stroke="#4A2A3C" stroke-opacity=".6" stroke-width="1.3"/>` +
  times(9, (i) => {
    const x = -84 + i * 21;
    const low = y + sag * (1 - (x / 96) ** 2) + size;
    const colour = colours[i % colours.length] ?? '#FFE79A';
    return (
      (dark ? shine(x, low, size * 4.6, colour, 0.75) : '') +
      dot(x, low, size, mix(colour, '#FFFFFF', dark ? 0.45 : 0.1))
    );
  });

const lantern = (x: number, y: number, size: number, colour = '#FF5A4E') =>
  `<g transform="translate(${x} ${y}) scale(${size})"><path d="M0 -22V-12" stroke="#4A2A3C" stroke-width="1.4"/><ellipse rx="13" ry="11" fill="${colour}"/><ellipse rx="6" ry="11" fill="#FFE08A" fill-opacity=".55"/><rect x="-6" y="-13.500" width="12" height="4" rx="1.500" fill="#FFC84A"/><rect x="-6" y="9.500" width="12" height="4" rx="1.500" fill="#FFC84A"/><path d="M0 13V21" stroke="#FFC84A" stroke-width="2.500"/></g>${shine(x, y, 34 * size, '#FFB061', 0.55)}`;

/** A striped awning along the upper edge. */
const awning = (colours: readonly [string, string], top = -206, height = 34) => {
  const wide = 23;
  return `<g filter="url(#drop)">${times(8, (i) => {
    const x = -92 + i * wide;
    return faded(`M${x} ${top}h${wide}v${height}a${wide / 2} 9 0 0 1 -${wide} 0z`, [
      mix(colours[i % 2] ?? '#FFFFFF', '#4A2A3C', 0.14),
      colours[i % 2] ?? '#FFFFFF',
    ]);
  })}</g>`;
};

/** A counter that hides the feet of the characters behind it. */
const counter = (colours: readonly [string, string], top = -50) =>
  `<g filter="url(#drop)">${faded(`M-92 ${top}H92V2H-92z`, colours)}${faded(`M-92 ${top - 7}H92V${top + 4}H-92z`, [mix(colours[0], '#FFFFFF', 0.55), mix(colours[0], '#FFFFFF', 0.15)])}</g>${times(5, (i) => box(-74 + i * 37, top + 12, 1.6, 60, '#5E2F2A', 'fill-opacity=".2"'))}`;

/** The counter and the awning of a stall, in random colours. */
const stallFront = (random: Random) => {
  const [cloth = '#FF6F61', wood = '#F08A5C'] =
    [
      ['#FF6F61', '#F0A05C'],
      ['#5DBFA9', '#E2A46C'],
      ['#FFB128', '#D98E5C'],
      ['#8C7BE0', '#E29A74'],
    ][Math.floor(random() * 4)] ?? [];
  const scallops = times(
    8,
    (i) => `<path d="M${-92 + i * 23} -42h23v15a11.500 8 0 0 1 -23 0z" fill="${i % 2 ? '#FFF7E8' : cloth}"/>`,
  );
  return `${counter([wood, mix(wood, '#6E3C3A', 0.6)])}<g filter="url(#drop)">${scallops}</g>${dot(0, -17, 10, '#FFF7E8')}${spark(0, -17, 7.5, cloth)}${awning([cloth, '#FFF7E8'])}`;
};

const trees = (code: string, random: Random, count: number, foot: number, size: number) =>
  through(
    'far',
    times(count, (i) => {
      const x = -88 + (i * 176) / (count - 1 || 1) + between(random, -8, 8);
      return standing(code, x, foot + between(random, -3, 4), size * between(random, 0.75, 1.2));
    }),
  );

const snowGround = (random: Random, top = -60) =>
  faded(hills(top - 6, 12, random, 2), ['#DCEBFB', '#B9D3F0']) +
  faded(hills(top + 6, 10, random, 2), ['#FFFFFF', '#E6F1FD', '#C3DAF3']) +
  times(9, () => spark(between(random, -86, 86), between(random, top + 16, -5), between(random, 1.5, 3), '#FFFFFF'));

const wall = (colours: readonly [string, string], floor: readonly [string, string], top = -62) =>
  faded(`M-92 -206H92V${top}H-92z`, [mix(colours[0], '#FFFFFF', 0.12), colours[1]]) +
  times(9, (i) => box(-88 + i * 22, -206, 9, 206 + top, '#FFFFFF', 'fill-opacity=".16"')) +
  faded(`M-92 ${top - 22}H92V${top}H-92z`, ['#FFFFFF', '#FBEEDF']) +
  box(-92, top - 24, 184, 3, '#FFFFFF') +
  planks(floor, top);

const window = (x: number, y: number, width: number, height: number, { sky, dark }: Light) =>
  `<g filter="url(#drop)">${box(x - width / 2 - 5, y - 5, width + 10, height + 10, '#FFFFFF', 'rx="7"')}</g>${faded(
    `M${x - width / 2} ${y}h${width}v${height}h${-width}z`,
    sky,
  )}${dark ? times(5, (i) => spark(x - width / 2 + 8 + i * (width / 5), y + 8 + ((i * 13) % 22), 2.4, '#FFF6D8')) : ''}${box(x - 1.5, y, 3, height, '#FFFFFF')}${box(x - width / 2, y + height * 0.45, width, 3, '#FFFFFF')}`;

const shafts = (...all: readonly (readonly [x: number, strength: number])[]) =>
  through(
    'soft',
    ...all.map(
      ([x, strength]) => `<path d="M${x} -206l26 0L${x + 74} 2H${x - 8}z" fill="#FFFFFF" fill-opacity="${strength}"/>`,
    ),
  );

const farStall = (x: number, random: Random) => {
  const colour = ['#FF6F61', '#5DBFA9', '#FFB128', '#8C7BE0'][Math.floor(random() * 4)] ?? '#FF6F61';
  const roof = times(
    5,
    (i) => `<path d="M${x - 17 + i * 7} -96h7v10a3.500 3 0 0 1 -7 0z" fill="${i % 2 ? '#FFF7E8' : colour}"/>`,
  );
  return `${box(x - 15, -88, 31, 26, '#5A2F52')}${shine(x, -76, 24, '#FFC46B', 0.95)}${box(x - 17, -70, 35, 12, mix(colour, '#6E3C3A', 0.5), 'rx="2"')}${roof}`;
};

const houses = ['1f3e0', '1f3e1', '1f3e2'];

export const places = {
  beach: (light, random) => ({
    back: sea(light, random) + far('1f334', -78, -46, 66, 'dim') + sand(random),
  }),
  /** The open sea, with waves in front of the characters. */
  sea: (light, random) => ({
    back: sea(light, random, -112, 0),
    front:
      faded(waves(-34, 4.5, 62, 12), ['#6FE0DE@.88', '#2FA8DE@.94']) +
      `<path d="${waves(-34, 4.5, 62, 12)}" fill="none" stroke="#FFFFFF" stroke-width="2.4" stroke-opacity=".85"/>` +
      faded(waves(-14, 5, 80, 40), ['#3FC4DC@.9', '#1D86C8']) +
      `<path d="${waves(-14, 5, 80, 40)}" fill="none" stroke="#FFFFFF" stroke-width="2" stroke-opacity=".5"/>`,
  }),
  under: (_light, random) => ({
    inside: true,
    back:
      faded('M-92 -206H92V2H-92z', ['#8FF0EC', '#2FB6DF', '#1C63B8', '#173A8C']) +
      shafts([-70, 0.2], [-20, 0.16], [34, 0.2]) +
      `<path d="${hills(-46, 22, random)}" fill="#1A4C9C" fill-opacity=".75"/>` +
      far('1fab8', -74, -26, 52, 'deep') +
      far('1fab8', 72, -22, 42, 'deep') +
      faded(hills(-24, 10, random), ['#E9D2A8', '#A98FB8']) +
      times(14, () => {
        const size = between(random, 1.5, 5);
        return dot(
          between(random, -86, 86),
          between(random, -196, -30),
          size,
          '#FFFFFF',
          'fill-opacity=".22" stroke="#fff" stroke-opacity=".8" stroke-width=".9"',
        );
      }),
  }),
  pier: (light, random) => ({
    back: sea(light, random, -104, -50) + planks(['#E9AC6C', '#A5654A'], -58),
  }),
  street: (light, random) => ({
    back:
      through(
        'far',
        times(7, (i) =>
          standing(houses[Math.floor(random() * 3)] ?? '1f3e0', -84 + i * 28, -58, between(random, 46, 66)),
        ),
      ) +
      (light.dark ? times(4, (i) => farStall(-70 + i * 46, random)) : '') +
      faded('M-92 -62H92V2H-92z', ['#B08AA8', '#7E6088', '#5E4674']) +
      times(24, (i) => {
        const row = Math.floor(i / 6);
        const y = -54 + row * 14;
        return disc(
          -84 + (i % 6) * 32 + (row % 2) * 16,
          y,
          12 + row * 2,
          4 + row * 0.8,
          '#FFFFFF',
          'fill-opacity=".14"',
        );
      }) +
      bulbs(-176, 16, light, ['#FFD36B', '#FF8C7A', '#8FE3FF', '#FFB0D8']),
  }),
  /** A stall with an awning and a counter. Characters stand behind the counter. */
  stall: (light, random) => ({
    back:
      (light.dark
        ? times(14, () =>
            shine(
              between(random, -90, 90),
              between(random, -150, -70),
              between(random, 9, 20),
              ['#FFB45E', '#FF7A8A', '#8FB8FF'][Math.floor(random() * 3)] ?? '#FFB45E',
              0.55,
            ),
          )
        : '') + bulbs(-160, 9, light, ['#FFE79A']),
    front: stallFront(random),
  }),
  river: (light, random) => ({
    back:
      trees('1f333', random, 6, -92, 44) +
      times(6, (i) => lantern(-80 + i * 32, -108 + (i % 2) * 5, 0.32)) +
      sea(light, random, -92, 2) +
      times(12, () =>
        disc(
          between(random, -86, 86),
          between(random, -84, -6),
          between(random, 6, 18),
          1.6,
          '#FFC27A',
          'fill-opacity=".5"',
        ),
      ),
  }),
  roof: (light, random) => ({
    back:
      times(8, (i) => {
        const height = between(random, 30, 74);
        const x = -94 + i * 24;
        return (
          box(x, -52 - height, 23, height + 20, mix(light.haze, '#2A1F5A', 0.4), 'rx="3"') +
          times(6, (k) =>
            random() > 0.4
              ? box(
                  x + 4 + (k % 2) * 9,
                  -46 - height + Math.floor(k / 2) * 12,
                  5,
                  6,
                  light.dark ? '#FFD98A' : '#FFFFFF',
                  'rx="1"',
                )
              : '',
          )
        );
      }) +
      times(5, (row) =>
        times(13, (i) => {
          const x = -98 + i * 16 + (row % 2) * 8;
          return faded(
            `M${x} ${-56 + row * 12}h16v12a8 6 0 0 1 -16 0z`,
            ['#5E3C84', '#B06A9C', '#D98AA4'],
            'stroke="#4A2A6C" stroke-opacity=".45" stroke-width="1"',
          );
        }),
      ),
  }),
  snow: (light, random) => ({
    back:
      `<path d="${hills(-118, 46, random)}" fill="${mix(light.haze, '#7FA6D8', 0.45)}"/>` +
      `<path d="${hills(-96, 26, random)}" fill="${mix(light.haze, '#A9C6EA', 0.5)}"/>` +
      trees('1f332', random, 7, -66, 50) +
      snowGround(random),
  }),
  peak: (light, random) => ({
    back:
      far('1f3d4-fe0f', -44, -66, 120) +
      far('26f0-fe0f', 52, -62, 92) +
      trees('1f332', random, 6, -50, 34) +
      `<g fill="${light.haze}" fill-opacity=".6" filter="url(#soft)">${disc(-30, -62, 70, 9, light.haze)}${disc(56, -70, 50, 7, light.haze)}</g>` +
      snowGround(random, -48),
  }),
  lake: (_light, random) => ({
    back:
      trees('1f332', random, 8, -92, 46) +
      faded('M-92 -96H92V2H-92z', ['#D8F1FB', '#9FD3F0', '#6FB0E2']) +
      times(
        10,
        () =>
          `<path d="M${between(random, -90, 60)} ${between(random, -88, -6)}l${between(random, 16, 44)} ${between(random, -7, 7)}" stroke="#FFFFFF" stroke-opacity=".7" stroke-width="1.4"/>`,
      ) +
      faded(`M-92 -100Q-40 -92 0 -97T92 -96V-90Q40 -88 0 -90T-92 -90z`, ['#FFFFFF', '#DCEBFB']),
  }),
  spring: (_light, random) => ({
    back:
      trees('1f332', random, 6, -92, 58) +
      faded(hills(-96, 14, random), ['#FFFFFF', '#CFE2F6']) +
      faded('M-92 -70Q0 -92 92 -70V2H-92z', ['#A8ECE6', '#55BCD0', '#2E8FB8']) +
      through(
        'c1',
        times(9, (i) => disc(-88 + i * 22, -74 - 8 * Math.cos((i - 4) / 3), 14, 8, i % 2 ? '#B7A4B4' : '#9C8AA6')),
      ),
    front:
      faded(waves(-30, 2.5, 70, 12), ['#8FE3E2@.85', '#3AA2C4@.95']) +
      `<path d="${waves(-30, 2.5, 70, 12)}" fill="none" stroke="#FFFFFF" stroke-width="2" stroke-opacity=".7"/>` +
      through(
        'soft',
        times(
          6,
          (i) =>
            `<path d="M${-78 + i * 31} ${between(random, -60, -40)}q-11 -18 0 -34t0 -36" fill="none" stroke="#FFFFFF" stroke-width="9" stroke-linecap="round" stroke-opacity=".3"/>`,
        ),
      ),
  }),
  cabin: (light, random) => ({
    inside: true,
    back:
      times(9, (i) => faded(`M-92 ${-206 + i * 17}H92v17H-92z`, ['#D08A55', '#A9633F'])) +
      window(-34, -176, 62, 62, { ...light, sky: ['#2E4A8C', '#7F9AD0', '#DCEBFB'] }) +
      times(9, () => dot(between(random, -62, -6), between(random, -172, -118), 1.4, '#FFFFFF')) +
      planks(['#C07A4C', '#7C4330'], -58) +
      shine(60, -60, 120, '#FFB45E', 0.5),
  }),
  garden: (_light, random) => ({
    back:
      `<path d="${hills(-104, 22, random)}" fill="#9BDD8A"/>` +
      trees('1f333', random, 5, -78, 54) +
      through(
        'c1',
        times(12, (i) => box(-90 + i * 16, -92, 9, 36, '#FFFDF6', 'rx="4"')),
      ) +
      box(-92, -80, 184, 5, '#FFF3DE') +
      faded(hills(-62, 8, random), ['#B5E86E', '#7CCB58', '#4FB04A']) +
      times(16, (i) =>
        dot(
          between(random, -88, 88),
          between(random, -50, -4),
          2.3,
          ['#FFFFFF', '#FFD84A', '#FF9CC0'][i % 3] ?? '#FFFFFF',
        ),
      ),
  }),
  meadow: (_light, random) => ({
    back:
      `<path d="${hills(-112, 30, random)}" fill="#A9E2B0"/><path d="${hills(-90, 22, random)}" fill="#86D07A"/>` +
      trees('1f333', random, 4, -74, 34) +
      faded(hills(-66, 12, random), ['#C2EE7A', '#7CCB58', '#4FA846']) +
      times(18, (i) =>
        dot(
          between(random, -88, 88),
          between(random, -52, -4),
          2.2,
          ['#FFFFFF', '#FFD84A', '#FF8C7A'][i % 3] ?? '#FFFFFF',
        ),
      ),
  }),
  sky: (light, random) => ({
    back: through(
      'soft',
      times(5, () =>
        disc(
          between(random, -80, 80),
          between(random, -170, -40),
          between(random, 26, 50),
          between(random, 5, 10),
          '#FFFFFF',
          `fill-opacity="${light.dark ? 0.16 : 0.5}"`,
        ),
      ),
    ),
  }),
  room: (light) => ({
    inside: true,
    back: wall(['#FFC9A0', '#FFE9CC'], ['#E2A46C', '#B97448']) + window(44, -178, 56, 66, light),
  }),
  kitchen: (light) => ({
    inside: true,
    back:
      faded('M-92 -206H92V2H-92z', ['#BFE9DA', '#E4F8F0']) +
      times(40, (i) =>
        box(-91 + (i % 8) * 23, -130 + Math.floor(i / 8) * 17, 21.5, 15.5, '#FFFFFF', 'rx="3" fill-opacity=".5"'),
      ) +
      window(-40, -188, 58, 48, light) +
      box(14, -152, 72, 6, '#C98A5C', 'rx="3"') +
      through('dim', ...['1fad9', '1f9c2', '1f36f', '1fab4'].map((code, i) => standing(code, 24 + i * 17, -151, 16))),
    front: counter(['#7FDCC4', '#2F8C7C'], -44),
  }),
  lilac: (light) => ({
    inside: true,
    back: wall(['#CDB8F2', '#F0E6FF'], ['#D9A07A', '#A5654A']) + window(-44, -178, 56, 66, light),
  }),
  study: (light, random) => ({
    inside: true,
    back:
      wall(['#F4D37C', '#FFF0C4'], ['#C98A5C', '#8C5238']) +
      times(
        3,
        (row) =>
          box(-88, -146 + row * 32 - 40, 100, 30, '#8C5238') +
          times(11, (i) => {
            const height = between(random, 17, 26);
            return box(
              -84 + i * 8.6,
              -116 + row * 32 - 40 - height,
              7,
              height,
              ['#FF8C7A', '#5DBFA9', '#FFC84A', '#7CB8F0', '#B68BE8'][Math.floor(random() * 5)] ?? '#FF8C7A',
              'rx="1.500"',
            );
          }),
      ) +
      window(54, -182, 50, 60, light),
  }),
  /** A table seen from nearby, with the room behind it out of focus. */
  table: (light, random) => ({
    inside: true,
    back:
      faded('M-92 -206H92V-60H-92z', [
        mix(light.sky[0], '#FFE3C4', 0.35),
        light.sky[1],
        mix(light.sky[2], '#C98A5C', 0.2),
      ]) +
      `<g filter="url(#near)">${window(-36, -190, 74, 84, light)}${sticker('1fab4', 58, -112, 78)}</g>` +
      times(9, () =>
        dot(
          between(random, -90, 90),
          between(random, -196, -84),
          between(random, 7, 19),
          ['#FFFFFF', '#FFE7B0', light.rim][Math.floor(random() * 3)] ?? '#FFFFFF',
          'fill-opacity=".28"',
        ),
      ) +
      planks(['#F0BC82', '#B9784C'], -78) +
      `<g filter="url(#drop)">${faded('M-58 -62Q0 -74 58 -62L80 -10Q0 8 -80 -10z', ['#FFFFFF', '#F3E2D2'])}</g>` +
      times(
        9,
        (i) =>
          `<path d="M${-46 + i * 11.5} -67L${-64 + i * 16} -5" stroke="#FF9C88" stroke-opacity=".35" stroke-width="4"/>`,
      ),
  }),
  stage: (light) => ({
    inside: true,
    back:
      faded('M-92 -206H92V2H-92z', [mix(light.sky[0], '#4A1F5E', 0.5), light.sky[1]]) +
      shafts([-60, 0.25]) +
      `<g transform="scale(-1 1)">${shafts([-60, 0.25])}</g>` +
      planks(['#D98E5C', '#8C4A3A'], -52),
    front: `<g filter="url(#drop)">${faded('M-92 -206H-62Q-58 -110 -84 -20L-92 2z', ['#B8324E', '#E8566A'])}${faded('M92 -206H62Q58 -110 84 -20L92 2z', ['#B8324E', '#E8566A'])}</g>${awning(['#E8566A', '#D0425C'], -206, 16)}`,
  }),
} satisfies { readonly [name: string]: Draw };

export type PlaceName = keyof typeof places;
export { bulbs, lantern };
