import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { button, press } from './buttons';
import { picture } from './picture';
import { grid } from './place';
import { text, type } from './text';
import { dialog } from './view';

const STEP_SIZE = [302, 196] as const;

export interface RuleStep {
  /**
   * Pictures from left to right. 'next' is an arrow, other strings are shown as text. Use `{ card }` for a picture in
   * portrait format.
   */
  readonly shows: readonly (AssetRef | string | { readonly card: AssetRef })[];
  /** Text below the pictures. At most 11 characters. */
  readonly words: string;
}

function step(index: number, { shows, words }: RuleStep, at: readonly [number, number]): NodeDraft {
  const size = shows.length > 4 ? 64 : shows.length > 2 ? 84 : 100;
  const widths = shows.map((each) => (typeof each !== 'string' ? size : each === 'next' ? 40 : 14 + each.length * 20));
  let x = -widths.reduce((sum, width) => sum + width, 0) / 2;
  const things = shows.map((each, i) => {
    const width = widths[i] ?? 0;
    x += width;
    const place = { at: [x - width / 2, 24] } as const;
    if (each === 'next') return picture(`arrow_${i}`, 'sign-next', { ...place, size: [52, 52] }, { tint: color.wood5 });
    if (typeof each === 'string')
      return text(`sign_${i}`, each, { ...type.number, size: 34, color: color.wood7, ...place });
    const side = size - 6;
    return 'card' in each
      ? node(`thing_${i}`, { ...place, size: [side * 0.72, side * 1.05] }, [part(Sprite, { spriteFrame: each.card })])
      : node(`thing_${i}`, { ...place, size: [side, side] }, [part(Sprite, { spriteFrame: each })]);
  });
  return node(
    `step_${index + 1}`,
    { at, size: STEP_SIZE },
    [],
    [
      picture('ground', 'want', { size: STEP_SIZE }),
      ...things,
      text('words', words, { ...type.name, size: 24, at: [0, -62], width: STEP_SIZE[0] - 20 }),
      picture('medal', 'medal-plum', { at: [26 - STEP_SIZE[0] / 2, STEP_SIZE[1] / 2 - 18], size: [52, 52] }),
      text('number', String(index + 1), {
        ...type.number,
        size: 26,
        on: 'plum',
        at: [26 - STEP_SIZE[0] / 2, STEP_SIZE[1] / 2 - 17],
      }),
    ],
  );
}

/**
 * A window that explains rules in numbered steps. A tap anywhere shows all steps, or closes the window if the player
 * has already seen them. `go` is the label of the button below the steps.
 */
export function cardRules(name: string, title: string, steps: readonly RuleStep[], go: string): NodeDraft {
  const lines = Math.ceil(steps.length / 2);
  const height = 96 + lines * (STEP_SIZE[1] + 16) + 172;
  const places = grid(2, lines, STEP_SIZE, 16);
  const last = button(`step_${steps.length + 1}`, go, { size: 'L', width: 360, at: [0, 106 - height / 2] });
  const mask = node('all_mask', { size: [2400, 3200] }, [press()]);
  const shown = steps.map((each, i) => {
    const [x = 0, y = 0] = places[i] ?? [];
    const alone = i === steps.length - 1 && steps.length % 2 === 1;
    return step(i, each, [alone ? 0 : x, y + 38]);
  });
  return dialog(name, { title, height, width: 702, closes: false, options: { viewAnimation: ViewAnimation.Pop } }, [
    node('nodes', {}, [], [...shown, last]),
    mask,
  ]);
}
