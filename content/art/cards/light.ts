// Times of day and weather in card scenes, with their colours.

export interface Light {
  /** Colours of the sky, from top to bottom. */
  readonly sky: readonly [string, string, string];
  /** Colour into which distant objects fade. */
  readonly haze: string;
  /** Factors that tint the scene: red, green, blue. */
  readonly grade: readonly [number, number, number];
  /** Colour of edges that face the light. `shade` is the colour of the opposite edges. */
  readonly rim: string;
  readonly shade: string;
  /** The sun or moon: position, size and colour. */
  readonly orb?: { readonly at: readonly [number, number]; readonly size: number; readonly colour: string };
  readonly stars?: boolean;
  /** True if there are northern lights. */
  readonly curtain?: boolean;
  /** True if it is dark outside, so that lamps are on. */
  readonly dark?: boolean;
}

export const lights = {
  morning: {
    sky: ['#7CC8F2', '#FFD9C2', '#FFF0CF'],
    haze: '#FFE0C4',
    grade: [1.03, 0.97, 0.93],
    rim: '#FFF3D0',
    shade: '#8A4A7A',
    orb: { at: [52, 128], size: 15, colour: '#FFF6D2' },
  },
  noon: {
    sky: ['#2FA4F0', '#7FD2FB', '#E2F8FF'],
    haze: '#CFEFFF',
    grade: [1.02, 1.02, 1],
    rim: '#FFFFFF',
    shade: '#3B4FA0',
    orb: { at: [-60, 176], size: 15, colour: '#FFF7C8' },
  },
  golden: {
    sky: ['#FF9A6B', '#FFC27A', '#FFE9A8'],
    haze: '#FFD091',
    grade: [1.04, 0.94, 0.8],
    rim: '#FFE58F',
    shade: '#9A3A62',
    orb: { at: [40, 112], size: 24, colour: '#FFF3B8' },
  },
  dusk: {
    sky: ['#5B4FB8', '#D977B5', '#FFB98F'],
    haze: '#E79BB8',
    grade: [0.95, 0.82, 0.98],
    rim: '#FFC7A8',
    shade: '#3E2A7A',
    orb: { at: [-38, 110], size: 20, colour: '#FFE2B0' },
  },
  night: {
    sky: ['#141B52', '#2E3A8C', '#6A62B8'],
    haze: '#4A4C9C',
    grade: [0.8, 0.82, 1.04],
    rim: '#BFD0FF',
    shade: '#12143E',
    orb: { at: [50, 170], size: 15, colour: '#FFF6D8' },
    stars: true,
    dark: true,
  },
  lamps: {
    sky: ['#1B1447', '#46266E', '#A2486F'],
    haze: '#6B356F',
    grade: [0.98, 0.83, 0.84],
    rim: '#FFD58A',
    shade: '#2A0F45',
    stars: true,
    dark: true,
  },
  aurora: {
    sky: ['#0E1A4A', '#1F5C7E', '#5FBFA8'],
    haze: '#3F8894',
    grade: [0.8, 0.94, 1],
    rim: '#B6FFE4',
    shade: '#10204E',
    curtain: true,
    stars: true,
    dark: true,
  },
  snowy: {
    sky: ['#8FB4DA', '#C4DBF0', '#F1F8FF'],
    haze: '#DCEBF8',
    grade: [0.97, 0.99, 1.04],
    rim: '#FFFFFF',
    shade: '#4A5AA0',
  },
  rain: {
    sky: ['#5B7590', '#8FA9BD', '#C9D8DE'],
    haze: '#A9BDC9',
    grade: [0.88, 0.94, 1],
    rim: '#E8F4FF',
    shade: '#33446E',
  },
  lamp: {
    sky: ['#5A2F52', '#A85A5A', '#FFC58A'],
    haze: '#C77A62',
    grade: [1.02, 0.9, 0.78],
    rim: '#FFE2A0',
    shade: '#5A2250',
    dark: true,
  },
} satisfies { readonly [name: string]: Light };

export type Hour = keyof typeof lights;
