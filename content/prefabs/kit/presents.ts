// A window about something outside of the game, such as a shortcut or the players' chat group: a picture, a text, and
// optionally rewards and a button.
import type { PresentScene } from '#content/art/presents';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, space } from '#framework/constants/style';
import { inline } from './picture';
import { within } from './place';
import { numberedReward } from './rewards';
import { text, type } from './text';
import { type DialogOptions, dialog } from './view';

export interface PresentOptions {
  readonly title: string;
  readonly scene: PresentScene;
  /** Text below the picture. At most two lines. */
  readonly words: string;
  readonly button?: DialogOptions['button'];
  /** Maximum number of rewards. 3 by default. */
  readonly rewards?: number;
  /** Additional nodes, positioned from the middle of the panel. */
  readonly more?: readonly NodeDraft[];
}

const SCENE_SIZE = [540, 262] as const;
const EXAMPLE_REWARDS = ['res_1', 'res_2', 'res_3'] as const;
/** Height with and without rewards. */
const HEIGHTS = [886, 620] as const;

export function presentWindow(name: string, options: PresentOptions): NodeDraft {
  const { title, scene, words, button, rewards = 3, more = [] } = options;
  const height = HEIGHTS[rewards ? 0 : 1];
  const at = within(space.popup, height);
  const cells = EXAMPLE_REWARDS.slice(0, rewards).map((shown, i) => numberedReward(i, shown, 'x20'));
  return dialog(name, { title, height, ...(button && { button }) }, [
    node('btn_desk', { at: at(315, 212), size: SCENE_SIZE }, [
      part(Sprite, { spriteFrame: asset('spriteFrame', `remote/-qqPopUp/textures/${scene}/spriteFrame`) }),
    ]),
    text('words', words, { ...type.heading, size: 29, color: color.ink9, at: at(315, 364), width: 530, wraps: true }),
    ...(cells.length ? [inline('rewards', 20, { at: at(315, 574) }, cells)] : []),
    ...more,
  ]);
}

/** A window that leads to the players' chat group. Code sets the title. */
export const playersGroup = (name: string): NodeDraft =>
  presentWindow(name, {
    title: '邻居群',
    scene: 'group',
    words: '攻略、闲聊和小道消息，都在邻居群里',
    button: { name: 'link_btn', label: '去看看' },
    rewards: 0,
  });
