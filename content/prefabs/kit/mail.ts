// The mailbox window with its list of letters, and the window of one letter.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color, space } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { artOf } from './art';
import { button, press } from './buttons';
import { lookUp } from './cells';
import { redDot } from './marks';
import { hollow } from './panels';
import { icon, picture } from './picture';
import { within } from './place';
import { text, type } from './text';
import { dialog, named } from './view';

const art = artOf('remote/-views/mail/textures/mail');
const folder = 'remote/-views/mail';

/** Size of a letter's row. `gap` is the space before the first row, between rows and after the last one. */
export const MAIL_ROW = { width: 622, height: 122, gap: 10 } as const;
/** The parts of a row lie in four layers. These are the x positions of the layers. */
const LAYER_X = { bg: 0, mail_title: -178, red_dot: -204, gift: 252 } as const;

export interface MailLook {
  readonly title?: string;
  /** Text below the title, such as the remaining time. */
  readonly line?: string;
  readonly state?: 'new' | 'read' | 'taken';
  readonly gift?: boolean;
}

/** The background of a letter's row. A new letter has a closed envelope, all others have an open one. */
export function mailCell({ state = 'new', line = '' }: MailLook = {}, place: NodeProps = {}): NodeDraft {
  const size = [MAIL_ROW.width, MAIL_ROW.height] as const;
  const children = [
    art.picture('sealed', 'sealed', { at: [-246, 4], active: state === 'new' }),
    art.picture('opened', 'opened', { at: [-246, 8], scale: 0.92, active: state !== 'new' }),
    text('time_label', line, { ...type.least, color: color.ink5, align: 'left', at: [-178, -20], width: 340 }),
  ];
  const shade = state === 'new' ? {} : { tint: 0xfbeeda };
  return node(
    'mail_cell',
    { ...place, size },
    [...picture('', 'card', { size }, shade).parts, press(), part(NodeHolder, { nodes: named(children) })],
    children,
  );
}

export function mailTitle({ title = '' }: MailLook = {}, place: NodeProps = {}): NodeDraft {
  const label = text('title_label', title, { ...type.name, align: 'left', at: [0, 16], width: 366 });
  return node('mail_title', place, [lookUp([label])], [label]);
}

export const mailDot = (place: NodeProps = {}): NodeDraft => redDot('mail_reddot', place);

export const mailGift = ({ state = 'new' }: MailLook = {}, place: NodeProps = {}): NodeDraft => {
  const where = { ...place, size: [76, 80] } as const;
  return node('mail_gift', where, [
    art.sprite(state === 'taken' ? 'box_icon_open_1' : 'box_icon', where, state === 'taken' ? { grey: true } : {}),
    part(AssetHolder, { sprites: [art.frame('box_icon'), art.frame('box_icon_open_1')] }),
  ]);
};

const HEIGHT = 1070;
const at = within(space.wide, HEIGHT);

/** The mailbox window. `mails` is example data; in the game, code fills the layers. */
export function mailWindow(name: string, mails: readonly MailLook[] = []): NodeDraft {
  const size = [630, 794] as const;
  const step = MAIL_ROW.height + MAIL_ROW.gap;
  const heightOf = (i: number) => -MAIL_ROW.gap - MAIL_ROW.height / 2 - step * i;
  const layer = (
    which: keyof typeof LAYER_X,
    make: (mail: MailLook, place: NodeProps) => NodeDraft | undefined,
    up = 0,
  ) =>
    node(
      which,
      { at: [LAYER_X[which], 0] },
      [],
      mails.flatMap((mail, i) => make(mail, { at: [0, heightOf(i) + up] }) ?? []),
    );
  const content = node(
    'content',
    { anchor: [0.5, 1], at: [0, size[1] / 2], size: [size[0], Math.max(size[1], mails.length * step + MAIL_ROW.gap)] },
    [],
    [
      layer('bg', (mail, place) => mailCell(mail, place)),
      layer('mail_title', (mail, place) => mailTitle(mail, place)),
      layer('gift', (mail, place) => (mail.gift ? mailGift(mail, place) : undefined)),
      layer('red_dot', ({ state = 'new' }, place) => (state === 'new' ? mailDot(place) : undefined), 30),
    ],
  );
  return dialog(
    name,
    {
      title: '信箱',
      height: HEIGHT,
      width: space.wide,
      ribbonWidth: 400,
      assets: {
        prefabs: ['mail_cell', 'mail_title', 'mail_reddot', 'mail_gift'].map((each) =>
          asset('prefab', `${folder}/${each}`),
        ),
      },
      behind: [
        node('postman', { at: at(120, 66), scale: 1.06 }, [
          part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC6'), defaultAnimation: 'NormalIdle1' }),
        ]),
      ],
    },
    [
      node(
        'data_view',
        { at: at(351, 488) },
        [],
        [
          node(
            'scroll_view',
            { size },
            [part(ScrollView, { content, horizontal: false, vertical: true })],
            [node('view', { size }, [part(StencilMask)], [content])],
          ),
        ],
      ),
      node(
        'empty_view',
        { at: at(351, 300), active: false },
        [],
        [
          art.picture('box', 'empty', { at: [0, 60] }),
          text('empty_label', '信箱空空的', { ...type.heading, at: [0, -92] }),
          text('empty_hint', '有新消息，豆豆第一个送来', { ...type.body, at: [0, -138] }),
        ],
      ),
      button('delete_btn', '清理已读', { width: 196, color: 'blue', labelName: 'delete_title', at: at(154, 960) }),
      button('reward_btn', '全部领取', { size: 'L', width: 360, labelName: 'reward_title', at: at(454, 960) }),
    ],
  );
}

