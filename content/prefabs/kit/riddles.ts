// The puzzles at the beginning of a room. The player chooses between two answers, of which one is wrong.
// content/anim/troubles.mjs draws the animations.
import { type NodeDraft, node } from '#engine/prefab/builder';
import { AudioPath } from '#framework/generated/AudioPath';
import { RoomPuzzleAnimationType as Kind, type RoomPuzzleAnimation } from '#rooms/puzzle/RoomPuzzleDefines';
import type { Spot } from './place';

interface Riddle {
  readonly at: Spot;
  /** Names of the sounds for the wrong and the right answer. */
  readonly sounds: readonly [wrong: keyof typeof AudioPath, right: keyof typeof AudioPath];
  /** True if the wrong answer is shown first. */
  readonly wrongFirst?: boolean;
}

const FRONT: Spot = [-50, -545];
const BACK: Spot = [90, -325];
const riddles: { readonly [room: number]: readonly Riddle[] } = {
  1060001: [
    { at: BACK, sounds: ['CHOOSE_PLANK_1', 'CHOOSE_PLANK_1'], wrongFirst: true },
    { at: FRONT, sounds: ['CHOOSE_HAMMER_1', 'CHOOSE_HAMMER_2'] },
  ],
  1060002: [
    { at: BACK, sounds: ['CHOOSE_FLAMEGUN', 'SNOW_FALL_B'] },
    { at: FRONT, sounds: ['SNOW_FALL_S', 'CHOOSE_PLANK_1'], wrongFirst: true },
  ],
  1060003: [
    { at: [-150, -325], sounds: ['PUZZLE_SHOW', 'SNOW_FALL_S'], wrongFirst: true },
    { at: FRONT, sounds: ['SNOW_FALL_B', 'SNOW_FALL_S'] },
  ],
  1060004: [
    { at: [-60, -285], sounds: ['CHOOSE_HAMMER_2', 'SNOW_FALL_S'] },
    { at: [60, -550], sounds: ['CHOOSE_HAMMER_1', 'CHOOSE_HAMMER_2'], wrongFirst: true },
  ],
  1060005: [
    { at: [20, -185], sounds: ['CHOOSE_GASOLINE', 'CHOOSE_GASOLINE'], wrongFirst: true },
    { at: FRONT, sounds: ['CHOOSE_GASOLINE', 'CHOOSE_HAMMER_1'] },
  ],
};

/** Scale of the room while the player solves a puzzle. The puzzle is then at `ZOOM_POSITION` on the screen. */
const ZOOM = 1.5;
const ZOOM_POSITION: Spot = [0, 150];
/** Duration of an answer's animation in seconds. */
const ACT_SECONDS = 2.4;

/** Returns the puzzles of a room: their nodes, and the data for the room's `RoomEditor`. */
export function riddlesOf(room: number) {
  const made = (riddles[room] ?? []).map((riddle, i) => {
    const [x, y] = riddle.at;
    const name = `puzzle${i + 1}`;
    const figure = node(name, { at: riddle.at });
    const sign = node(`${name}_sign`, { at: [x, y + 120], size: [40, 40] });
    const border = node(`${name}_border`, { at: [x, y + 88] });
    const focus = node(`${name}_focus`, {
      at: [x * ZOOM - ZOOM_POSITION[0], (y + 90) * ZOOM - ZOOM_POSITION[1]],
      size: [40, 40],
    });
    return { riddle, name, figure, sign, border, focus };
  });
  type Made = (typeof made)[number];
  type Move = Omit<RoomPuzzleAnimation, 'target'> & { readonly target: NodeDraft };
  const load = ({ name, figure }: Made, plays: string): Move => ({
    target: figure,
    type: Kind.SINGLE_SPINE,
    file: name,
    name: plays,
    loop: true,
  });
  const act = ({ figure }: Made, plays: string, then: string, sound: string, answer: string): readonly Move[] => [
    { target: figure, type: Kind.OBJECT_SPINE, name: plays, keep: ACT_SECONDS, sound, soundDelay: 0.35 },
    {
      target: figure,
      type: Kind.OBJECT_SPINE,
      name: then,
      delay: ACT_SECONDS,
      loop: true,
      sound: answer,
      soundDelay: 1.2,
    },
  ];
  return {
    nodes: made.flatMap(({ figure, sign, border, focus }) => [figure, sign, border, focus]),
    editor: {
      initPuzzleAnimations: made.map((each) => load(each, 'Trouble')),
      successPuzzleAnimations: made.map(({ figure }) => ({
        target: figure,
        type: Kind.NODE_VISIBLE,
        nodeVisible: false,
      })),
      puzzleChoices: made.map((each, i) => {
        const [wrong, right] = each.riddle.sounds.map((name) => AudioPath[name]) as [string, string];
        const mended = (plays: string) => act(each, plays, 'Fine', right, AudioPath.WOMAN_CLAP);
        // Returns the animation `plays` for this puzzle, and "Fine" for the earlier, solved ones.
        const scene = (plays: string) => [...made.slice(0, i).map((solved) => load(solved, 'Fine')), load(each, plays)];
        return {
          initAnimations: scene('Trouble'),
          borderAnimation: { anchorNode: each.border, borderImage: 'puzzle_border' },
          fineItem: {
            choiceAnimations: mended('Right'),
            choiceAnimationsFromFail: mended('Mend'),
            idleAnimations: scene('Fine'),
          },
          failItem: {
            choiceAnimations: act(each, 'Wrong', 'Oops', wrong, AudioPath.WOMAN_SCARED),
            idleAnimations: scene('Oops'),
          },
          ...(each.riddle.wrongFirst && { failForward: true }),
          focusAnimation: { focusNode: each.focus, focusScale: ZOOM },
          wrongNode: each.sign,
        };
      }),
    },
  };
}
