// Figures of the party pot event: a pot that swings when it is hit and finally breaks, and a small pot for the order
// bar.

import { breathe, fade, ping, settle, squeeze, swarm, sway, twinkle, zoom } from '#content/anim/moves';
import { at, event, joint, length, piece, track } from '#content/anim/skeleton';
import { potParts, rope, stick, sweets, TASSELS } from '#content/art/partyPot';
import { confetti, drawing, flash, glint, glow, inner, ring, star } from '#content/art/pictures';
import { rays } from './effects.mjs';

export const SKINS = ['Pumpkin', 'Bat', 'Ghost', 'GreenGhost', 'Horse'];
/** Height of the upper end of the rope above the centre of the pot. */
const ROPE_TOP = 470;
const night = '#6D56A8';

const sized = (picture, size) =>
  size === 1
    ? picture
    : drawing(
        `${picture.name}-${size}`,
        picture.box.map((side) => side * size),
        `<g transform="scale(${size})">${inner(picture)}</g>`,
      );

/** Returns the pot and its tassels, with the pictures of all skins. All of them hang on one bone, which swings. */
function pot({ size = 1, knot = ROPE_TOP } = {}) {
  const tassels = TASSELS.map((_, i) => `tassel${i + 1}`);
  return {
    parts: [
      joint('swing', { at: [0, knot] }),
      joint('pot', { at: [0, 0], parent: 'swing' }),
      potParts.map(({ tassel }, look) =>
        TASSELS.map(([x, y], i) => ({
          bones: look ? {} : { [tassels[i]]: { at: [x * size, y * size], parent: 'pot' } },
          slots: { [`paper${look}${i}`]: { bone: tassels[i], pic: sized(tassel, size), skin: SKINS[look] } },
        })),
      ),
      potParts.map(({ body }, look) => ({
        bones: {},
        slots: { [`body${look}`]: { bone: 'pot', pic: sized(body, size), skin: SKINS[look] } },
      })),
    ],
    slots: potParts.flatMap((_, look) => [`body${look}`, ...tassels.map((_name, i) => `paper${look}${i}`)]),
    dangle: (degrees, time) => [
      sway('tassel1', degrees, { length: time }),
      at(0.1, sway('tassel2', -degrees, { length: time - 0.1 })),
    ],
  };
}

/** For each hit: the side and height of the stick, and the swing of the pot in degrees. */
const BLOWS = [
  { side: 1, height: 10, swing: 13 },
  { side: -1, height: 30, swing: -12 },
  { side: 1, height: -50, swing: 16 },
  { side: -1, height: -40, swing: -15 },
];
/** Seconds until the stick hits the pot. */
const HIT_TIME = 0.16;