export interface LetterReward {
  readonly icon: ReturnType<typeof art.frame>;
  readonly amount: number;
}

export function letterReward(
  name: string,
  place: NodeProps = {},
  { icon: shown, amount = 1 }: Partial<LetterReward> = {},
): NodeDraft {
  const size = [150, 146] as const;
  const thing = icon('icon', 84, { at: [0, 16] });
  const children = [
    shown ? node('icon', thing.data, [part(thing.parts[0]?.type as never, { spriteFrame: shown } as never)]) : thing,
    text('count_label', `×${amount}`, { ...type.amount, size: 30, at: [0, -42] }),
  ];
  const where = { ...place, size };
  return node(
    name,
    where,
    [...picture('', 'reward', where).parts, part(NodeHolder, { nodes: named(children) })],
    children,
  );
}

const LETTER_HEIGHT = 896;
const on = within(630, LETTER_HEIGHT);

export interface Letter {
  readonly title?: string;
  readonly content?: string;
  readonly rewards?: readonly LetterReward[];
}

/** The window of one letter. A long text can be scrolled, while the rewards stay visible below. */
export function letter(name: string, { title = '', content = '', rewards = [] }: Letter = {}): NodeDraft {
  const size = [486, 272] as const;
  const words = node(
    'content_text_container',
    { anchor: [0.5, 1], at: [0, size[1] / 2], size },
    [part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, padding: { bottom: 0 } })],
    [
      text('content_text', content, {
        ...type.body,
        size: 26,
        align: 'left',
        at: [-size[0] / 2, 0],
        width: size[0],
        wraps: true,
      }),
    ],
  );
  return dialog(
    name,
    {
      title: '来信',
      ribbonName: 'ribbon',
      height: LETTER_HEIGHT,
      assets: { prefabs: [asset('prefab', `${folder}/prop_view`)] },
    },
    [
      node('letter', { at: on(315, 304), size: [550, 424] }, [art.sprite('paper', { size: [550, 424] })]),
      art.picture('posy', 'posy', { at: on(568, 500), scale: 0.78, angle: -14 }),
      art.picture('postmark', 'postmark', { at: on(432, 142), scale: 0.94 }),
      art.picture('stamp', 'stamp', { at: on(518, 152), scale: 0.92 }),
      text('title', title, { ...type.heading, align: 'left', at: on(72, 146), width: 318 }),
      picture('rule', 'line', { at: on(232, 186), size: [320, 4] }, { tint: color.milk3 }),
      node(
        'scroll_view',
        { at: on(315, 340), size },
        [part(ScrollView, { content: words, horizontal: false, vertical: true })],
        [node('view', { size }, [part(StencilMask)], [words])],
      ),
      hollow('rewards_bg', { at: on(315, 624), size: [550, 172] }, [
        node(
          'rewards_node',
          { size: [498, 146], at: [0, 1] },
          [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 18 })],
          rewards.map((each, i) => letterReward(`reward_${i + 1}`, {}, each)),
        ),
      ]),
      node('reward', { at: on(315, 784) }, [], [button('reward_btn', '收下', { size: 'L', width: 360 })]),
      node(
        'delete_next',
        { at: on(315, 784), active: false },
        [],
        [
          button('delete_btn', '删除', { width: 200, color: 'red', at: [-150, 0] }),
          button('next_btn', '下一封', { size: 'L', width: 280, labelName: 'next_title', at: [116, 0] }),
        ],
      ),
    ],
  );
}
