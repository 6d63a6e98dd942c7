// Figures of the cups, by asset path: trophies, the title and effects for a won trophy, and icons of entrances.

import { bob, fade, land, settle, squeeze, swarm, twinkle } from '#content/anim/moves';
import { at, event, length, piece } from '#content/anim/skeleton';
import { cups } from '#content/art/cups';
import { emoji, glint, star } from '#content/art/pictures';
import { rays } from './recipes/effects.mjs';
import { banner, fireworks } from './recipes/party.mjs';
import { calling } from './recipes/savings.mjs';

const ENTRANCES = 'remote/-activity/entrybuttons-j/spine';
const LOOP_SECONDS = 2.4;

/**
 * A trophy. In "an1" it falls into view, in "an2" it floats, in "an3" it is squeezed for a moment. The origin is its
 * foot.
 */
function trophy(picture) {
  const glints = [
    [-66, 150],
    [58, 96],
    [10, 214],
  ].map((place, i) => ({ name: `glint${i + 1}`, place, from: i * 0.7 }));
  const sparks = swarm('spark', [glint, star(30), star(22)], { count: 14, at: [0, 130], seed: 17 });
  return {
    view: [-190, -330, 190, 60],
    parts: [
      sparks,
      piece('trophy', picture),
      glints.map(({ name, place }) => piece(name, glint, { at: place, alpha: 0 })),
    ],
    chains: ['an1 > an2*', 'an3 > an2*'],
    animations: {
      an1: [
        fade('trophy', 0, 1, 0.12),
        land('trophy', { height: 760, time: 0.42 }),
        at(0.44, sparks.burst({ radius: [150, 290], time: 0.9, fall: 90, size: [1, 1.7], turn: 220 })),
        at(0.5, settle('trophy', 7, 0.8)),
        length(1.5),
      ],
      an2: [
        bob('trophy', 6, { length: LOOP_SECONDS }),
        glints.map(({ name, from }) => twinkle(name, { from, length: 0.9, size: 1.3 })),
        length(LOOP_SECONDS),
      ],
      an3: [
        squeeze('trophy', [0.08, 1.16, 0.82], [0.2, 0.94, 1.1], [0.34, 1, 1]),
        at(0.04, sparks.burst({ radius: [90, 170], time: 0.7, size: [0.7, 1.1] })),
        length(0.9),
      ],
    },
  };
}

/** The title for a won trophy. It sends the event "Trigger" when its letters are visible, to start the fireworks. */
function title() {
  const words = banner({ an: '奖杯到手' }, { crown: '1f3c6' });
  return { ...words, animations: { an: [words.animations.an, event(0.6, 'Trigger')] } };
}

function rockets() {
  const { animations, chains: _none, ...figure } = fireworks();
  return { ...figure, animations: { an: animations.animation } };
}

/** Rays of light behind the trophy. */
const light = () => {
  const beams = rays({ size: 1.1, alpha: 0.8 });
  return {
    view: [-300, -300, 300, 300],
    parts: [beams],
    animations: { an: [beams.turn(12), length(12)] },
    chains: ['an*'],
  };
};

export const cupFigures = {
  ...Object.fromEntries(
    Object.entries(cups).map(([id, { trophy: picture }]) => [
      `remote/-cup/cupspine2/Trophy_${id}`,
      () => trophy(picture),
    ]),
  ),
  'remote/-cup/getcupview/spine/title': title,
  'remote/-cup/getcupview/spine/fireworks': rockets,
  'remote/-cup/getcupview/spine/light': light,
  [`${ENTRANCES}/CupPassIcon`]: () => calling('idle', emoji('1f4d9', 92), 'sway', [['1f3c6', 34, -30, 46]]),
  [`${ENTRANCES}/CupRankIcon`]: () => calling('idle', emoji('1f947', 98), 'sway'),
  [`${ENTRANCES}/CupTaskIcon`]: () => calling('idle', emoji('1f4dc', 92), 'hop', [['1f3c6', 34, -30, 46]]),
};