export function partyPot() {
  const { parts, slots, dangle } = pot();
  const crumbs = swarm('crumb', confetti, { count: 9, at: [0, -20], seed: 5 });
  const candies = swarm('candy', sweets.slice(0, 4), { count: 3, at: [0, -90], seed: 12 });
  const feast = swarm('feast', sweets, { count: 22, at: [0, 10], seed: 31 });
  const rain = swarm('rain', confetti, { count: 26, at: [0, 20], seed: 44 });
  const shards = potParts.map((look, i) => {
    const all = swarm(`shard${i}-`, look.shards, { count: 9, at: [0, 10], seed: 17 });
    for (const slot of Object.values(all.slots)) slot.skin = SKINS[i];
    return all;
  });
  const light = rays({ at: [0, 10], size: 1.5, alpha: 0 });
  const spark = swarm('spark', [star(30), glint, flash], { count: 6, seed: 9 });
  const blow = ({ side, height, swing }) => {
    const there = spark.names.flatMap((name) => [track(name, 'x', [0, side * 112]), track(name, 'y', [0, height])]);
    return [
      // The stick appears at the side, swings at the pot, and disappears.
      track('stick', 'alpha', [0, 0], [0.03, 1], [HIT_TIME + 0.1, 1], [HIT_TIME + 0.24, 0]),
      track('stick', 'x', [0, side * 290], [HIT_TIME, side * 250]),
      track('stick', 'y', [0, height - 190], [HIT_TIME, height - 120], [HIT_TIME + 0.24, height - 170]),
      track(
        'stick',
        'rotate',
        [0, side * -46],
        [HIT_TIME, side * 52, 'quadIn'],
        [HIT_TIME + 0.24, side * -10, 'quadOut'],
      ),
      event(HIT_TIME, 'Hit'),
      at(HIT_TIME, settle('swing', swing, 1.1)),
      at(HIT_TIME, squeeze('pot', [0.05, 0.88, 1.08], [0.16, 1.06, 0.95], [0.3, 1, 1])),
      at(HIT_TIME, settle('tassel1', side * 38, 0.9), settle('tassel2', side * 38, 1)),
      there,
      at(HIT_TIME, spark.burst({ radius: [40, 90], time: 0.4, size: [0.8, 1.3] })),
      at(HIT_TIME, ping('flash', { from: 0.3, to: 1.5, time: 0.26 })),
      track('flash', 'x', [0, side * 112]),
      track('flash', 'y', [0, height]),
      at(HIT_TIME, crumbs.burst({ radius: [90, 190], time: 0.8, fall: 190, size: [0.9, 1.4] })),
      at(
        HIT_TIME + 0.04,
        candies.burst({ radius: [60, 150], time: 0.9, fall: 330, arc: [200, 340], size: [0.8, 1.1] }),
      ),
      length(HIT_TIME + 1.1),
    ];
  };
  return {
    paper: night,
    hero: 'Idle',
    skin: SKINS[0],
    view: [-340, -420, 340, 430],
    parts: [
      light,
      piece('glow', glow(), { at: [0, 10], alpha: 0, scale: 3.4 }),
      { bones: {}, slots: { rope: { bone: 'swing', pic: rope, place: [0, ROPE_TOP] } } },
      parts,
      shards,
      crumbs,
      candies,
      piece('flash', ring, { alpha: 0 }),
      piece('stick', stick, { alpha: 0 }),
      spark,
      feast,
      rain,
    ],
    chains: ['Idle*', 'Hit1 > Idle*', 'Hit2 > Idle*', 'Hit3 > Idle*', 'Hit4 > Idle*', 'Explode'],
    events: { Hit1: ['Hit'], Hit2: ['Hit'], Hit3: ['Hit'], Hit4: ['Hit'], Explode: ['Play'] },
    animations: {
      Idle: [sway('swing', 1.6, { length: 2.4 }), breathe('pot', { by: 0.012 }), dangle(7, 2.4), length(2.4)],
      ...Object.fromEntries(BLOWS.map((each, i) => [`Hit${i + 1}`, blow(each)])),
      Explode: [
        // The pot grows and shakes before it breaks.
        zoom('pot', [0, 1], [0.5, 1.12, 'quadIn'], [0.62, 0.92, 'quadOut'], [0.7, 1.3, 'quadIn']),
        track(
          'swing',
          'rotate',
          ...Array.from({ length: 12 }, (_, i) => [i * 0.06, i && i < 11 ? (i % 2 ? 2.4 : -2.4) : 0]),
        ),
        fade('glow', 0, 1, 0.6),
        zoom('glow', [0, 0.4], [0.7, 1, 'quadIn'], [0.8, 1.4, 'quadOut'], [2.2, 1]),
        event(0.7, 'Play'),
        slots.map((slot) => track(slot, 'alpha', [0, 1], [0.7, 1], [0.72, 0])),
        at(0.7, fade(light.names, 0, 1, 0.12)),
        at(0.7, light.turn(1.7)),
        shards.map((each) =>
          at(0.7, each.burst({ radius: [190, 330], time: 1, fall: 420, size: [0.8, 1.2], turn: 300 })),
        ),
        at(
          0.7,
          feast.burst({
            radius: [120, 330],
            time: 1.7,
            fall: 460,
            arc: [0, 360],
            size: [0.9, 1.5],
            turn: 260,
            late: 0.25,
          }),
        ),
        at(0.7, rain.burst({ radius: [150, 400], time: 1.9, fall: 360, size: [1, 1.7], turn: 400, late: 0.3 })),
        at(2, fade('glow', 1, 0, 0.5)),
        at(2, fade(light.names, 1, 0, 0.5)),
        length(2.6),
      ],
    },
  };
}

/**
 * The small pot in the order bar. "IdlePlus" plays when the player has got a new stick to hit the pot. "IdleMax" swings
 * more than "Idle".
 */
export function smallPot() {
  const { parts, dangle } = pot({ size: 0.3, knot: 60 });
  const spark = swarm('spark', [glint, flash], { count: 6, seed: 3 });
  return {
    view: [-60, -60, 60, 80],
    skin: SKINS[0],
    parts: [
      parts,
      piece('glint1', glint, { at: [-34, 30], alpha: 0 }),
      piece('glint2', flash, { at: [36, 12], alpha: 0 }),
      spark,
    ],
    chains: ['Idle*', 'IdlePlus > Idle*', 'IdleMax*'],
    animations: {
      Idle: [sway('swing', 3, { length: 2.4 }), dangle(8, 2.4), length(2.4)],
      IdlePlus: [
        squeeze('pot', [0.1, 1.16, 0.86], [0.24, 0.94, 1.1], [0.4, 1, 1]),
        settle('swing', 9, 0.9),
        spark.burst({ radius: [30, 56], time: 0.5, size: [0.7, 1.1] }),
        length(0.95),
      ],
      IdleMax: [
        settle('swing', 14, 1.1),
        at(1.2, settle('swing', -11, 1.1)),
        dangle(20, 2.4),
        twinkle('glint1', { from: 0.2, length: 0.8 }),
        twinkle('glint2', { from: 1.3, length: 0.8 }),
        length(2.4),
      ],
    },
  };
}
