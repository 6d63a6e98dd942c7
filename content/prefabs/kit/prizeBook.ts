// The latest rewards of an event: a page of rows, and two arrows to turn the pages.
import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { roundButton } from './buttons';
import { find } from './find';
import { card } from './panels';
import { type Frame, icon, picture } from './picture';
import { spread, within } from './place';
import { actor } from './stage';
import { text, type } from './text';
import { dialog, type ViewSettings } from './view';

export interface PrizeLook {
  readonly things: readonly (readonly [shown: Frame, amount: string])[];
  readonly name?: string;
  readonly time: string;
  readonly special?: boolean;
}

export interface PrizeBook extends ViewSettings {
  readonly title: string;
  /** Number of rows on a page, 6 by default. */
  readonly rows?: number;
  /** Nodes behind the panel, such as a character at its upper left corner. */
  readonly behind?: readonly NodeDraft[];
  /** Atlas with pictures of this event's rewards. */
  readonly signs?: AssetRef;
  /** Example data. In the game, code fills the rows. */
  readonly prizes?: readonly PrizeLook[];
}

const ROW_SIZE = [546, 98] as const;
const ROW_GAP = 10;
/** Maximum number of rewards in one row. */
const MAX_ITEMS = 4;

function row(i: number, y: number, look: PrizeLook | undefined, signs: AssetRef | undefined): NodeDraft {
  const { things = [], name = '', time = '', special = false } = look ?? {};
  const slots = Array.from({ length: MAX_ITEMS }, (_, place) => {
    const [shown, amount = ''] = things[place] ?? [];
    return node(
      `thing_${place}`,
      { at: [-222 + 92 * place, 3], active: shown !== undefined },
      [],
      [
        withAtlas(icon('reward', 74, {}, shown), signs),
        text('count', amount, { ...type.amount, size: 28, at: [22, -24], active: amount !== '' }),
      ],
    );
  });
  return card(`row_${i}`, { at: [0, y], size: ROW_SIZE }, [
    picture('special', 'reward-gold', { size: ROW_SIZE, active: special }),
    ...slots,
    text('name', name, { ...type.name, align: 'left', at: [-156, 3], width: 210, active: things.length < 2 }, [
      part(i18nLabel, { i18nKey: name }),
    ]),
    text('time', time, { ...type.least, color: color.ink5, align: 'right', at: [250, 3] }),
  ]);
}

/** Lets code also show pictures of `atlas` on this node. */
function withAtlas(picture: NodeDraft, atlas: AssetRef | undefined): NodeDraft {
  for (const { type: kind, fields } of picture.parts) if (kind === Sprite && atlas) Object.assign(fields, { atlas });
  return picture;
}

/** Mirrors the icon of a button. */
function mirrored(button: NodeDraft): NodeDraft {
  Object.assign(find(button, 'sign').data, { scale: [-1, 1] });
  return button;
}

/** A window with the latest rewards of an event. `registerRewardHistory` creates its classes. */
export function prizeBook(name: string, { title, rows = 6, prizes = [], signs, ...settings }: PrizeBook): NodeDraft {
  const paper = rows * (ROW_SIZE[1] + ROW_GAP) - ROW_GAP;
  const height = paper + 236;
  const at = within(630, height);
  const places = spread(rows, ROW_SIZE[1], ROW_GAP);
  return dialog(name, { ...settings, title, height, options: { destroyWhenClose: true, ...settings.options } }, [
    node(
      'rows',
      { at: at(315, 92 + paper / 2) },
      [],
      places.map((y, i) => row(i, -y, prizes[i], signs)),
    ),
    node(
      'empty',
      { at: at(315, 92 + paper / 2), active: false },
      [],
      [
        actor('friend', 'remote/tasknpcspine-j/NPC2', { plays: 'NormalIdle1', at: [0, -60], scale: 1.2 }),
        text('words', '第一份奖品会写在这里', { ...type.body, size: 28, at: [0, -112] }),
      ],
    ),
    roundButton('left_btn', 'sign-back', { at: at(195, height - 84) }),
    text('page', '1/2', { ...type.number, at: at(315, height - 80) }),
    mirrored(roundButton('right_btn', 'sign-back', { at: at(435, height - 84) })),
  ]);
}
