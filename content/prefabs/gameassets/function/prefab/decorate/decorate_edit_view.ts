// The window in which players choose their avatar, its frame and their profile card.
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { button } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { tabs } from '../../../../kit/choices';
import { hollow } from '../../../../kit/panels';
import { icon } from '../../../../kit/picture';
import { decorateCard } from '../../../../kit/profile';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 1120;
const LIST_SIZE = [620, 480] as const;
const cell = (name: string) => asset('prefab', `gameassets/function/prefab/decorate/${name}`);

/** The list of avatars, frames or cards. Code positions its cells. */
const grid = (): NodeDraft => {
  const content = node('content', { size: LIST_SIZE, anchor: [0.5, 1], at: [0, LIST_SIZE[1] / 2] });
  const view = node('view', { size: LIST_SIZE }, [part(StencilMask)], [content]);
  return node('scroll_view', { size: LIST_SIZE }, [part(ScrollView, { content, horizontal: false })], [view]);
};

const picker = (name: string, save: string, made: string, first: boolean): NodeDraft => {
  const nothing = node(
    'no_data_view',
    { active: false },
    [],
    [
      icon('gift', 140, { at: [0, 40] }, 'gift'),
      text('nothing', '还没有，多帮帮朋友吧', { ...type.body, at: [0, -60] }),
    ],
  );
  const children = [
    ...(first ? [] : [nothing, text('info_text', '', { ...type.hint, at: [0, -262] }, [part(i18nLabel)])]),
    grid(),
    button(save, '就这样', { size: 'L', width: 320, at: [0, -340] }),
  ];
  return node(
    name,
    { at: [0, -106], active: first },
    [lookUp(children), part(AssetHolder, { prefabs: [cell(made)] })],
    children,
  );
};

export default dialog('decorate_edit_view', { title: '打扮一下', width: 702, height: HEIGHT }, [
  decorateCard('decorate_card', {}, { at: [0, 372] }),
  text('get_prompt', '帮朋友的忙，会收到头像框和名片', { ...type.hint, at: [0, 254] }),
  tabs('tab_group', ['头像', '头像框', '名片'], { at: [0, 184] }),
  hollow('ground', { size: [650, 510], at: [0, -106] }),
  picker('avatar_view', 'avatar_save_btn', 'decorate_avatar', true),
  picker('avatar_frame_view', 'avatar_frame_save_btn', 'decorate_avatar', false),
  picker('user_card_view', 'user_card_save_btn', 'decorate_card', false),
]);
