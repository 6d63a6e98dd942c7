// The help window: numbered steps, each with pictures and a few words.
import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { artOf } from './art';
import { button, press } from './buttons';
import { chip } from './marks';
import { clock } from './people';
import { picture } from './picture';
import { grid, within } from './place';
import { text, type } from './text';
import { type DialogOptions, dialog } from './view';

const art = artOf('remote/-passCard/trail/textures/pass');

export interface Step {
  /** Pictures from left to right. 'next' is an arrow, other strings are shown as text. */
  readonly shows: readonly (AssetRef | 'next' | string)[];
  /** Text below the pictures. There is space for 11 characters. */
  readonly words: string;
}

const STEP_WIDTH = 302;
/** Returns the height of a step. Steps are smaller if there are more than eight. */
const heightOf = (steps: readonly Step[]): number => (steps.length > 8 ? 158 : 196);

function step(index: number, { shows, words }: Step, at: readonly [number, number], height: number): NodeDraft {
  const size = [STEP_WIDTH, height] as const;
  const isLow = height < 196;
  const wide = shows.map((each) =>
    each === 'next' ? 40 : typeof each === 'string' ? 22 + each.length * 18 : shows.length > 3 || isLow ? 72 : 92,
  );
  const all = wide.reduce((sum, width) => sum + width, 0);
  let x = -all / 2;
  const things = shows.map((each, i) => {
    const width = wide[i] ?? 0;
    x += width;
    const place = { at: [x - width / 2, isLow ? 20 : 24] as const };
    if (each === 'next') return picture(`arrow_${i}`, 'sign-next', { ...place, size: [56, 56] }, { tint: color.wood5 });
    if (typeof each === 'string')
      return text(`sign_${i}`, each, { ...type.number, size: 34, color: color.wood7, ...place });
    const side = width - 8;
    return node(`thing_${i}`, { ...place, size: [side, side] }, [part(Sprite, { spriteFrame: each })]);
  });
  return node(
    `step_${index + 1}`,
    { at, size },
    [],
    [
      picture('ground', 'want', { size }),
      ...things,
      text('words', words, { ...type.name, size: 24, at: [0, isLow ? -48 : -62], width: STEP_WIDTH - 20 }),
      art.picture('flower', 'bloom', { at: [30 - STEP_WIDTH / 2, height / 2 - 16], scale: 0.6 }),
      text('number', String(index + 1), {
        ...type.number,
        size: 24,
        color: color.gold9,
        at: [30 - STEP_WIDTH / 2, height / 2 - 14],
      }),
    ],
  );
}

export interface RulePage {
  readonly title: string;
  readonly steps: readonly Step[];
  /**
   * Name of the button behind the window. A tap on it closes the window, or first shows the steps that are still
   * hidden.
   */
  readonly mask: string;
  /** Name and label of the large button at the bottom. */
  readonly go: { readonly name: string; readonly label: string };
  /** Text that is shown while the button `go` is hidden. */
  readonly hint?: string;
  /**
   * Adds the remaining time: 'clock' for a clock, or the names of two labels. The first label is for the remaining
   * time, the second label replaces it after the end.
   */
  readonly time?: 'clock' | readonly [label: string, over: string];
}

export function rulePage(name: string, { title, steps, mask, go, hint = '点一下，接着玩', time }: RulePage): NodeDraft {
  const lines = Math.ceil(steps.length / 2);
  const tall = heightOf(steps);
  const height = 96 + lines * (tall + 16) + (time ? 40 : 0) + 148;
  const places = grid(2, lines, [STEP_WIDTH, tall], 16);
  const shift = (148 + (time ? 40 : 0) - 96) / 2;
  const options: DialogOptions = {
    title,
    height,
    width: 702,
    closes: false,
    options: { viewAnimation: ViewAnimation.Pop, destroyWhenClose: true },
    behind: [node(mask, { size: [1600, 2600] }, [press()])],
  };
  const at = within(702, height);
  return dialog(name, options, [
    node(
      'nodes',
      {},
      [],
      steps.map((each, i) => {
        const [x = 0, y = 0] = places[i] ?? [];
        const alone = i === steps.length - 1 && steps.length % 2 === 1;
        return step(i, each, [alone ? 0 : x, y + shift], tall);
      }),
    ),
    ...(time === 'clock' ? [clock('clock', '已经结束', { at: at(351, height - 166) })] : []),
    ...(Array.isArray(time)
      ? [
          text(time[0], '6天 14时', { ...type.body, at: at(351, height - 166) }),
          text(time[1], '已经结束', { ...type.body, at: at(351, height - 166), active: false }),
        ]
      : []),
    button(go.name, go.label, { size: 'L', width: 360, at: at(351, height - 84) }),
    chip('tap_hint', hint, { words: true, width: 300, height: 56, at: at(351, height - 84), active: false }),
  ]);
}
