import type { NodeDraft } from '#engine/prefab/builder';
import { CARD_GROUP, COLUMN_WIDTH, GROUP_ROW_HEIGHT, groupPieces, rowOf, template } from '../../../../kit/cards';

const layer = (name: string, children: readonly NodeDraft[], atlases?: readonly string[]) =>
  template(name, [COLUMN_WIDTH, GROUP_ROW_HEIGHT], children, atlases);

/**
 * Prefabs for the list of card groups: a row, then the parts of a card group, such as its picture and its name, from
 * back to front.
 */
export default {
  card_group_cell: rowOf('card_group_cell', GROUP_ROW_HEIGHT),
  card_group_content: layer('card_group_content', groupPieces.content()),
  card_group_icon: layer('card_group_icon', [groupPieces.icon()]),
  card_group_icon_default: layer('card_group_icon_default', [groupPieces.placeholder()]),
  card_group_top: layer('card_group_top', groupPieces.top(), [CARD_GROUP]),
  card_group_name: layer('card_group_name', [groupPieces.name()]),
  card_group_btn_reward_count: layer('card_group_btn_reward_count', [groupPieces.claim()]),
  card_group_progress_text: layer('card_group_progress_text', [groupPieces.progress()]),
  card_group_progress_reward_count: layer('card_group_progress_reward_count', [groupPieces.reward()]),
  card_group_unlock_bg: layer('card_group_unlock_bg', [groupPieces.shade()]),
  card_group_unlock_text: layer('card_group_unlock_text', [groupPieces.unlock()]),
};
